import { provideIonicAngular } from '@ionic/angular';

/** Providers that every unit test gets. */
export default [provideIonicAngular()];
