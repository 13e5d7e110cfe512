import type { Page } from '@playwright/test';
import { set, setISODay } from 'date-fns';
import { demoUsers } from '../org/data/organisation';
import { openNextWeek, openVisit } from './calendar';
import { enlargeText, expect, signIn, tapBack, test, waitForRedraw } from './fixtures';
import { openLumaro } from './lumaro-page';
import { openConditions } from './saves/trade-conditions';

const [ana] = demoUsers;
const account = (page: Page) => page.locator('page-account-details').last();
const tab = (page: Page, name: string) => account(page).getByRole('tab', { name, exact: true });
async function openContacts(page: Page): Promise<void> {
  await tab(page, 'Datos y Segmentación').click();
  await tab(page, 'Contactos').click();
}
const card = (page: Page, kind: 'PDV' | 'DIS') =>
  page.locator('app-account-card').filter({ hasText: kind }).first().locator('.name button');

for (const user of demoUsers)
  test(`Account page: ${user.name} (${user.profile}) can open a point of sale and a distributor`, async ({
    page,
  }) => {
    await signIn(page, user.username, user.password);
    await card(page, 'PDV').click();
    await openContacts(page);
    const flag = (name: string) => account(page).getByRole('switch', { name });
    await expect(flag('Marcado para baja')).toBeVisible();
    await expect(flag('Visita virtual')).toHaveCount(user === ana ? 1 : 0);
    await account(page).getByLabel('Volver').click();

    await page.getByRole('tab', { name: 'Mis distribuidores' }).click();
    // Wait until the cards of the previous tab have disappeared. Otherwise, the test could tap on one of
    // them.
    await expect(card(page, 'PDV')).toHaveCount(0);
    const name = await card(page, 'DIS').innerText();
    await card(page, 'DIS').click();
    await expect(account(page).getByRole('heading', { level: 1 })).toContainText(name);
    await expect(account(page).locator('app-general-data')).toContainText('Korvane');
    await expect(tab(page, 'Datos Generales')).toHaveAttribute('aria-selected', 'true');
    // The state of the distributor also fits into the header of narrow tablets.
    await page.setViewportSize({ width: 912, height: 1368 });
    const state = account(page).locator('app-distributor-state > div').last();
    await expect(state).toBeInViewport({ ratio: 1 });
  });

test('Account page: leads back to the visit from which it was opened, and to the same tab of the visit', async ({
  page,
}) => {
  await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
  await signIn(page, ana.username, ana.password);
  await openNextWeek(page);
  await openVisit(page, 'Visita PdV');
  await page.getByRole('tab', { name: 'Notas de la visita' }).click();
  await page.getByRole('button', { name: 'Ver Cliente' }).click();
  await openContacts(page);
  await account(page).getByLabel('Volver').click();
  await expect(page.getByRole('tab', { name: 'Notas de la visita' })).toHaveAttribute(
    'aria-selected',
    'true',
  );
});

test('Account page: every button that closes the questionnaire "BARómetro" leads back to the tab "Segmentación"', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  await tab(page, 'Datos y Segmentación').click();
  await tab(page, 'Segmentación').click();
  const barometer = account(page).locator('page-account-vision360-segmentador');
  const waysBack = [
    account(page).getByLabel('Volver'),
    barometer.getByRole('button', { name: 'Volver a Datos y Segmentación' }),
    barometer.getByText('Cancelar'),
    tab(page, 'Datos y Segmentación'),
    { click: () => tapBack(page) },
  ];
  for (const way of waysBack) {
    await account(page).getByText('BARómetro').click();
    await expect(barometer).toBeVisible();
    await expect(tab(page, 'Datos y Segmentación')).toHaveAttribute('aria-selected', 'true');
    await way.click();
    await expect(tab(page, 'Segmentación')).toHaveAttribute('aria-selected', 'true');
  }
  await account(page).getByLabel('Volver').click();
  await expect(page.locator('page-account-details')).toHaveCount(0);
});

