/**
 * Maximum size of all files of a support request together. The org accepts 50 MB of text, and the base64
 * encoding makes files a third larger.
 */
export const maxMegabytes = 37.5;

const sizeOf = ({ file }: { file: string }) => file.length * 0.75;

/**
 * Splits the selected files into two lists: files that still fit into the support request, and files that are
 * too large. Both lists keep the order of the selection.
 */
export function splitBySize<SelectedFile extends { size: number }>(
  selectedFiles: SelectedFile[],
  attachedFiles: { file: string }[] = [],
): { fitting: SelectedFile[]; tooLarge: SelectedFile[] } {
  let remainingBytes =
    maxMegabytes * 2 ** 20 - attachedFiles.reduce((sum, file) => sum + sizeOf(file), 0);
  const fitting = selectedFiles.filter(({ size }) => {
    if (size > remainingBytes) return false;
    remainingBytes -= size;
    return true;
  });
  return { fitting, tooLarge: selectedFiles.filter((file) => !fitting.includes(file)) };
}
