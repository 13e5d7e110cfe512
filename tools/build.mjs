/**
 * `npm run build`: builds the application for a real org. Reads the settings from environment variables, and
 * writes them to a temporary file that is only used by this build.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkNode, fail, install, removeAtEnd, root, runPackage } from './project.mjs';

/** Last character of the addresses to which the application appends a path. */
const lastCharacters = {
  apiUrl: '',
  fileDownloadUrl: '',
  documentUrl: '',
  recordPageUrl: '/',
  tradeServiceUrl: '/',
};
/** Addresses to which the application sends passwords or access tokens. */
const secureAddresses = ['sfUrl', 'apiUrl', 'fileDownloadUrl', 'documentUrl', 'tradeServiceUrl'];

checkNode();
const source = readFileSync(join(root, 'src/environments/settings.ts'), 'utf8');
const fields = [...source.matchAll(/^ {2}(\w+)(\??): (string|boolean);/gm)];
const settings = {};
const missing = [];
const errors = [];
for (const [, field, isOptional, type] of fields) {
  const variable = `VELMO_${field.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
  const value = process.env[variable]?.trim();
  if (!value) {
    if (!isOptional) missing.push(variable);
  } else if (type === 'boolean') {
    settings[field] = /^true$/i.test(value);
    if (!/^(true|false)$/i.test(value)) errors.push(`${variable} has to be true or false.`);
  } else {
    settings[field] =
      field in lastCharacters ? value.replace(/\/+$/, '') + lastCharacters[field] : value;
    const isSecure = /^(https:\/\/|http:\/\/localhost([:/]|$))/i.test(value);
    if (secureAddresses.includes(field) && !isSecure)
      errors.push(
        `${variable} has to start with https://, because Velmo sends passwords or access tokens there.`,
      );
  }
}
if (missing.length) errors.unshift(`Missing in the environment: ${missing.join(', ')}`);
if (errors.length) fail(errors.join('\n'));

await install();
const file = join(root, 'dist/environment.ts');
removeAtEnd(file);
mkdirSync(join(root, 'dist'), { recursive: true });
// Declare the type `Settings`. Otherwise, the build would reject code that reads optional settings without a
// value.
const text = `import type { Settings } from '../src/environments/settings';
export const environment: Settings = ${JSON.stringify(settings)};
`;
writeFileSync(file, text, { mode: 0o600 });
const options = ['--configuration', 'production', ...process.argv.slice(2)];
const { code } = await runPackage('@angular/cli', ['build', ...options]);
if (code) fail('Velmo could not be built.');
