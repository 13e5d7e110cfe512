import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';

/** What the tablet draws around and before the application. A browser has neither. */
@Injectable({ providedIn: 'root' })
export class DeviceScreen {
  async hideSplash(): Promise<void> {
    if (Capacitor.isNativePlatform()) await SplashScreen.hide();
  }

  /** On iOS the status bar stands above the application, dark on white. */
  async styleStatusBar(): Promise<void> {
    if (Capacitor.getPlatform() !== 'ios') return;
    await StatusBar.setStyle({ style: Style.Default });
    await StatusBar.setOverlaysWebView({ overlay: false });
    await StatusBar.setBackgroundColor({ color: '#FFFFFF' });
  }
}