test("Account page: the tablet's back button closes an open form or sales report, but not the whole page", async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await openConditions(page);
  const form = page.getByText('Volver a Condiciones Comerciales');
  await page
    .getByLabel(/^Abrir /)
    .first()
    .click();
  await expect(form).toBeVisible();
  await tapBack(page);
  await expect(form).toHaveCount(0);
  await expect(page.getByText('Enviar condiciones')).toBeVisible();

  await tab(page, 'Potencial').click();
  await page.getByText('Informe ventas').click();
  await expect(page.getByRole('cell', { name: 'Facturado por Distribuidor' })).not.toHaveCount(0);
  await expect(page.locator('.reading')).toHaveCount(0);
  await tapBack(page);
  await expect(page.getByText('Informe ventas')).toBeVisible();
});

test('Drop-down lists open above their field if there is no room below it', async ({ page }) => {
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  await openContacts(page);
  await account(page)
    .getByLabel(/^Editar /)
    .first()
    .click();
  await page.setViewportSize({ width: 1280, height: 500 });
  const field = page.locator('crear-contacto-modal').getByLabel('Cargo').first();
  // Wait until the dialog has opened. The list would otherwise open next to the field's earlier position.
  await page.waitForTimeout(600);
  await field.click();
  const list = page.locator('app-options-list');
  await expect(list).toBeVisible();
  const { y, height } = (await list.boundingBox())!;
  expect(Math.abs(y + height - (await field.boundingBox())!.y)).toBeLessThan(2);
});

test('Account page: tabs open even if the connection breaks, because their code was loaded in advance', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  await expect(tab(page, 'Visión global')).toHaveAttribute('aria-selected', 'true');
  await page.waitForLoadState('networkidle');
  await page.route('**/*.js', (route) => route.abort());
  await tab(page, 'Volumen y condiciones').click();
  await expect(tab(page, 'Condiciones Comerciales')).toBeVisible();
});

test('Account page: the user can open other tabs and go back while the page is loading, and is not told about downloads that fail later', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await expect(card(page, 'PDV')).toBeVisible();
  await page.waitForLoadState('networkidle');
  await org.clearRequests();
  await org.steer({ answers: [{ match: '/services', status: 500, hold: true }] });
  await card(page, 'PDV').click();
  await expect(page.locator('.reading')).toBeVisible();
  for (const button of ['Agendar visita', 'MODIFICAR'])
    await expect(account(page).getByText(button)).toHaveCSS('pointer-events', 'none');
  for (const name of ['Volumen y condiciones', 'P&L', 'Potencial', 'PICOS', 'Propuesta de Valor'])
    await tab(page, name).click();
  await expect(tab(page, 'Propuesta de Valor')).toHaveAttribute('aria-selected', 'true');
  await account(page).getByLabel('Volver').click();
  await expect(page.locator('page-account-details')).toHaveCount(0);
  await expect(page.locator('.reading')).toHaveCount(0);
  await org.release();

  // Ignore the descriptions of objects, which are downloaded in the background after the sign-in.
  const pendingRequests = async () =>
    (await org.requests()).filter(
      ({ url, status }) => status === null && !url.endsWith('/describe'),
    );
  await expect.poll(pendingRequests).toEqual([]);
  await waitForRedraw(page);
  await expect(page.locator('ion-alert, ion-toast')).toHaveCount(0);
});

test('Account page: lists that could not be downloaded say so, and offer a retry', async ({
  page,
  org,
}) => {
  const lists = [
    ['Contactos', 'FROM Contact', 'los contactos'],
    ['Distribuidores', 'KX_obj_relPdvDis__c', 'los distribuidores de los puntos de venta'],
    ['Segmentación', 'KX_obj_segmentacion__c', 'la segmentación'],
  ];
  await org.steer({ answers: lists.map(([, match]) => ({ match, status: 500 })) });
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  await tab(page, 'Datos y Segmentación').click();
  const data = account(page).locator('page-account-general-information > section');
  for (const [name, , missingData] of lists) {
    await tab(page, name).click();
    await expect(data).toContainText(`podido descargar ${missingData}.Volver a intentarlo`);
  }
  // The point of sale's front, such as "Km Cero", is part of the segmentation, which was not downloaded.
  // Therefore, the header has no button to change the front.
  await expect(account(page).getByText('MODIFICAR')).toHaveCount(0);

  await org.steer({ answers: [] });
  await data.getByText('Volver a intentarlo').click();
  await expect(account(page).getByText('MODIFICAR')).toBeVisible();
  await tab(page, 'Contactos').click();
  await expect(data.getByLabel(/^Editar /).first()).toBeVisible();
});

