/** A finger lifts between two taps for less than this, and hardly moves. */
const mostMilliseconds = 450;
const mostPixels = 30;

interface Tap {
  /** Number of the tap. Both clicks that a tap on a caption makes, on it and on its field, have the same. */
  count: number;
  target: EventTarget | null;
  x: number;
  y: number;
  at: number;
}

/**
 * A hurried user taps twice. The second tap must not reach what the first has uncovered or put in the same
 * place: the account behind a dialog, the next row of a list that has moved up.
 */
export function ignoreSecondTaps(document: Document): void {
  let first: Tap | undefined;
  let count = 0;
  // Before iPadOS 18.4 a click does not tell that it came from a finger.
  let isFinger = false;
  const noteTap = ({ pointerType }: PointerEvent) => {
    count++;
    isFinger = pointerType === 'touch';
  };
  document.addEventListener('pointerdown', noteTap, { capture: true });
  document.addEventListener(
    'click',
    (event) => {
      const { target, clientX: x, clientY: y, timeStamp: at, detail } = event;
      const tap = { count, target, x, y, at };
      const isSecond = isFinger ? first && isNear(tap, first) : detail > 1;
      if (first && isSecond && count !== first.count && target !== first.target) {
        event.preventDefault();
        event.stopImmediatePropagation();
        first.at = at;
      } else first = tap;
    },
    { capture: true },
  );
}

/** Whether two taps of a finger belong together. Of a mouse, the browser counts the clicks itself. */
const isNear = (tap: Tap, first: Tap) =>
  tap.at - first.at < mostMilliseconds && Math.hypot(tap.x - first.x, tap.y - first.y) < mostPixels;
