import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import spanish from '../src/assets/i18n/es.json' with { type: 'json' };

/**
 * Matches translation keys: texts before the pipe `translate` or in a call of `instant`, and texts in tables of
 * constants that begin with a section of `es.json`. File names, such as "planes.page.html", can begin so too.
 * Browser tests find missing keys that the code joins from several parts.
 */
const keyPattern = new RegExp(
  [
    String.raw`'(\w[\w.]*)'(?=[^'{}]*\| translate)`,
    String.raw`instant\(\s*'([\w.]+)'`,
    String.raw`'((?:${Object.keys(spanish).join('|')})\.[\w.]+)(?<!\.html|\.css)'`,
  ].join('|'),
  'g',
);

/** Returns the text for a key, or a section if the key ends with a dot because the code adds its last part. */
const find = (key: string) =>
  key
    .split('.')
    .filter(Boolean)
    .reduce<unknown>((section, name) => Object(section)[name], spanish);

it('Translation: es.json has all keys that are written as a single text', () => {
  const files = readdirSync('src/app', { recursive: true, encoding: 'utf8' });
  const sources = files
    .filter((file) => /(?<!\.test)\.(ts|html)$/.test(file))
    .map((file) => readFileSync(`src/app/${file}`, 'utf8'));
  const keys = sources.flatMap((source) =>
    [...source.matchAll(keyPattern)].map((match) => match.slice(1).find(Boolean)!),
  );
  expect(keys.length).toBeGreaterThan(100);
  expect(keys.filter((key) => !find(key))).toEqual([]);
});
