import { inject, Injectable, NgZone } from '@angular/core';
import { Network } from '@capacitor/network';

@Injectable({ providedIn: 'root' })
export class NetworkEvents {
  private readonly zone = inject(NgZone);

  /** Calls `onChange` whenever the tablet loses or regains its connection. */
  async listen(onChange: (connected: boolean) => void): Promise<void> {
    await Network.addListener('networkStatusChange', ({ connected }) =>
      // The plug-in runs this callback outside Angular's zone. Enter the zone, because the screen would not
      // update otherwise.
      this.zone.run(() => onChange(connected)),
    );
  }
}
