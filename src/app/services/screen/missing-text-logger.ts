import type {
  MissingTranslationHandler,
  MissingTranslationHandlerParams,
} from '@ngx-translate/core';

/**
 * Logs translation keys that `es.json` doesn't have, because the screen then shows the key. Browser tests fail
 * if a key is logged.
 */
export class MissingTextLogger implements MissingTranslationHandler {
  handle({ key, translateService }: MissingTranslationHandlerParams): string {
    const isLoaded = translateService.getLangs().length > 0;
    // Some screens also pass captions that are already in Spanish.
    const isKey = /^\w+\.[\w.]+$/.test(key);
    if (isLoaded && isKey) console.error(`es.json has no text for ${key}`);
    return key;
  }
}
