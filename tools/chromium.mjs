import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** Returns the path of the browser: the value of the variable CHROMIUM, or the first browser on the PATH. */
export const findChromium = () => find(names);

/**
 * Returns the path of Chromium's headless shell, a browser without windows that needs less processor time. If
 * it isn't installed, returns the path of a normal browser.
 */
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
