import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { expect, go, signIn, test } from './fixtures';

const [ana, luis] = demoUsers;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const marked = (page: Page) => page.locator('.rail [aria-current]');
const entries = (page: Page) => page.locator('ion-menu nav button').allInnerTexts();

const enter = async (page: Page, { username, password }: (typeof demoUsers)[number] = ana) => {
  await signIn(page, username, password);
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(button(page, 'Menú')).toBeVisible();
};

const signOut = async (page: Page) => {
  await button(page, 'Cerrar sesión').click();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
};

test('leads from the rail and the side menu to the screens, and keeps the home as it was left', async ({
  page,
}) => {
  await enter(page);
  // The sign-in page lies behind the home, but a signed-in user does not get back to it.
  await page.goBack();
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(page.getByRole('main')).toHaveCount(1);

  const list = page.locator('page-new-home .list');
  await expect(page.locator('app-account-card')).toHaveCount(10);
  await list.evaluate((element) => element.scrollTo(0, 300));

  await button(page, 'Menú').click();
  await expect(page.getByText('Ana Ruiz')).toBeVisible();
  await page.getByRole('button', { name: 'Sincronizar' }).click();
  await expect(page.getByText('Centro de Sincronización')).toBeVisible();
  await expect(page.getByText('Ana Ruiz')).toBeHidden();
  await expect(marked(page)).toHaveAccessibleName('Sincronizar');

  await button(page, 'Mis cuentas').click();
  await expect(page.getByText('Centro de Sincronización')).toHaveCount(0);
  expect(await list.evaluate((element) => element.scrollTop)).toBe(300);

  // A location without a page of its own.
  await go(page, '/puntos-diaReuEquipo');
  await expect(page.getByText('Total:')).toBeVisible();
  await button(page, 'Mis cuentas').click();
  await expect(page).toHaveURL('/mis-cuentas');
  expect(await list.evaluate((element) => element.scrollTop)).toBe(300);

  await go(page, '/activity-rutas');
  await expect(marked(page)).toHaveAccessibleName('Agenda');
  await page.goBack();
  await expect(marked(page)).toHaveAccessibleName('Mis cuentas');
});

test('leads one page back, however quickly the user taps the arrow', async ({ page, org }) => {
  await enter(page);
  const [account] = await org.records('Account');
  const [visit] = await org.records('Event');
  const arrow = page.getByRole('button', { name: 'Volver', exact: true });
  for (const location of [
    `/account-detail/${account['Id']}`,
    `/account-historico-detalle;id=${visit['Id']}`,
    '/lumaro-sim',
    '/notifications',
    '/peticion-soporte;group=5',
  ]) {
    for (const path of ['/links-externos', '/sos', location]) {
      await go(page, path);
      await expect(page).toHaveURL(path);
    }
    await arrow.dblclick();
    await expect(arrow).toHaveCount(0);
    await expect(page).toHaveURL('/sos');
  }
});

