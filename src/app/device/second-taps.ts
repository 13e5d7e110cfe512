/** Maximum time and distance between the two taps of a double tap with a finger. */
const maxMilliseconds = 450;
const maxPixels = 30;

interface Tap {
  /** Number of the tap. A tap on a caption clicks the caption and its field, both with the same number. */
  count: number;
  target: EventTarget | null;
  x: number;
  y: number;
  time: number;
}

/**
 * Ignores the second tap of an accidental double tap if it hits another element. Otherwise, it would reach
 * what the first tap uncovered or moved there, such as the account behind a dialog or the next row.
 */
export function ignoreSecondTaps(document: Document): void {
  let first: Tap | undefined;
  let count = 0;
  // Before iPadOS 18.4, a click event doesn't say whether it came from a finger.
  let isFinger = false;
  const noteTap = ({ pointerType }: PointerEvent) => {
    count++;
    isFinger = pointerType === 'touch';
  };
  document.addEventListener('pointerdown', noteTap, { capture: true });
  document.addEventListener(
    'click',
    (event) => {
      const { target, clientX: x, clientY: y, timeStamp: time, detail } = event;
      const tap = { count, target, x, y, time };
      const isSecond = isFinger ? first && isDoubleTap(tap, first) : detail > 1;
      if (first && isSecond && count !== first.count && target !== first.target) {
        event.preventDefault();
        event.stopImmediatePropagation();
        first.time = time;
      } else first = tap;
    },
    { capture: true },
  );
}

/** Whether two taps of a finger are a double tap. For a mouse, the browser counts the clicks itself. */
const isDoubleTap = (tap: Tap, first: Tap) =>
  tap.time - first.time < maxMilliseconds &&
  Math.hypot(tap.x - first.x, tap.y - first.y) < maxPixels;
