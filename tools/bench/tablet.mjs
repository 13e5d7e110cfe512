/** A browser as slow as a tablet, and a stopwatch for what its user waits for. */
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';

/** How many times slower than this machine a tablet is. */
const slowness = 4;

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

  slowDown(rate = this.isTrial ? 1 : slowness) {
    return this.session.send('Emulation.setCPUThrottlingRate', { rate });
  }

  /**
   * Milliseconds from the first tap or key of `act` to the end of the frame in which `isDone` first
   * holds. The page asks it at every frame, with what is `given`.
   */
  async time(act, isDone, given) {
    const [time] = await Promise.all([
      this.page.evaluate(measure, { isDone: `(${isDone})`, given }),
      act(),
    ]);
    return time;
  }

  /** Does it with each of the given things, and gives the median of the times. */
  async typical(given, work) {
    const times = [];
    for (const one of this.isTrial ? given.slice(0, 2) : given) times.push(await work(one));
    return times.sort((a, b) => a - b)[Math.floor(times.length / 2)];
  }

  /** Bytes that the page's own values take once nothing is left to clear away. */
  async memory() {
    await this.session.send('HeapProfiler.collectGarbage');
    const { usedSize, backingStorageSize = 0 } = await this.session.send('Runtime.getHeapUsage');
    return usedSize + backingStorageSize;
  }
}

/** Runs in the page. */
function measure({ isDone, given }) {
  const end = performance.now() + 120_000;
  let start;
  for (const type of ['pointerdown', 'keydown'])
    addEventListener(type, ({ timeStamp }) => (start ??= timeStamp), { capture: true, once: true });
  const isDrawn = eval(isDone);
  return new Promise((resolve, reject) => {
    const look = () => {
      // The frame is drawn after its callbacks, so before the next task.
      if (start && isDrawn(given)) setTimeout(() => resolve(performance.now() - start));
      else if (performance.now() > end) reject(new Error(`In vain waited for ${isDone}`));
      else requestAnimationFrame(look);
    };
    look();
  });
}
