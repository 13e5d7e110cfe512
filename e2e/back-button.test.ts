import type { Page } from '@playwright/test';
import { accept, expect, signIn, tapBack, test } from './fixtures';
import { chooseSheets, sheetRow } from './implementation-page';
import { openPlan } from './saves/action-plans';
import { openSupport, startSupportRequest } from './saves/external-tickets';
import { ana, openOutlet, text } from './saves/save';

const menuEntry = (page: Page, name: string) =>
  page.locator('.rail').getByRole('button', { name, exact: true });
/** Taps the arrow of the current page. Other pages may be open behind it. */
const tapArrow = (page: Page) =>
  page
    .getByRole('button', { name: /^Volver/ })
    .locator('visible=true')
    .click();

test.beforeEach(({ page }) => signIn(page, ana.username, ana.password));

test("Tablet's back button: after it, the arrow of an account leads to the home page, and not to the page that the user has just left", async ({
  page,
}) => {
  await page.getByRole('tab', { name: 'Mis clientes' }).click();
  await openOutlet(page);
  await menuEntry(page, 'Sincronizar').click();
  await expect(page).toHaveURL('/sincro');
  await tapBack(page);
  await expect(page).toHaveURL(/account-detail/);
  await tapArrow(page);
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(page.getByRole('tab', { name: 'Mis clientes', selected: true })).toBeVisible();
});

test("Tablet's back button: after it, saving an action plan leads to the distributor's plans, and not to the agenda", async ({
  page,
}) => {
  await openPlan(page);
  await menuEntry(page, 'Agenda').click();
  await expect(page).toHaveURL('/agenda');
  await tapBack(page);
  await expect(page).toHaveURL(/action-plans/);
  await text(page, 'Guardar').click();
  await expect(page).toHaveURL(/account-detail/);
  await expect(page.getByRole('tab', { name: 'Planes de Acción', selected: true })).toBeVisible();
});

test("Tablet's back button: leads from the agenda to the page that was open before a visit or the routes", async ({
  page,
}) => {
  // Select Wednesday, because there are no visits on weekends.
  await page.getByRole('button', { name: /^X \d/ }).click();
  await page.locator('.visits button').first().click();
  await expect(page).toHaveURL(/activity-details/);
  await tapArrow(page);
  await expect(page).toHaveURL('/agenda');
  await tapBack(page);
  await expect(page).toHaveURL('/mis-cuentas');

  await openOutlet(page);
  await text(page, 'Asignar Ruta').click();
  await expect(page).toHaveURL('/activity-rutas');
  await expect(page.locator('page-account-details')).toBeHidden();
  await tapArrow(page);
  await expect(page).toHaveURL('/agenda');
  await tapBack(page);
  await expect(page).toHaveURL(/account-detail/);
  await tapArrow(page);
  await expect(page).toHaveURL('/mis-cuentas');
});

test('Arrow: keeps the home page as it is, even if the page to which the arrow leads was closed', async ({
  page,
}) => {
  await page.getByRole('tab', { name: 'Mis clientes' }).click();
  await page.getByRole('button', { name: /^Alertas/ }).click();
  await page.locator('app-alert-card button.name').first().click();
  await expect(page.locator('page-alertas2')).toBeHidden();
  // The page with all alerts is still open, so Velmo returns to it and closes the page of the account.
  await text(page, 'Alertas').click();
  await expect(page.locator('page-account-details')).toHaveCount(0);
  await tapArrow(page);
  await expect(page).toHaveURL(/account-detail/);
  await menuEntry(page, 'Mis cuentas').click();
  await expect(page.getByRole('tab', { name: 'Mis clientes', selected: true })).toBeVisible();
});

test("Tablet's back button: leads back to an unsent support request with its text", async ({
  page,
}) => {
  await openSupport(page);
  await startSupportRequest(page, 'Pedidos');
  const description = page.getByLabel('Descripción');
  await description.fill('Faltan dos barriles');
  await menuEntry(page, 'Agenda').click();
  await page.locator('.agenda-item').first().click();
  await expect(page).toHaveURL(/activity-details/);
  await menuEntry(page, 'Agenda').click();
  await expect(page).toHaveURL('/agenda');
  await expect(async () => {
    await tapBack(page);
    await expect(page).toHaveURL(/peticion-soporte/, { timeout: 2000 });
  }).toPass();
  await expect(description).toHaveValue('Faltan dos barriles');
});

test("Tablet's back button: does the same as the arrow in the catalogue and on the page for stickers and bottles", async ({
  page,
}) => {
  await menuEntry(page, 'Dodad Adezev').click();
  const folder = page.locator('page-catalogo .folder');
  await page.locator('page-catalogo .grid button').first().click();
  await expect(folder).toBeVisible();
  await tapBack(page);
  await expect(folder).toHaveCount(0);
  await tapBack(page);
  await expect(page).toHaveURL('/mis-cuentas');

  await openOutlet(page);
  await chooseSheets(page, ['Terraza de verano']);
  const row = sheetRow(page, 'Terraza de verano');
  await row.getByLabel('CUPO SOLICITADO').fill('2');
  await text(row, 'Ver Complementos').click();
  const stickers = page.getByLabel('Pegatina Lumbre');
  await stickers.fill('1');
  await tapBack(page);
  await accept(page, 'Debes seleccionar la cantidad correcta');
  await stickers.fill('2');
  await page.getByLabel('Botella Vedra').first().fill('4');
  await tapBack(page);
  await expect(page).toHaveURL(/multi-fichas/);
  await text(row, 'Ver Complementos').click();
  await expect(stickers).toHaveValue('2');
});
