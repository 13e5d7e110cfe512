/** Maximum size of all files together. The org accepts 50 MB of text per request, and base64 adds a third. */
export const maxMegabytes = 37.5;

const sizeOf = ({ file }: { file: string }) => file.length * 0.75;

/**
 * Splits the selected files into those that still fit into the request and those that don't, in their order.
 */
export function splitBySize<Picked extends { size: number }>(
  picked: Picked[],
  held: { file: string }[] = [],
): { fitting: Picked[]; tooLarge: Picked[] } {
  let room = maxMegabytes * 2 ** 20 - held.reduce((sum, file) => sum + sizeOf(file), 0);
  const fitting = picked.filter(({ size }) => {
    if (size > room) return false;
    room -= size;
    return true;
  });
  return { fitting, tooLarge: picked.filter((file) => !fitting.includes(file)) };
}
