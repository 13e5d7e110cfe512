import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';

@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private last = { url: '', at: 0 };

  /** Opens the address outside the application; once, when the user taps twice. */
  async open(url: string): Promise<void> {
    // Others, such as "javascript:", would run inside the application.
    if (!/^https?:\/\//i.test(url)) throw new Error(`No web page has the address ${url}`);
    const at = Date.now();
    if (url === this.last.url && at - this.last.at < 1500) return;
    this.last = { url, at };
    await Browser.open({ url });
  }
}
