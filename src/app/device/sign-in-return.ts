import { inject, Injectable, NgZone } from '@angular/core';
import { App } from '@capacitor/app';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';

/**
 * Way back from the org's sign-in page, which opens outside the application. On tablets, the page returns to an
 * address that opens the application. In browsers, it returns to `sign-in-return.html`, which passes its own
 * address on to the application's window and closes.
 */
@Injectable({ providedIn: 'root' })
export class SignInReturn {
  private readonly zone = inject(NgZone);

  /** Returns the address to which the org's sign-in page has to return. */
  async address(): Promise<string> {
    if (Capacitor.isNativePlatform()) return `${(await App.getInfo()).id}://login`;
    return new URL('assets/sign-in-return.html', document.baseURI).href;
  }

  /**
   * Calls `onReturn` with the complete address whenever a page returns. This can also be an address from before
   * the call, because tablets keep it for the first listener.
   */
  async listen(onReturn: (address: string) => unknown): Promise<void> {
    // Enter Angular's zone. The plug-in calls its listener outside, and the screen would not update.
    const handleReturn = (address: string) => this.zone.run(() => onReturn(address));
    if (!Capacitor.isNativePlatform()) {
      new BroadcastChannel('sign-in').addEventListener('message', ({ data }) =>
        handleReturn(data as string),
      );
      return;
    }
    await App.addListener('appUrlOpen', ({ url }) => {
      // iPads keep the page open, and can't open another one until it is closed. Android closes the page by
      // itself, and could open it again if it were closed here.
      if (Capacitor.getPlatform() === 'ios') Browser.close().catch(console.error);
      handleReturn(url);
    });
  }
}
