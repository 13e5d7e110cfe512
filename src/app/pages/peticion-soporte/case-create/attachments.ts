/** Maximum size of all files together. The org accepts 50 MB of text per request, and base64 adds a third. */
export const maxMegabytes = 37.5;

const sizeOf = ({ file }: { file: string }) => file.length * 0.75;

/**
 * Splits the selected files into those that still fit into the request and those that don't, in their order.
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
