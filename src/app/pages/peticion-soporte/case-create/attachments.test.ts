import { fits } from './attachments';

it.each([
  { attachedMegabytes: 0, megabytes: 4.5, isExpected: true },
  { attachedMegabytes: 0, megabytes: 4.6, isExpected: false },
  { attachedMegabytes: 3, megabytes: 1.5, isExpected: true },
  { attachedMegabytes: 3, megabytes: 2, isExpected: false },
])(
  'Support request: a file with $megabytes MB fits if $attachedMegabytes MB are already attached: $isExpected',
  ({ attachedMegabytes, megabytes, isExpected }) => {
    const file = { length: (attachedMegabytes * 1e6 * 4) / 3 } as string;
    expect(fits({ size: megabytes * 1e6 }, [{ file }])).toBe(isExpected);
  },
);
