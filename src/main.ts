import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { patchDocumentListeners } from './app/device/document-listeners';
import { ignoreHeldKeys, ignoreSecondTaps } from './app/device/second-taps';
import { environment } from './environments/environment';

patchDocumentListeners(document);
ignoreSecondTaps(document);
ignoreHeldKeys(document);
if (environment.production) enableProdMode();
bootstrapApplication(AppComponent, appConfig).catch((error) => console.error(error));
