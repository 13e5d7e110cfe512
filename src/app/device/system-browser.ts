import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';

@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  /** Opens the address outside the application. */
  open(url: string): Promise<void> {
    return Browser.open({ url });
  }
}
