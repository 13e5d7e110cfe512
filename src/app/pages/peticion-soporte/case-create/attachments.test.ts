import { splitBySize } from './attachments';

/**
 * File sizes in megabytes, in this order: the total of the files that are already attached, the selected
 * files, the selected files that fit, and the selected files that are too large.
 */
it.each([
  [0, [37.5], [37.5], []],
  [0, [38, 20, 20, 1], [20, 1], [38, 20]],
  [30, [10, 5], [5], [10]],
])(
  'Support request: if %s MB are already attached and the user selects files with %j MB, only those with %j MB fit',
  (attachedMegabytes, sizes, fitting, tooLarge) => {
    const selectedFiles = sizes.map((size) => ({ size: size * 2 ** 20 }));
    const sizesOf = (files: { size: number }[]) => files.map(({ size }) => size / 2 ** 20);
    const file = { length: (attachedMegabytes * 2 ** 20 * 4) / 3 } as string;
    const result = splitBySize(selectedFiles, [{ file }]);
    expect([sizesOf(result.fitting), sizesOf(result.tooLarge)]).toEqual([fitting, tooLarge]);
  },
);
