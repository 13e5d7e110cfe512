/** A browser that is slowed down to the speed of a tablet, and measures how long the user has to wait. */
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';
import { waitingTime } from './waiting-time.mjs';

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

  /** Measures how long the user waits. See `waitingTime` for the arguments. */
  time(act, isDone, given) {
    return waitingTime(this.page, act, isDone, given);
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
