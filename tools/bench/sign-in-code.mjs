import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';

/**
 * Returns the compressed size of the scripts that the sign-in page needs, in bytes. Leaves out the scripts of
 * other screens and of the database, because they are loaded in the background.
 */
export function signInCode(app) {
  const scripts = new Map();
  const add = (file) => {
    if (scripts.has(file)) return;
    const text = readFileSync(join(app, file), 'utf8');
    scripts.set(file, text);
    for (const [, importedFile] of text.matchAll(/(?:from|import)\s*"\.\/([^"]+\.js)"/g))
      add(importedFile);
  };
  const index = readFileSync(join(app, 'index.html'), 'utf8');
  for (const [, file] of index.matchAll(/(?:src|href)="([^"]+\.js)"/g)) add(file);
  const isPage = (file) => readFileSync(join(app, file), 'utf8').includes('Nombre de usuario');
  add(readdirSync(app).find((file) => file.endsWith('.js') && isPage(file)));
  return [...scripts.values()].reduce((sum, text) => sum + brotliCompressSync(text).length, 0);
}
