import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { decode } from './exchange';

const contentTypes: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.jpeg': 'image/jpeg',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
};

/** File types that become much smaller if they are compressed. */
const compressedTypes = ['.css', '.js', '.json'];

/**
 * Content of files with a hash in their name. Such files never change, so each is read from the disk and
 * compressed only once.
 */
const fileCache = new Map<string, Buffer>();

/** Sends a file of the built application. Paths without a file extension are pages and get `index.html`. */
export async function sendAppFile(
  response: ServerResponse,
  folder: string,
  path: string,
): Promise<void> {
  // Remove parameters such as ";id=1.5" from the path, because their dots would look like a file extension.
  // The slash at the start prevents ".." from leaving the folder.
  const name = normalize(`/${decode(path.split(';')[0])}`);
  const file = join(folder, extname(name) ? name : 'index.html');
  const isCompressed = compressedTypes.includes(extname(file));
  const read = async () => {
    const content = await readFile(file);
    return isCompressed ? promisify(gzip)(content) : content;
  };
  const content = fileCache.get(file) ?? (await read().catch(() => null));
  if (!content) {
    response.writeHead(404).end();
    return;
  }
  const hasHash = /-([A-Z0-9]{8}\.\w+|[\w-]{8}\.js)$/.test(file);
  if (hasHash) fileCache.set(file, content);
  response.writeHead(200, {
    'Content-Type': contentTypes[extname(file)] ?? 'application/octet-stream',
    'Content-Length': content.length,
    ...(isCompressed && { 'Content-Encoding': 'gzip' }),
    'Cache-Control': hasHash ? 'max-age=31536000, immutable' : 'no-cache',
  });
  response.end(content);
}
