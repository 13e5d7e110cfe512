import loadSqlite from '@sqlite.org/sqlite-wasm';
import type { Page } from '@playwright/test';
import { expect, signIn, test } from './fixtures';

test.use({ snapshot: true });

test('keeps a snapshot of the first pages, which the next sign-in replaces', async ({
  page,
  org,
}) => {
  for (const count of [100, 50]) {
    await org.steer({ pageSize: { Account: count } });
    await signIn(page, 'ana@korvane.example', 'bar-ana');
    await expect(page).toHaveURL('/mis-cuentas');
    await expect.poll(() => countRows(page, 'sf_accounts')).toBe(count);
    await expect.poll(() => countRows(page, 'sf_CierreDeTransmisiones')).toBe(12);
    await page.reload();
  }
});

test('keeps nothing of a user who left without signing out', async ({ page, org }) => {
  for (const [name, count] of Object.entries({ ana: 100, luis: 50 })) {
    await org.steer({ pageSize: { Account: count } });
    await signIn(page, `${name}@korvane.example`, `bar-${name}`);
    await expect.poll(() => countRows(page, 'sf_accounts')).toBe(count);
    await page.reload();
  }
});

test('gives up a snapshot that is being written at the sign-out', async ({ page, org }) => {
  await org.steer({ data: 3000 });
  await signIn(page, 'ana@korvane.example', 'bar-ana');
  await page.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
  await page.getByRole('button', { name: 'Aceptar', exact: true }).click();
  await expect(page).toHaveURL('/login');
  expect(await readSnapshot(page)).toBe('');

  await org.steer({ data: 'demo', pageSize: { Account: 50 } });
  await signIn(page, 'ana@korvane.example', 'bar-ana');
  await expect.poll(() => countRows(page, 'sf_accounts')).toBe(50);
});

test('does without one, and without a word, where the browser has no place for it', async ({
  page,
}) => {
  const messages: string[] = [];
  page.on('dialog', (dialog) => {
    messages.push(dialog.message());
    void dialog.accept();
  });
  await page.route('**/sqlite3.wasm', (route) => route.abort());
  await signIn(page, 'ana@korvane.example', 'bar-ana');
  await expect(page.locator('app-account-card')).toHaveCount(10);
  expect(messages).toEqual([]);
});

/** Gives the database out of the browser's files, where each has a header of 4096 bytes. */
const readSnapshot = (page: Page) =>
  page.evaluate(async () => {
    let folder = await navigator.storage.getDirectory();
    for (const name of ['.opfs-sahpool', '.opaque']) folder = await folder.getDirectoryHandle(name);
    for await (const handle of (
      folder as unknown as { values(): FileSystemFileHandle[] }
    ).values()) {
      const file = await handle.getFile();
      if (!(await file.slice(0, 60).text()).startsWith('/velmoSalesforce.db')) continue;
      return new Promise<string>((resolve) => {
        const reader = new FileReader();
        // A file that is written meanwhile gives nothing.
        reader.onloadend = () => resolve((reader.result as string | null)?.split(',')[1] ?? '');
        reader.readAsDataURL(file.slice(4096));
      });
    }
    return '';
  });

async function countRows(page: Page, table: string): Promise<number | undefined> {
  const encoded = await readSnapshot(page);
  if (!encoded) return undefined;

  const bytes = Uint8Array.from(Buffer.from(encoded, 'base64'));
  const sqlite = await loadSqlite();
  const database = new sqlite.oo1.DB();
  try {
    sqlite.capi.sqlite3_deserialize(
      database.pointer!,
      'main',
      sqlite.wasm.allocFromTypedArray(bytes),
      bytes.length,
      bytes.length,
      sqlite.capi.SQLITE_DESERIALIZE_FREEONCLOSE,
    );
    return database.selectValue(`SELECT count(*) FROM ${table}`) as number;
  } catch {
    // Not written yet.
    return undefined;
  } finally {
    database.close();
  }
}
