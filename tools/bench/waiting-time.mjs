/**
 * Calls `act`, and returns how long the user waits, in milliseconds: from the first tap or key press until the
 * page has drawn the result. The page calls `isDone` with the argument `given` in every frame. When this
 * function returns true, the page shows the result.
 */
export async function waitingTime(page, act, isDone, given) {
  const [time] = await Promise.all([
    page.evaluate(measure, { isDone: `(${isDone})`, given }),
    act(),
  ]);
  return time;
}

/** Measures how long the user waits, for `waitingTime`. Playwright runs this function in the browser. */
function measure({ isDone, given }) {
  const end = performance.now() + 120_000;
  let start;
  for (const type of ['pointerdown', 'keydown'])
    addEventListener(type, ({ timeStamp }) => (start ??= timeStamp), { capture: true, once: true });
  const isDrawn = eval(isDone);
  return new Promise((resolve, reject) => {
    const checkFrame = () => {
      // Read the clock in a timeout, because the browser draws the frame only after this callback has ended.
      if (start && isDrawn(given)) setTimeout(() => resolve(performance.now() - start));
      else if (performance.now() > end) reject(new Error(`In vain waited for ${isDone}`));
      else requestAnimationFrame(checkFrame);
    };
    checkFrame();
  });
}
