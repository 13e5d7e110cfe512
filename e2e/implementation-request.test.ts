import type { Page } from '@playwright/test';
import { accept, expect, signIn, test } from './fixtures';
import { chooseSheets, requestMaterial, sheetRow } from './implementation-page';
import { ana, openOutlet } from './saves/save';

test("Material request: checks required fields, the user's quotas, the stock, and the number of secondary materials such as stickers", async ({
  page,
  org,
}) => {
  const quotas = await org.records('Velmo_obj_detalleCupo__c');
  const scarceQuotas = quotas.map((quota) =>
    quota['Name'] === 'CU-3' ? { ...quota, Velmo_fld_cupoDisponible__c: 2 } : quota,
  );
  await org.steer({ records: { Velmo_obj_detalleCupo__c: scarceQuotas } });
  await signIn(page, ana.username, ana.password);
  await openOutlet(page);
  await chooseSheets(page, ['Terraza de verano', 'Fiestas del barrio']);

  const request = page.locator('page-multi-fichas-details');
  const row = (sheet: string) => sheetRow(page, sheet);
  const enterQuota = (sheet: string, quota: string) =>
    row(sheet).getByLabel('CUPO SOLICITADO').fill(quota);
  const send = request.getByRole('button', { name: 'Enviar' });
  await send.click();
  await accept(
    page,
    'obligatorios: CUPO SOLICITADO de Terraza de verano, CUPO SOLICITADO de Fiestas del barrio',
  );
  await expect(row('Terraza').locator('[data-refusal]')).toHaveCount(1);
  await enterQuota('Terraza', '5');
  await expect(row('Terraza')).toContainText('Superado máximo por PdV: 4');
  await enterQuota('Fiestas', '3');
  await expect(row('Fiestas')).toContainText('Superado cupo disponible: 2');

  await requestMaterial(page, 'Terraza', 4);
  await expect(row('Terraza')).toContainText('Copa Korvane7');
  await send.click();
  await accept(page, 'Fiestas del barrio: Superado cupo disponible: 2');
  await requestMaterial(page, 'Fiestas', 2);
  await request.getByRole('button', { name: 'Consulta de stock' }).click();
  await accept(page, 'stock disponible');

  await row('Fiestas').getByRole('button', { name: 'Eliminar' }).click();
  await expect(request.getByRole('listitem')).toHaveCount(1);
  await row('Terraza').getByRole('button', { name: 'Eliminar' }).click();
  await accept(page, 'al menos una ficha');
  await request.getByText('Cancelar').click();
  await expect(request).toHaveCount(0);
  await page.goForward();
  await expect(request).toContainText('No hay ninguna solicitud en curso');
});

test('Material request: if the org rejects the service order that delivers the material, a retry sends only the service order again', async ({
  page,
  org,
}) => {
  const readOrderStates = async () => {
    const implementations = await org.records('Velmo_obj_implementacion__c');
    return implementations
      .slice(previousCount)
      .map((implementation) => !!implementation['Velmo_fld_codigoODSFrostel__c']);
  };
  const previousCount = (await org.records('Velmo_obj_implementacion__c')).length;
  await signIn(page, ana.username, ana.password);
  await openOutlet(page);
  await chooseSheets(page, ['Terraza de verano', 'Noche Vedra']);
  await requestMaterial(page, 'Terraza', 2);
  await sheetRow(page, 'Noche').getByLabel('CUPO SOLICITADO').fill('1');

  const send = page.getByRole('button', { name: 'Enviar' });
  const refusal = { d: { Descrerror: 'Fuera de horario', Idorden: '', Result: '' } };
  await org.steer({ answers: [{ match: 'postAltaOrdenMaterial', status: 200, body: refusal }] });
  await send.click();
  await accept(page, 'Fuera de horario');
  await expect(sheetRow(page, 'Terraza')).toContainText('Creada');
  expect(await readOrderStates()).toEqual([false, false]);

  await org.steer({ answers: [] });
  await send.click();
  await accept(page, 'Orden creada');
  await expect(page.locator('page-multi-fichas-details')).toHaveCount(0);
  expect(await readOrderStates()).toEqual([true, true]);
  const requestedMaterials = await org.records('Velmo_obj_cupoSolicitadoEnImplementacion__c');
  const amounts = requestedMaterials.map((material) => [
    material['Velmo_fld_nombreMaterialPLV__c'],
    material['Velmo_fld_cupoSolicitado__c'],
  ]);
  expect(amounts.slice(-3).sort()).toEqual([
    ['Botella Vedra Mayor', 1],
    ['Copa Korvane', 3],
    ['Pegatina Lumbre', 2],
  ]);
});

