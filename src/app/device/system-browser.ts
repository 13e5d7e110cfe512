import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';
import { encodeAddress } from './encode-address';
import { openWindow } from './open-window';

@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private lastOpened = { url: '', time: 0 };

  /**
   * Opens an address outside the application, unless the same address was opened less than 1.5 seconds ago,
   * by an accidental double tap. Rejects with `WindowBlocked` if the browser blocks the new window.
   */
  async open(url: string): Promise<void> {
    // Only open web pages. Other addresses, such as "javascript:…", could run code inside the application.
    if (!/^https?:\/\//i.test(url)) throw new Error(`No web page has the address ${url}`);
    const time = Date.now();
    if (url === this.lastOpened.url && time - this.lastOpened.time < 1500) return;
    const address = encodeAddress(url);
    const opening = Capacitor.isNativePlatform()
      ? Browser.open({ url: address })
      : openWindow(address);
    this.lastOpened = { url, time };
    await opening;
  }
}
