/** A finger lifts between two taps for less than this, and hardly moves. */
const mostMilliseconds = 450;
const mostPixels = 30;

interface Tap {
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
  document.addEventListener(
    'click',
    (event) => {
      const { target, clientX: x, clientY: y, timeStamp: at } = event;
      if (first && isSecond(event, first) && target !== first.target) {
        event.preventDefault();
        event.stopImmediatePropagation();
        first.at = at;
      } else first = { target, x, y, at };
    },
    { capture: true },
  );
}

/** A mouse counts its clicks itself. */
const isSecond = ({ pointerType, detail, clientX, clientY, timeStamp }: PointerEvent, tap: Tap) =>
  pointerType === 'touch'
    ? timeStamp - tap.at < mostMilliseconds &&
      Math.hypot(clientX - tap.x, clientY - tap.y) < mostPixels
    : detail > 1;
