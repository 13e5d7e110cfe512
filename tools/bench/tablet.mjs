/** A browser that is slowed down to the speed of a tablet, and measures how long the user has to wait. */
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';

/** How many times slower a tablet is than this machine. */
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
   * Calls `act`, and returns how long the user waits, in milliseconds: from the first tap or key press until
   * the page has drawn the result. The page calls `isDone` with the argument `given` in every frame. When
   * this function returns true, the page shows the result.
   */
  async time(act, isDone, given) {
    const [time] = await Promise.all([
      this.page.evaluate(measure, { isDone: `(${isDone})`, given }),
      act(),
    ]);
    return time;
  }

  /** Calls `work` with each of the given values, and returns the median of the measured times. */
  async medianTime(values, work) {
    const times = [];
    for (const value of this.isTrial ? values.slice(0, 2) : values) times.push(await work(value));
    return times.sort((a, b) => a - b)[Math.floor(times.length / 2)];
  }

  /** Returns the memory that the page's data occupies after a garbage collection, in bytes. */
  async memory() {
    await this.session.send('HeapProfiler.collectGarbage');
    const { usedSize, backingStorageSize = 0 } = await this.session.send('Runtime.getHeapUsage');
    return usedSize + backingStorageSize;
  }
}

/**
 * Measures how long the user waits, for the method `time` of the class `Tablet`. Playwright runs this
 * function in the browser.
 */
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
