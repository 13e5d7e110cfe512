import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';
import { openWindow } from './open-window';

@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private last = { url: '', at: 0 };

  /** Opens the address outside the application; once, when the user taps twice. May fail with `WindowBlocked`. */
  async open(url: string): Promise<void> {
    // Others, such as "javascript:", would run inside the application.
    if (!/^https?:\/\//i.test(url)) throw new Error(`No web page has the address ${url}`);
    const at = Date.now();
    if (url === this.last.url && at - this.last.at < 1500) return;
    const opening = Capacitor.isNativePlatform() ? Browser.open({ url }) : openWindow(url);
    this.last = { url, at };
    await opening;
  }
}