test('Material request: an unsent request is kept as a draft, and a service order that is still missing can be sent from another tablet', async ({
  page,
  org,
  takeTablet,
}) => {
  const request = (tablet: Page) => tablet.locator('page-multi-fichas-details');
  const quota = sheetRow(page, 'Noche').getByLabel('CUPO SOLICITADO');
  const expectPending = async (text: string) => {
    await page.getByRole('button', { name: 'Sincronizar' }).click();
    await expect(page.locator('page-sincro tbody')).toContainText(text);
    await page.goBack();
  };
  const send = (tablet: Page) => request(tablet).getByRole('button', { name: 'Enviar' }).click();

  await signIn(page, ana.username, ana.password);
  await openOutlet(page);
  await chooseSheets(page, ['Noche Vedra']);
  await quota.fill('2');
  await page.goBack();
  await expectPending('Solicitud de material');
  await chooseSheets(page, ['Barra Lumbre', 'Fiestas del barrio']);
  await page.locator('ion-alert').getByText('Seguir con ella').click();
  await expect(quota).toHaveValue('2');

  const refusal = { d: { Descrerror: 'Fuera de horario', Idorden: '', Result: '' } };
  await org.steer({ answers: [{ match: 'postAltaOrdenMaterial', status: 200, body: refusal }] });
  await send(page);
  await accept(page, 'Fuera de horario');
  await page.goBack();
  await expectPending('Orden de servicio');
  await org.steer({ answers: [] });

  const otherTablet = await takeTablet();
  await signIn(otherTablet, ana.username, ana.password);
  await otherTablet.getByRole('button', { name: 'Planes Trade Mkt' }).click();
  await otherTablet.getByRole('tab', { name: 'SOLICITUDES' }).click();
  const dueRow = otherTablet.getByRole('row').filter({ hasText: 'Orden pendiente' });
  await dueRow.click();
  const details = otherTablet.locator('page-implementacion-info');
  await expect(details).toContainText('Noche Vedra');
  await details.getByRole('button', { name: 'Volver' }).click();
  await dueRow.getByText('Orden pendiente').click();
  await expect(request(otherTablet)).toContainText('La orden de servicio está pendiente.');
  await send(otherTablet);
  await accept(otherTablet, 'Orden creada');

  // The summary on the account's page also lists the installation.
  await page.getByRole('tab', { name: 'RESUMEN PLANES TRADE' }).click();
  await page.locator('page-planes').getByText('Orden pendiente').click();
  await send(page);
  await accept(page, 'Orden creada');
  await expect(request(page)).toHaveCount(0);
  await page.getByRole('tab', { name: 'RESUMEN PLANES TRADE' }).click();
  await expect(page.locator('page-planes')).toContainText('ODS-216');
  expect(await org.records('Velmo_obj_implementacion__c')).toHaveLength(17);
});

test('Material request: the user can go back during a stock query, and its late response shows nothing', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openOutlet(page);
  await chooseSheets(page, ['Noche Vedra']);
  await sheetRow(page, 'Noche').getByLabel('CUPO SOLICITADO').fill('1');
  await org.steer({ answers: [{ match: 'postConsultaStock', hold: true }] });
  await page.getByRole('button', { name: 'Consulta de stock' }).click();
  await expect(page.getByText('Consultando stock disponible')).toBeVisible();
  await page.locator('page-multi-fichas-details').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('page-multi-fichas-details')).toHaveCount(0);
  await expect(page.getByText('Consultando stock disponible')).toHaveCount(0);
  await org.release();
  await expect
    .poll(async () => (await org.requests()).filter(({ status }) => status === null))
    .toEqual([]);
  await page.waitForTimeout(500);
  await expect(page.locator('ion-alert')).toHaveCount(0);
});
