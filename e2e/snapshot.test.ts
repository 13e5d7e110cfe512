import loadSqlite from '@sqlite.org/sqlite-wasm';
import type { Page } from '@playwright/test';
import { expect, go, signIn, test } from './fixtures';

test.use({ snapshot: true });

test('Database file: contains only the records in the first response to each sign-in download, and is replaced at the next sign-in', async ({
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

test('Database file: contains no data of a previous user, even if they have not signed out', async ({
  page,
  org,
}) => {
  for (const [name, count] of Object.entries({ ana: 100, luis: 50 })) {
    await org.steer({ pageSize: { Account: count } });
    await signIn(page, `${name}@korvane.example`, `bar-${name}`);
    await expect(page).toHaveURL('/mis-cuentas');
    await expect.poll(() => countRows(page, 'sf_accounts')).toBe(count);
    await page.reload();
  }
});

test('Database file: is deleted at the sign-out, even if the application is still writing it', async ({
  page,
  org,
}) => {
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

for (const isExpired of [false, true])
  test(`Database file: if the tablet has closed it, the user can still sign out${isExpired ? ' after an expired session' : ''}`, async ({
    page,
    org,
  }) => {
    await signIn(page, 'ana@korvane.example', 'bar-ana');
    await expect.poll(() => countRows(page, 'sf_accounts')).toBeGreaterThan(0);
    // iPads close the files while the application is in the background. All calls of the running worker then fail.
    await page.workers()[0].evaluate(() => {
      const { prototype } = (globalThis as unknown as Record<string, { prototype: object }>)[
        'FileSystemSyncAccessHandle'
      ];
      const fail = () => {
        throw new DOMException('The access handle is closed', 'InvalidStateError');
      };
      for (const name of ['read', 'write', 'flush', 'getSize', 'truncate'])
        Object.defineProperty(prototype, name, { value: fail });
    });
    if (isExpired) {
      await org.steer({ revokeTokens: true });
      await go(page, '/activity-rutas');
      // Trigger the click without a tap, because an error message can cover the button.
      await page.getByRole('button', { name: 'Iniciar sesión' }).dispatchEvent('click');
    } else {
      await page.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
      await page.getByRole('button', { name: 'Aceptar', exact: true }).click();
    }
    await expect(page).toHaveURL('/login');
    expect(await readSnapshot(page)).toBe('');
    await signIn(page, 'ana@korvane.example', 'bar-ana');
    await expect.poll(() => countRows(page, 'sf_accounts')).toBeGreaterThan(0);
  });

test("Database file: if it can't be written, the user can still sign in and sees no error message", async ({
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

/**
 * Returns the content of the database file in Base64, or an empty text if there is no file. The browser's
 * file has a header of 4096 bytes before the database.
 */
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
        // While the application is writing the file, the browser can't read it. The result of the reader is
        // then null.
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
    // The application is still writing the database, which doesn't have the requested table yet.
    return undefined;
  } finally {
    database.close();
  }
}
