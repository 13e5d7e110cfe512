import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';

/** The picture that a tablet shows until the application has started. A browser has none. */
@Injectable({ providedIn: 'root' })
export class DeviceScreen {
  async hideSplash(): Promise<void> {
    if (Capacitor.isNativePlatform()) await SplashScreen.hide();
  }
}
