import { expect, signIn, test } from './fixtures';
import { ana, text } from './saves/save';
import { openPlans } from './saves/trade-plans';

const requestObject = 'Tapforge_solicitud';

test('Trade-marketing requests: a double tap creates only one, even if the access token has expired', async ({
  page,
  org,
}) => {
  const previousRequests = await org.records(requestObject);
  await signIn(page, ana.username, ana.password);
  await openPlans(page, 'Bar La Cuesta', 'PH-2016');

  await org.steer({ revokeTradeTokens: true });
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    text(page, 'Nueva Solicitud Rótulos').dblclick(),
  ]);
  expect(popup.url()).toMatch(/\/links\/tapforge$/);
  await popup.close();
  const calls = (await org.requests()).filter(({ url }) => url.includes('SolicitudNueva'));
  expect(calls.map(({ status }) => status)).toEqual([401, 200]);
  expect((await org.records(requestObject)).slice(previousRequests.length)).toEqual([
    expect.objectContaining({ ph1: 'PH-2016', accionTipo: 'Rótulos', gestor: 'ana' }),
  ]);

  // The summary of the point of sale's trade-marketing plans contains the new trade-marketing request.
  await text(page, 'Resumen Planes Trade').click();
  await expect(page.getByRole('row', { name: 'Visibilidad' })).toContainText('Borrador');
});

test("Trade-marketing requests: can't be created for a point of sale with unpaid invoices", async ({
  page,
  org,
}) => {
  const previousRequests = await org.records(requestObject);
  const [outlet] = (await org.records('Account')).filter(
    ({ KX_fld_id__c }) => KX_fld_id__c === '500009',
  );
  await signIn(page, ana.username, ana.password);
  await openPlans(page, outlet['Name'] as string, 'PH-1008');
  await expect(text(page, 'Tiene facturas pendientes')).toBeVisible();
  await text(page, 'Nueva Solicitud Rótulos').click();
  await expect(page.locator('ion-alert')).toContainText(
    'Tiene facturas pendientes. Hable con el departamento de créditos.',
  );
  expect(await org.records(requestObject)).toEqual(previousRequests);
});
