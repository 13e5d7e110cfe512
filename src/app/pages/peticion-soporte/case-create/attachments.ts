/**
 * Maximum size of all files of a support request together, in megabytes. The org accepts requests of 6 MB, and
 * the base64 encoding makes files a third larger.
 */
export const maxMegabytes = 4.5;

/** Photos with more pixels are reduced, so that several of them fit into a support request. */
export const maxPhotoPixels = 3_000_000;

/** Whether a file still fits into the support request. */
export function fits({ size }: { size: number }, attachedFiles: { file: string }[] = []): boolean {
  const attachedSize = attachedFiles.reduce((sum, { file }) => sum + file.length * 0.75, 0);
  return attachedSize + size <= maxMegabytes * 1e6;
}
