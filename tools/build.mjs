/**
 * `npm run build`: the application for a real org. Its settings come from the environment; they are
 * written to a file that only this build reads, and that is removed when it ends.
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
// With its type, as the application reads settings that may be missing.
const text = `import type { Settings } from '../src/environments/settings';
export const environment: Settings = ${JSON.stringify(settings)};
`;
writeFileSync(file, text, { mode: 0o600 });
const options = ['--configuration', 'production', ...process.argv.slice(2)];
const { code } = await runPackage('@angular/cli', ['build', ...options]);
if (code) fail('Velmo could not be built.');
