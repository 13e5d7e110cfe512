import { mkdtempSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it } from 'vitest';
import { OrgServer } from './server';

const folder = mkdtempSync(join(tmpdir(), 'velmo-'));
const app = join(folder, 'a/app');
mkdirSync(app, { recursive: true });
writeFileSync(join(folder, 'secret.json'), 'secret');
writeFileSync(join(app, 'index.html'), 'Velmo');
const server = await OrgServer.start({ app });
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Requests exactly the given path. Browsers and `fetch` would first remove ".." from it. */
const read = (path: string) =>
  new Promise<string>((resolve, reject) =>
    get({ port: server.port, path }, (answer) => {
      let text = `${answer.statusCode} `;
      answer.on('data', (part) => (text += part)).on('end', () => resolve(text));
    }).on('error', reject),
  );

it.each([
  ['/', '200 Velmo'],
  ['/mis-cuentas;id=1.5', '200 Velmo'],
  ['/../../secret.json', '404 '],
  ['http://x/../../../../secret.json', '404 '],
  ['http://x/%2e%2e/..%2f%2e%2e/%2e%2e/secret.json', '404 '],
  ['/..%5c..%5csecret.json', '404 '],
])(
  'Org server: a request for %s returns no file outside the built application',
  async (path, answer) => {
    expect(await read(path)).toBe(answer);
  },
);
