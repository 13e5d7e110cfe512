import { LocationStrategy } from '@angular/common';
import { HTTP_INTERCEPTORS, provideHttpClient, withInterceptorsFromDi } from '@angular/common/http';
import { provideZoneChangeDetection, type ApplicationConfig } from '@angular/core';
import { EventManager } from '@angular/platform-browser';
import { provideRouter, RouteReuseStrategy, withPreloading } from '@angular/router';
import { IonicRouteStrategy, NavController, provideIonicAngular } from '@ionic/angular';
import { provideMissingTranslationHandler, provideTranslateService } from '@ngx-translate/core';
import { provideTranslateHttpLoader } from '@ngx-translate/http-loader';
import { routes } from './app.routes';
import { SessionHistory } from './device/session-history';
import { MissingTextLogger } from './services/screen/missing-text-logger';
import { PageEvents } from './services/screen/page-events';
import { PagePreloading } from './services/screen/page-preloading';
import { PageNavigation } from './services/screen/page-navigation';
import { SalesforceInterceptor } from './services/session/salesforce.interceptor';

export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true }),
    { provide: EventManager, useClass: PageEvents },
    { provide: NavController, useExisting: PageNavigation },
    // Use Ionic's Material Design everywhere, so that Android tablets and iPads look the same.
    provideIonicAngular({ mode: 'md', useSetInputAPI: true }),
    provideRouter(routes, withPreloading(PagePreloading)),
    { provide: LocationStrategy, useExisting: SessionHistory },
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideHttpClient(withInterceptorsFromDi()),
    { provide: HTTP_INTERCEPTORS, useClass: SalesforceInterceptor, multi: true },
    provideTranslateService({
      missingTranslationHandler: provideMissingTranslationHandler(MissingTextLogger),
      loader: provideTranslateHttpLoader({ prefix: '../assets/i18n/', suffix: '.json' }),
    }),
  ],
};
