import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';

/**
 * Hides the splash screen, which tablets show until the application has started. Browsers have no splash
 * screen.
 */
@Injectable({ providedIn: 'root' })
export class DeviceScreen {
  async hideSplash(): Promise<void> {
    if (Capacitor.isNativePlatform()) await SplashScreen.hide();
  }
}
