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
  /** Whether all tabs of a browser get the address of a returning page, not only the tab that has opened the page. */
  readonly reachesAllTabs = !Capacitor.isNativePlatform();

  private readonly zone = inject(NgZone);

  /** Returns the address to which the org's sign-in page has to return. */
  async address(): Promise<string> {
    if (Capacitor.isNativePlatform()) return `${(await App.getInfo()).id}://login`;
    return new URL('assets/sign-in-return.html', document.baseURI).href;
  }

  /**
   * Calls `onReturn` with the complete address whenever a page has returned and closed. The address can also be
   * from before this call, because tablets keep it for the first listener.
   */
  async listen(onReturn: (address: string) => unknown): Promise<void> {
    if (!Capacitor.isNativePlatform()) {
      new BroadcastChannel('sign-in').addEventListener('message', ({ data }) =>
        this.zone.run(() => onReturn(data as string)),
      );
      return;
    }
    await App.addListener('appUrlOpen', async ({ url }) => {
      // iPads keep the page open. Until it has closed, they can neither open another page nor show an error
      // message. Android closes the page by itself, and could open it again if it were closed here.
      if (Capacitor.getPlatform() === 'ios') await Browser.close().catch(console.error);
      // The plug-in calls this listener outside Angular's zone. Enter the zone, because the screen would not update
      // otherwise.
      this.zone.run(() => onReturn(url));
    });
  }
}
