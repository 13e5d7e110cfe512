import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The browser for tests and pictures: the one that CHROMIUM names, or the first on the path. */
export const findChromium = () => find(names);

/** The same without windows of its own, which keeps the processor less busy, if it is there too. */
export const findHeadlessShell = () => find(['chromium-headless-shell', ...names]);

function find(names) {
  const candidates = process.env.CHROMIUM
    ? [process.env.CHROMIUM]
    : (process.env.PATH ?? '')
        .split(delimiter)
        .flatMap((folder) => names.map((name) => join(folder, name)));
  return candidates.find((file) => {
    try {
      accessSync(file, constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}
