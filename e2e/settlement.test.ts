import { expect, signIn, test } from './fixtures';
import { ana, text } from './saves/save';

test('a distributor is settled: his free units, and the discounts that become policies', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await page.getByLabel('Resumen Gastos Excepcionales').click();
  const alert = page.locator('ion-alert');
  const accept = async () => {
    await text(alert, 'Aceptar').click();
    await expect(alert).toHaveCount(0);
  };
  const open = async (name: string, part: string) => {
    await page.getByRole('tab', { name }).click();
    await text(page.locator(part), 'Distribuidor').click();
    await alert.getByText('Bebidas Henares').click();
    await accept();
    return page.locator(part);
  };
  await expect(page.getByText('Cervecería Los Tilos')).toBeVisible();

  const units = await open('Unidades Regaladas', 'app-unidades-regaladas');
  await units.getByLabel('UD 6').first().click();
  const editor = page.locator('ion-modal');
  await editor.locator('input').fill('7');
  await expect(editor).toContainText('No puede superar las unidades propuestas: 6.');
  await editor.locator('input').fill('4');
  await editor.getByLabel('Cerrar').click();
  await org.steer({
    answers: [{ match: 'postEnviar', body: { codigoRespuesta: '500' }, times: 1 }],
  });
  await text(units, 'Guardar y liquidar').click();
  await expect(alert).toContainText('500');
  await accept();
  await expect(units.getByLabel('UD 4')).toBeVisible();
  await text(units, 'Guardar y liquidar').click();
  await expect(units).toContainText('No hay unidades regaladas');
  const settled = (await org.records('Lum_obj_unidadesRegaladasRappel__c')).filter(
    ({ Lum_fld_liquidada__c }) => Lum_fld_liquidada__c,
  );
  expect(settled).toHaveLength(21);
  expect(settled[0]).toMatchObject({ Lum_fld_unidades__c: 4 });

  const exceptions = await open('Excepciones', 'app-excepciones');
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
  await expect(alert).toContainText('La política está cerrada');
  await expect(alert).toContainText('porque no se conoce su producto');
  await accept();
  const settledDiscounts = async () =>
    (await org.records('Lum_obj_descuento__c')).filter(
      ({ Lum_fld_PoliticaCreada__c }) => Lum_fld_PoliticaCreada__c,
    );
  const { length } = await settledDiscounts();
  await expect(exceptions.locator('tbody tr')).toHaveCount(10 - length);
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
