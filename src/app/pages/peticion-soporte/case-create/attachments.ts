/**
 * Maximum size of all files of a support request together, in megabytes. The org accepts requests of 6 MB, and
 * the base64 encoding makes files a third larger.
 */
export const maxMegabytes = 4.5;

/** Photos with more pixels on a side are made smaller, so that several of them fit into a support request. */
export const maxPhotoSide = 2000;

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
    maxMegabytes * 1e6 - attachedFiles.reduce((sum, file) => sum + sizeOf(file), 0);
  const fitting = selectedFiles.filter(({ size }) => {
    if (size > remainingBytes) return false;
    remainingBytes -= size;
    return true;
  });
  return { fitting, tooLarge: selectedFiles.filter((file) => !fitting.includes(file)) };
}
