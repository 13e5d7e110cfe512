import { splitBySize } from './attachments';

/**
 * File sizes in megabytes, in this order: the total of the files that are already attached, the selected
 * files, the selected files that fit, and the selected files that are too large.
 */
it.each([
  [0, [4.5], [4.5], []],
  [0, [5, 3, 3, 1], [3, 1], [5, 3]],
  [3, [2, 1], [1], [2]],
])(
  'Support request: if %s MB are already attached and the user selects files with %j MB, only those with %j MB fit',
  (attachedMegabytes, sizes, fitting, tooLarge) => {
    const selectedFiles = sizes.map((size) => ({ size: size * 1e6 }));
    const sizesOf = (files: { size: number }[]) => files.map(({ size }) => size / 1e6);
    const file = { length: (attachedMegabytes * 1e6 * 4) / 3 } as string;
    const result = splitBySize(selectedFiles, [{ file }]);
    expect([sizesOf(result.fitting), sizesOf(result.tooLarge)]).toEqual([fitting, tooLarge]);
  },
);
