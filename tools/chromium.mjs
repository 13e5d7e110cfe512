import { accessSync, constants } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';

const require = createRequire(import.meta.url);
const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/**
 * Returns the path of the browser: the value of the variable CHROMIUM, the first browser on the PATH, or the one
 * that Playwright has installed.
 */
export const findChromium = () => find(names);

/**
 * Returns the path of Chromium's headless shell, a browser without windows that needs less processor time. If
 * there is none on the PATH, returns the path of a normal browser.
 */
export const findHeadlessShell = () => find(['chromium-headless-shell', ...names]);

function find(names) {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const candidates = process.env.CHROMIUM
    ? [process.env.CHROMIUM]
    : [
        ...folders.flatMap((folder) => names.map((name) => join(folder, name))),
        // Load Playwright only here, because this file is also used before the packages are installed.
        require('@playwright/test').chromium.executablePath(),
      ];
  return candidates.find((file) => {
    try {
      accessSync(file, constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}
