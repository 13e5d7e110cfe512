import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';

/**
 * Compressed bytes of the scripts that the sign-in page needs. The other screens are loaded while it
 * stands, and the database beside it.
 */
export function signInCode(app) {
  const scripts = new Map();
  const add = (file) => {
    if (scripts.has(file)) return;
    const text = readFileSync(join(app, file), 'utf8');
    scripts.set(file, text);
    for (const [, needed] of text.matchAll(/(?:from|import)\s*"\.\/([^"]+\.js)"/g)) add(needed);
  };
  const index = readFileSync(join(app, 'index.html'), 'utf8');
  for (const [, file] of index.matchAll(/(?:src|href)="([^"]+\.js)"/g)) add(file);
  const isPage = (file) => readFileSync(join(app, file), 'utf8').includes('Nombre de usuario');
  add(readdirSync(app).find((file) => file.endsWith('.js') && isPage(file)));
  return [...scripts.values()].reduce((sum, text) => sum + brotliCompressSync(text).length, 0);
}
