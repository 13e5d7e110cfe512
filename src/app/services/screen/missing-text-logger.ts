import type { MissingTranslationHandler } from '@ngx-translate/core';

/**
 * Logs translation keys that `es.json` doesn't have, because the screen then shows the key. Browser tests fail
 * if a key is logged.
 */
export class MissingTextLogger implements MissingTranslationHandler {
  handle({ key }: { key: string }): string {
    // Some screens also pass captions that are already in Spanish.
    if (/^\w+\.[\w.]+$/.test(key)) console.error(`es.json has no text for ${key}`);
    return key;
  }
}
