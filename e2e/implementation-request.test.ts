import { accept, expect, signIn, test } from './fixtures';
import { ana } from './saves/save';

test('a manager asks for material with what goes with it, within every limit', async ({
  page,
  org,
}) => {
  const quotas = await org.records('Velmo_obj_detalleCupo__c');
  const scarce = quotas.map((one) =>
    one['Name'] === 'CU-3' ? { ...one, Velmo_fld_cupoDisponible__c: 2 } : one,
  );
  await org.steer({ records: { Velmo_obj_detalleCupo__c: scarce } });
  await signIn(page, ana.username, ana.password);
  await page.locator('app-account-card').filter({ hasText: 'PDV' }).first().click();
  await page.getByRole('tab', { name: 'Planes Trade Mkt' }).click();
  await page.getByRole('tab', { name: 'PLANES NEVERAS Y VISIBILIDAD' }).click();
  const picker = page.locator('page-select-fichas');
  for (const sheet of ['Terraza de verano', 'Fiestas del barrio']) {
    await picker.getByText(sheet).click();
    await expect(page.locator('ion-loading')).toHaveCount(0);
  }
  await picker.getByText('Aceptar Fichas').click();

  const request = page.locator('page-multi-fichas-details');
  const row = (sheet: string) => request.getByRole('listitem').filter({ hasText: sheet });
  const ask = (sheet: string, quota: string) =>
    row(sheet).getByLabel('CUPO SOLICITADO').fill(quota);
  const send = request.getByRole('button', { name: 'Enviar' });
  await expect(send).toBeDisabled();
  await ask('Terraza', '5');
  await expect(row('Terraza')).toContainText('Superado máximo por PdV: 4');
  await ask('Fiestas', '3');
  await expect(row('Fiestas')).toContainText('Superado cupo disponible: 2');

  const complements = page.locator('page-implementacion-details');
  const share = async (sheet: string, quota: number) => {
    await ask(sheet, `${quota}`);
    await expect(row(sheet)).toContainText('Cupo no coincide con los complementos');
    await row(sheet).getByText('Ver Complementos').click();
    await complements.getByLabel('Pegatina Lumbre').fill(`${quota}`);
    await complements.getByRole('button', { name: 'Volver' }).click();
    await accept(page, 'Debes seleccionar la cantidad correcta');
    await complements.getByLabel('Botella Vedra Mayor').fill('1');
    await complements.getByLabel('Copa Korvane').fill(`${2 * quota - 1}`);
    await complements.getByRole('button', { name: 'Volver' }).dblclick();
    await expect(complements).toHaveCount(0);
  };
  await share('Terraza', 4);
  await expect(row('Terraza')).toContainText('Copa Korvane7');
  await expect(send).toBeDisabled();
  await share('Fiestas', 2);
  await expect(request.getByRole('button', { name: 'Consulta de stock' })).toBeEnabled();
  await expect(send).toBeEnabled();

  await row('Fiestas').getByRole('button', { name: 'Eliminar' }).click();
  await expect(request.getByRole('listitem')).toHaveCount(1);
  await row('Terraza').getByRole('button', { name: 'Eliminar' }).click();
  await accept(page, 'al menos una ficha');
  await request.getByText('Cancelar').click();
  await expect(request).toHaveCount(0);
  await page.goForward();
  await expect(request).toContainText('No hay ninguna solicitud en curso');
});
