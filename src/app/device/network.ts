import { Injectable } from '@angular/core';
import { Network } from '@capacitor/network';

@Injectable({ providedIn: 'root' })
export class NetworkEvents {
  /** Calls back each time the connection is lost or comes back. */
  async listen(changed: (connected: boolean) => void): Promise<void> {
    await Network.addListener('networkStatusChange', ({ connected }) => changed(connected));
  }
}