test('Contact form: both columns stay aligned while there are error messages below some fields', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  await openContacts(page);
  await account(page).getByText('Añadir contacto').click();
  const form = page.locator('crear-contacto-modal');
  await form.getByText('Guardar').click();
  await page.locator('ion-alert').getByText('Aceptar').click();
  await expect(form.locator('[data-refusal]')).toHaveCount(3);
  const tops = await form
    .locator('label')
    .evaluateAll((labels) => labels.map((label) => Math.round(label.getBoundingClientRect().top)));
  expect(tops.slice(0, 4)).toEqual(tops.slice(4, 8));
});

test('Account page: long values in the header leave enough space for the name, and never hide the code', async ({
  page,
  org,
}) => {
  const KX_fld_perfil__c = 'Restaurante tradicional / Cervecería de barrio';
  await org.steer({
    changes: {
      Account: {
        Name: 'Cafetería Restaurante Hermanos Rodríguez de la Fuente',
        KX_fld_id__c: '500017',
      },
      KX_obj_segmentacion__c: { KX_fld_perfil__c, KX_fld_opb__c: 'O' },
    },
  });
  await page.setViewportSize({ width: 1024, height: 768 });
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  const box = async (text: string) => (await account(page).getByText(text).boundingBox())!;
  const name = await box('Cafetería Restaurante');
  const code = await box('500017');
  const profile = await box(KX_fld_perfil__c);
  expect(code.x + code.width - name.x).toBeGreaterThanOrEqual(300);
  expect(code.x + code.width).toBeLessThanOrEqual(profile.x);
  await expect(account(page).getByAltText('Oro')).toBeInViewport({ ratio: 1 });
});

test('Account page: in portrait orientation, an arrow shows that there are more tabs, and scrolls to them', async ({
  page,
}) => {
  await page.setViewportSize({ width: 800, height: 1280 });
  await signIn(page, ana.username, ana.password);
  await card(page, 'PDV').click();
  await expect(tab(page, 'Visitas')).not.toBeInViewport();
  const arrow = account(page).locator('app-account-tabs > span.after').first();
  await arrow.click();
  await expect(tab(page, 'Visitas')).toBeInViewport({ ratio: 0.9 });
  await expect(arrow).toHaveCount(0);
});

test.describe('Account page on a low screen with enlarged text', () => {
  test.use({ isMobile: true, viewport: { width: 960, height: 600 } });

  test('scrolls until a whole row of the table is visible', async ({ page }) => {
    await enlargeText(page);
    await signIn(page, ana.username, ana.password);
    await openLumaro(page, 'Política Comercial');

    const expectWholeRow = async (name: string) => {
      const table = page.getByRole('table', { name, exact: true });
      const row = table.locator('tbody tr').first();
      await expect(row).toBeVisible();
      await row.evaluate((element) => element.scrollIntoView({ block: 'nearest' }));
      const hiddenHeight = () =>
        table.evaluate((element) => {
          const { bottom } = element.querySelector('tbody tr')!.getBoundingClientRect();
          const end = element.parentElement!.getBoundingClientRect().bottom;
          const totals = element.querySelector('tfoot')?.getBoundingClientRect().top ?? end;
          return Math.round(bottom - Math.min(innerHeight, end, totals));
        });
      await expect.poll(hiddenHeight, name).toBeLessThanOrEqual(0);
    };
    await expectWholeRow('Política Comercial');
    await tab(page, 'Volumen y condiciones').click();
    await expectWholeRow('Último mes vs Acumulado');
    await tab(page, 'Por mes').click();
    await expectWholeRow('Por mes');
    await tab(page, 'Potencial').click();
    await expectWholeRow('Volumen potencial');
    await page.getByText('Informe ventas').click();
    await expectWholeRow('Informe de Ventas');
    await tab(page, 'Lumaro').click();
    await tab(page, 'Gastos Extraordinarios').click();
    await page.getByRole('button', { name: 'Distribuciones Norte, Toldo para la terraza' }).click();
    await expectWholeRow('Listado SKUs');
  });
});
