import type { Page } from '@playwright/test';
import { choose, expect, signIn, test } from './fixtures';
import { startSupportRequest, openSupport } from './saves/external-tickets';
import { ana, count } from './saves/save';

const rows = (page: Page) => page.locator('page-torre-control tbody tr');
const urlOpenedBy = async (page: Page, tap: () => Promise<void>) => {
  const [popup] = await Promise.all([page.waitForEvent('popup'), tap()]);
  const address = popup.url().split('/links/')[1];
  await popup.close();
  return address;
};

test('Support: lists the support requests, and opens each in the system that handles it', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupport(page);
  await expect(rows(page)).toHaveCount(4);
  await expect(rows(page).first()).toContainText(
    /Precio erróneo.*Precios y tarifas.*00000001.*Nueva/,
  );
  const [first] = await org.records('Case');
  const openRequest = (row: number) => () => rows(page).nth(row).locator('button').click();
  expect(await urlOpenedBy(page, openRequest(0))).toBe(`verDetalleCaso/${first['Id']}`);
  expect(await urlOpenedBy(page, openRequest(3))).toBe('ticketsQDK');
  await page.getByRole('tab', { name: 'Histórico' }).click();
  await expect(rows(page).last()).toContainText('Enviada a Zuntar');
  expect(await urlOpenedBy(page, openRequest(3))).toBe('zuntar');
});

test("Support: opening an external ticket system creates only one support request, even if the org's first response is lost, and the list shows it after the next refresh", async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupport(page);
  const previousCount = await count('Case')(org);
  await org.steer({ answers: [{ match: 'FileToCase', lose: true }] });
  await startSupportRequest(page, 'Peticiones QDK');
  await expect(page.getByText('Ha habido un error')).toBeVisible();
  await org.steer({ answers: [] });
  expect(await urlOpenedBy(page, () => startSupportRequest(page, 'Incidencias QDK'))).toBe(
    'crearTicketQDK',
  );
  const cases = await org.records('Case');
  expect(cases).toHaveLength(previousCount + 1);
  expect(cases.at(-1)).toMatchObject({ Status: '6', Velmo_fld_grupo__c: '1' });

  // The org hides some groups of support requests, such as "Contratos". The user can't select them.
  await page.getByText('Nueva Solicitud de Soporte').click();
  await expect(page.locator('modal-soporte app-item-input')).toHaveCount(10);
  await expect(page.locator('modal-soporte').getByText('Contratos')).toHaveCount(0);
  await page.getByText('Pedidos', { exact: true }).click();
  await expect(page).toHaveURL('/peticion-soporte;group=5');
  await page.getByText('Cancelar', { exact: true }).click();
  await expect(page.getByRole('tab', { name: 'En Curso' })).toHaveAttribute(
    'aria-selected',
    'true',
  );
  await page.getByRole('tab', { name: 'Histórico' }).click();
  await expect(rows(page)).toHaveCount(5);
});

test('Support: shows that the list is being refreshed until it contains the new support request', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupport(page);
  await startSupportRequest(page, 'Redes y tableta');
  await choose(page, 'Sub-Grupo 1', 'Sin conexión');
  await page.getByLabel('ASUNTO').fill('Sin red');
  await page.getByLabel('Descripción').fill('Desde ayer');
  await org.steer({ answers: [{ match: 'from Case', hold: true }] });
  await page.getByText('Enviar', { exact: true }).click();
  await expect(page).toHaveURL('/sos');
  const list = page.locator('page-torre-control main');
  await expect(list).toHaveText(/Actualizando casos\.\.\.$/);
  await org.release();
  await expect(rows(page).filter({ hasText: 'Sin red' })).toHaveCount(1);
});