test('signs out after a question, and leaves nothing of the user behind', async ({ page, org }) => {
  await enter(page, luis);
  expect(await entries(page)).toHaveLength(8);
  await button(page, 'Agenda').click();
  await button(page, 'Cerrar sesión').dblclick();
  await expect(page.getByText('¿Estás seguro que deseas volver al login?')).toBeVisible();
  await button(page, 'Cancelar').click();
  await expect(page).toHaveURL('/agenda');

  await button(page, 'Menú').click();
  await page.getByText('Luis').click();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
  await expect(page.getByLabel('Contraseña')).toHaveValue('');
  await expect(button(page, 'Menú')).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL('/login');

  // Nor does the way back lead in while the next user is signing in.
  await org.steer({ answers: [{ match: 'FROM Account', delay: 1000 }] });
  await signIn(page, ana.username, ana.password);
  await expect(page.getByText('Downloading data...')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Total:')).toBeVisible();
  await expect(marked(page)).toHaveAccessibleName('Mis cuentas');
  expect((await entries(page)).at(-1)?.trim()).toBe('Resumen Gastos Excepcionales');
});

test('leads whoever goes back past his own sign-in to the home page', async ({ page }) => {
  await enter(page);
  await go(page, '/activity-rutas');
  await page.getByLabel('Editar').first().click();
  await expect(page).toHaveURL(/add-ruta;id=/);
  await signOut(page);
  await enter(page, luis);
  for (let entries = 4; entries > 0; entries--) {
    await page.goBack();
    await expect(page).toHaveURL('/mis-cuentas');
    await expect(page.getByText('Total:')).toBeVisible();
  }
});

test('waits at the sign-out for what is being saved, and names what was refused', async ({
  page,
  org,
}) => {
  await enter(page);
  await button(page, 'Agenda').click();
  await button(page, 'Semana siguiente').click();
  await page.waitForTimeout(600);
  const refusal = { match: 'sobjects/Event', delay: 3000, status: 400 };
  await org.steer({ answers: [refusal] });
  const visit = page.locator('.agenda-item').first();
  await visit.scrollIntoViewIfNeeded();
  const { x, y } = (await visit.boundingBox())!;
  await page.mouse.move(x + 10, y + 4);
  await page.mouse.down();
  await page.mouse.move(x + 10, y + 60, { steps: 5 });
  await page.mouse.up();

  await button(page, 'Cerrar sesión').click();
  await expect(page.getByText('Guardando cambios…')).toBeVisible();
  await expect(page.getByText('Tienes registros pendientes de sincronizar')).toBeVisible();
});

test('asks to sign in again when the session is over, but not at every request', async ({
  page,
  org,
}) => {
  await page.clock.install();
  await enter(page);
  const question = page.getByText('Su sesión ha caducado');
  const failToRead = async () => {
    await go(page, '/sincro');
    await go(page, '/activity-rutas');
    await page.getByText('Error al obtener el listado de rutas').waitFor();
  };
  // Whichever of the two messages lies above the other.
  const choose = (name: string) => button(page, name).dispatchEvent('click');
  // The home page has asked for all that it shows.
  await expect(page.locator('app-account-card')).toHaveCount(10);
  await org.steer({ revokeTokens: true });
  await failToRead();
  await choose('Quedarse');
  await choose('Aceptar');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await failToRead();
  await choose('Aceptar');
  await expect(question).toHaveCount(0);

  await page.clock.fastForward('01:00');
  await go(page, '/sincro');
  await page.getByRole('button', { name: 'Sincro completa' }).click();
  await expect(page.locator('page-loading-modal')).toBeVisible();
  await failToRead();
  await choose('Iniciar sesión');
  await expect(page).toHaveURL('/login');
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
});

test('lets nobody in whom Velmo does not serve', async ({ page }) => {
  page.on('dialog', (dialog) => dialog.accept());
  await signIn(page, 'pablo@korvane.example', 'bar-pablo');
  await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  for (const path of ['/mis-cuentas', '/sincro', '/no-page']) {
    await go(page, path);
    await expect(page).toHaveURL('/login');
  }
});

test('leads out of the waiting modal to the screen beneath, or to the sign-in', async ({
  page,
  context,
}) => {
  await enter(page);
  await button(page, 'Sincronizar').first().click();
  await expect(page.getByText('No hay registros pendientes de sincronizar')).toBeVisible();
  const complete = page.getByRole('button', { name: 'Sincro completa' });
  await context.setOffline(true);
  await expect(complete).toBeDisabled();
  await context.setOffline(false);
  await complete.dblclick();

  await expect(page.locator('page-loading-modal')).toHaveCount(1);
  // Before the modal has come, the tap would open the menu beneath.
  await expect(button(page, 'Cerrar')).toBeVisible();
  await page.mouse.click(20, 20);
  await button(page, 'Cerrar').click();
  await button(page, 'Esperar').click();
  // Both are gone, and the page is there again for screen readers too.
  await expect(page.locator('page-loading-modal')).toHaveCount(0);
  await expect(page.getByRole('main')).toHaveCount(1);
  await complete.click();
  await button(page, 'Cerrar').click();
  await button(page, 'Re-Login').dblclick();
  await expect(page).toHaveURL('/login');
  for (const closed of ['page-loading-modal', 'ion-alert'])
    await expect(page.locator(closed)).toHaveCount(0);
  // Nothing is left of the former user's page.
  await enter(page, luis);
  await expect(page.getByRole('tab', { name: 'Ver todo' })).toBeVisible();
});

test('shows its splash picture on the way to the sign-in', async ({ page }) => {
  const splash = page.waitForResponse('**/splash.png');
  await page.goto('/starter');
  await expect(page).toHaveURL('/login');
  expect((await splash).ok()).toBe(true);
});
