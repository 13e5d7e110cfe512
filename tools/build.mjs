/**
 * `npm run build`: builds the application for a real org. Reads the settings from environment variables, and
 * writes them to a temporary file that is only used by this build.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkNode, fail, install, removeAtEnd, root, runPackage } from './project.mjs';

checkNode();
const source = readFileSync(join(root, 'src/environments/settings.ts'), 'utf8');
const fields = [...source.matchAll(/^ {2}(\w+)(\??): (string|boolean);/gm)];
const settings = {};
const missing = [];
for (const [, field, isOptional, type] of fields) {
  const variable = `VELMO_${field.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
  const value = process.env[variable];
  if (!value && isOptional) continue;
  if (!value || (type === 'boolean' && !['true', 'false'].includes(value))) missing.push(variable);
  settings[field] = type === 'boolean' ? value === 'true' : value;
}
if (missing.length) fail(`Missing in the environment: ${missing.join(', ')}`);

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
