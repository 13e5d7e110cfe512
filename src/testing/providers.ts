import { provideIonicAngular } from '@ionic/angular';

/** Angular providers that every unit test gets. */
export default [provideIonicAngular()];
