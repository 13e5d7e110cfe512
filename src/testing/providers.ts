import { provideTranslateService, TranslateLoader } from '@ngx-translate/core';
import { provideIonicAngular } from '@ionic/angular';
import { of } from 'rxjs';
import spanish from '../assets/i18n/es.json';

/** Angular providers that every unit test gets. */
export default [
  provideIonicAngular(),
  provideTranslateService({
    lang: 'es',
    loader: { provide: TranslateLoader, useValue: { getTranslation: () => of(spanish) } },
  }),
];
