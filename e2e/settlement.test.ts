import { accept, expect, signIn, test } from './fixtures';
import { openSettlementTab, openSettlement } from './saves/exceptions';
import { ana, text } from './saves/save';

test('Settlement page: the user can settle free products, and turn exceptions to the commercial policy into lines of the policy', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSettlement(page);

  const units = page.locator('app-unidades-regaladas');
  await openSettlementTab(page, 'Unidades Regaladas', units);
  await units.getByLabel('UD 6').first().click();
  const editor = page.locator('ion-modal');
  await editor.locator('input').fill('7');
  await expect(editor).toContainText('No puede superar las unidades propuestas: 6.');
  await editor.locator('input').fill('4');
  await editor.getByLabel('Cerrar').click();
  await expect(units).toContainText('Se liquidarán 21 líneas');
  await org.steer({
    answers: [{ match: 'postEnviar', body: { codigoRespuesta: '500' }, times: 1 }],
  });
  await text(units, 'Guardar y liquidar').click();
  await accept(page, '500');
  await expect(units.getByLabel('UD 4')).toBeVisible();
  await text(units, 'Guardar y liquidar').click();
  await expect(units).toContainText('No hay unidades regaladas');
  const settledUnits = (await org.records('Lum_obj_unidadesRegaladasRappel__c')).filter(
    ({ Lum_fld_liquidada__c }) => Lum_fld_liquidada__c,
  );
  expect(settledUnits).toHaveLength(21);
  expect(settledUnits[0]).toMatchObject({ Lum_fld_unidades__c: 4 });

  const exceptions = page.locator('app-excepciones');
  await openSettlementTab(page, 'Excepciones', exceptions);
  await exceptions.getByRole('checkbox', { name: 'Marcar todas' }).click();
  await org.steer({
    answers: [
      {
        match: 'postPoliticaComercial',
        body: { codigoRespuesta: '404', mensajeRespuesta: 'La política está cerrada' },
        times: 1,
      },
    ],
  });
  await text(exceptions, 'Enviar').click();
  await expect(page.locator('ion-alert')).toContainText('La política está cerrada');
  await accept(page, 'porque no se encuentra su producto');
  const settledDiscounts = async () =>
    (await org.records('Lum_obj_descuento__c')).filter(
      ({ Lum_fld_PoliticaCreada__c }) => Lum_fld_PoliticaCreada__c,
    );
  const { length } = await settledDiscounts();
  await expect(exceptions.locator('tbody tr')).toHaveCount(5 - length);
  await text(exceptions, 'Enviar').click();
  await expect.poll(async () => (await settledDiscounts()).length).toBe(length + 1);

  const policies = await org.records('Lum_obj_politicacomercial__c');
  for (const discount of await settledDiscounts())
    expect(policies).toContainEqual(
      expect.objectContaining({
        Lum_fld_pdv__c: discount['Lum_fld_Pdv__c'],
        Lum_fld_estado__c: '3',
        Lum_fld_bonificacion__c: discount['Lum_fld_DiscountUni__c'],
        Lum_fld_unidadesBonificacion__c: '3',
      }),
    );
});
