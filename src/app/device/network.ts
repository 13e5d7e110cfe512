import { inject, Injectable, NgZone } from '@angular/core';
import { Network } from '@capacitor/network';

@Injectable({ providedIn: 'root' })
export class NetworkEvents {
  private readonly zone = inject(NgZone);

  /** Calls `onChange` whenever the connection is lost or restored. */
  async listen(onChange: (connected: boolean) => void): Promise<void> {
    await Network.addListener('networkStatusChange', ({ connected }) =>
      // The plug-in calls back outside Angular's zone, where changes wouldn't appear on the screen.
      this.zone.run(() => onChange(connected)),
    );
  }
}
