import { accept, choose, expect, signIn, test } from './fixtures';
import { openLumaro } from './lumaro-page';
import { ana, text } from './saves/save';

test('Exceptional expenses: the user can create an expense, divide it among products and send it for approval', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openLumaro(page, 'Gastos Extraordinarios');
  const modal = page.locator('ion-modal');

  await page.getByText('Añadir Gastos Extraordinarios').click();
  await choose(page, 'Distribuidor', 'Distribuciones Norte');
  await choose(page, 'Tipo', 'Aportación');
  await choose(page, 'Concepto', 'Terraza');
  await modal.getByLabel('Detalle').fill('Sillas nuevas');
  await modal.getByLabel('Importe').fill('100');
  await text(modal.locator('ion-button'), 'Añadir Liquidación').click();
  await accept(page, 'El gasto se ha grabado correctamente.');

  // The new expense has no products yet. The user has to add some before the org can divide the expense among
  // them.
  await page.getByRole('button', { name: 'Distribuciones Norte, Sillas nuevas' }).click();
  await text(page, 'Reparto Automático').click();
  await accept(page, 'añada un SKU manualmente');
  for (const [code, volume] of [
    ['70001', '30'],
    ['70003', '10'],
  ]) {
    await page.getByText('Añadir SKU').click();
    await modal.getByLabel('Código de material').fill(code);
    await expect(modal.getByLabel('Material', { exact: false }).last()).toContainText('barril');
    await modal.getByLabel('Volumen').fill(volume);
    await text(modal.locator('ion-button'), 'Añadir SKU').click();
    await expect(modal).toHaveCount(0);
  }
  await page.getByRole('checkbox', { name: 'Seleccionar todos' }).click();
  await text(page, 'Reparto Automático').click();
  const shares = page.getByLabel('Editar reparto de');
  await expect(shares).toHaveText(['75', '25']);

  const edit = async (line: number, share: string) => {
    await shares.nth(line).click();
    await modal.locator('input').fill(share);
    await modal.getByLabel('Cerrar').click();
    await expect(shares.nth(line)).toHaveText(share);
  };
  await edit(0, '60');
  await text(page, 'Enviar').click();
  await accept(page, 'debe ser igual al importe');
  await edit(1, '40');

  const refusal = { codigoRespuesta: '500', mensajeRespuesta: 'El mes está cerrado' };
  await org.steer({
    answers: [{ match: 'postGuardarGastos', status: 200, body: refusal, times: 1 }],
  });
  await text(page, 'Enviar').click();
  await accept(page, 'El mes está cerrado');
  await expect(shares).toHaveText(['60', '40']);
  await text(page, 'Enviar').click();
  await expect(text(page, 'Enviar')).toHaveAttribute('aria-disabled', 'true');

  const expense = (await org.records('Lum_obj_gastosExcepcionales__c')).at(-1)!;
  expect(expense).toMatchObject({
    Lum_fld_detalle__c: 'Sillas nuevas',
    Lum_fld_importe__c: 100,
    Lum_fld_estado__c: '3',
  });
  const lines = (await org.records('Lum_obj_repartoGasto__c')).filter(
    ({ Lum_fld_gasto__c }) => Lum_fld_gasto__c === expense['Id'],
  );
  expect(lines.map(({ Lum_fld_reparto__c }) => Lum_fld_reparto__c)).toEqual([60, 40]);
});
