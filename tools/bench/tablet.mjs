/** Browser that is as slow as a tablet, and measures how long its user has to wait. */
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';

/** Factor by which a tablet is slower than this machine. */
const slowdownFactor = 4;

export class Tablet {
  static async start(origin, isTrial) {
    const browser = await chromium.launch({ executablePath: findChromium() });
    const page = await browser.newPage({
      baseURL: origin,
      viewport: { width: 1280, height: 800 },
      locale: 'es-ES',
      timezoneId: 'Europe/Madrid',
    });
    const tablet = new Tablet(browser, page, await page.context().newCDPSession(page), isTrial);
    await tablet.slowDown();
    return tablet;
  }

  constructor(browser, page, session, isTrial) {
    this.browser = browser;
    this.page = page;
    this.session = session;
    this.isTrial = isTrial;
  }

  stop() {
    return this.browser.close();
  }

  slowDown(rate = this.isTrial ? 1 : slowdownFactor) {
    return this.session.send('Emulation.setCPUThrottlingRate', { rate });
  }

  /**
   * Returns the milliseconds from the first tap or key press in `act` to the end of the frame in which
   * `isDone` first returns true. The page calls `isDone` in every frame, with `given` as its argument.
   */
  async time(act, isDone, given) {
    const [time] = await Promise.all([
      this.page.evaluate(measure, { isDone: `(${isDone})`, given }),
      act(),
    ]);
    return time;
  }

  /** Calls `work` with each of the given values, and returns the median of the times that it measures. */
  async medianTime(values, work) {
    const times = [];
    for (const value of this.isTrial ? values.slice(0, 2) : values) times.push(await work(value));
    return times.sort((a, b) => a - b)[Math.floor(times.length / 2)];
  }

  /** Returns the memory that the page's data needs after a garbage collection, in bytes. */
  async memory() {
    await this.session.send('HeapProfiler.collectGarbage');
    const { usedSize, backingStorageSize = 0 } = await this.session.send('Runtime.getHeapUsage');
    return usedSize + backingStorageSize;
  }
}

/** Measures the time for `Tablet.time`. Runs in the browser. */
function measure({ isDone, given }) {
  const end = performance.now() + 120_000;
  let start;
  for (const type of ['pointerdown', 'keydown'])
    addEventListener(type, ({ timeStamp }) => (start ??= timeStamp), { capture: true, once: true });
  const isDrawn = eval(isDone);
  return new Promise((resolve, reject) => {
    const checkFrame = () => {
      // The browser draws the frame after its callbacks, and before the next task.
      if (start && isDrawn(given)) setTimeout(() => resolve(performance.now() - start));
      else if (performance.now() > end) reject(new Error(`In vain waited for ${isDone}`));
      else requestAnimationFrame(checkFrame);
    };
    checkFrame();
  });
}
