import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';
import { openWindow } from './open-window';

@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private last = { url: '', at: 0 };

  /**
   * Opens an address outside the application. Ignores a second tap on the same link. Rejects with
   * `WindowBlocked` if the browser blocks the new window.
   */
  async open(url: string): Promise<void> {
    // Other addresses, such as "javascript:", would run code inside the application.
    if (!/^https?:\/\//i.test(url)) throw new Error(`No web page has the address ${url}`);
    const at = Date.now();
    if (url === this.last.url && at - this.last.at < 1500) return;
    const opening = Capacitor.isNativePlatform() ? Browser.open({ url }) : openWindow(url);
    this.last = { url, at };
    await opening;
  }
}
