import { provideIonicAngular } from '@ionic/angular';

/** Providers of every unit test. */
export default [provideIonicAngular()];
