import { provideIonicAngular } from '@ionic/angular';

/** The toolkit, as every test finds it. */
export default [provideIonicAngular()];
