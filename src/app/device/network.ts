import { inject, Injectable, NgZone } from '@angular/core';
import { Network } from '@capacitor/network';

@Injectable({ providedIn: 'root' })
export class NetworkEvents {
  private readonly zone = inject(NgZone);

  /** Calls back each time the connection is lost or comes back. */
  async listen(changed: (connected: boolean) => void): Promise<void> {
    await Network.addListener('networkStatusChange', ({ connected }) =>
      // The tablet calls from outside the framework, which would not redraw the screen.
      this.zone.run(() => changed(connected)),
    );
  }
}
