/**
 * `npm run build`: builds the application for a real org. Reads the settings from environment variables, and
 * writes them to a temporary file that is only used by this build.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkNode, fail, install, removeAtEnd, root, runPackage } from './project.mjs';

/** Last character of the addresses that need or must not have a slash at the end. */
const lastCharacters = {
  sfUrl: '',
  apiUrl: '',
  fileDownloadUrl: '',
  documentUrl: '',
  recordPageUrl: '/',
  tradeServiceUrl: '/',
};
const addressRules = [
  {
    // The application sends passwords or access tokens to these addresses.
    fields: ['sfUrl', 'apiUrl', 'fileDownloadUrl', 'documentUrl', 'tradeServiceUrl'],
    pattern: /^(https:\/\/|http:\/\/localhost([:/]|$))/i,
    text: 'has to start with https://.',
  },
  {
    fields: ['recordPageUrl', 'scorecardUrl', 'sellInUrl', 'sellOutUrl', 'mapReportUrl'],
    pattern: /^https?:\/\/./i,
    text: 'has to be a complete address, starting with https://.',
  },
  {
    fields: ['sfUrl'],
    pattern: /[^/]\/services\/oauth2\/token$/,
    text: 'has to end in /services/oauth2/token.',
  },
  { fields: ['apiUrl'], pattern: /[^/]\/services$/, text: 'has to end in /services.' },
  {
    fields: ['fileDownloadUrl', 'documentUrl'],
    pattern: /^(\w+:\/\/)?[^/?#]+$/,
    text: 'must not have a path after the host.',
  },
];

// Remove the previous build first. Otherwise, `npm run android` would package it if this build fails.
const options = process.argv.slice(2);
if (!options.some((option) => option.startsWith('--output-path')))
  rmSync(join(root, 'dist/tablet'), { recursive: true, force: true });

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
    for (const { fields: addresses, pattern, text } of addressRules)
      if (addresses.includes(field) && !pattern.test(settings[field]))
        errors.push(`${variable} ${text}`);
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
const { code } = await runPackage('@angular/cli', [
  'build',
  '--configuration',
  'production',
  ...options,
]);
if (code) fail('Velmo could not be built.');
