/** The org takes 50 MB of text in one request, and a file of three bytes is four signs of it. */
export const mostMegabytes = 37.5;

const sizeOf = ({ file }: { file: string }) => file.length * 0.75;

/** Those of the picked files that a request has room for beside what it holds, in their order, and the others. */
export function sortBySize<Picked extends { size: number }>(
  picked: Picked[],
  held: { file: string }[] = [],
): { fitting: Picked[]; tooLarge: Picked[] } {
  let room = mostMegabytes * 2 ** 20 - held.reduce((sum, file) => sum + sizeOf(file), 0);
  const fitting = picked.filter(({ size }) => {
    if (size > room) return false;
    room -= size;
    return true;
  });
  return { fitting, tooLarge: picked.filter((file) => !fitting.includes(file)) };
}
