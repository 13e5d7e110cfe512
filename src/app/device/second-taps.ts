/** Maximum time between the two taps of a double tap. */
const maxMilliseconds = 450;
/** Maximum distance between the two taps of a double tap. */
const maxPixels = 30;

interface Tap {
  /**
   * Number of the tap, by which clicks of the same tap are recognized. A tap on a field's caption causes two
   * clicks with the same number: one on the caption, and one on the field.
   */
  count: number;
  target: EventTarget | null;
  x: number;
  y: number;
  time: number;
}

/**
 * Ignores the second tap of an accidental double tap if it hits another element than the first one. For
 * example, the first tap may close a dialog, and the second one would then open the account below it.
 */
export function ignoreSecondTaps(document: Document): void {
  let first: Tap | undefined;
  let count = 0;
  // Remember the pointer type of each tap. Before iPadOS 18.4, click events don't say whether a finger has
  // caused them.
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

/** Whether two taps with a finger are close enough in time and distance for a double tap. */
const isDoubleTap = (tap: Tap, first: Tap) =>
  tap.time - first.time < maxMilliseconds &&
  Math.hypot(tap.x - first.x, tap.y - first.y) < maxPixels;

/**
 * Ignores the events that the browser repeats while the user holds Enter or Escape. Otherwise, a held key would
 * press a button several times, or close one dialog after another. In long texts, Enter still adds lines.
 */
export function ignoreHeldKeys(document: Document): void {
  document.addEventListener(
    'keydown',
    (event) => {
      if (!event.repeat || !['Enter', 'Escape'].includes(event.key)) return;
      event.stopImmediatePropagation();
      if (!(event.target as Element).matches('textarea')) event.preventDefault();
    },
    { capture: true },
  );
}
