import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { ignoreSecondTaps } from './app/device/second-taps';
import { environment } from './environments/environment';

ignoreSecondTaps(document);
if (environment.production) enableProdMode();
bootstrapApplication(AppComponent, appConfig).catch((error) => console.error(error));
