import { choose, expect, signIn, test } from './fixtures';
import { editLine, openPolicy, rowOf } from './lumaro-page';
import { ana, text } from './saves/save';

const refusal = { codigoRespuesta: '500', mensajeRespuesta: 'Falta el distribuidor' };

test('Commercial policy: if the org rejects a request to approve new discounts, the page keeps them as unsaved discounts and the user can send the request again', async ({
  page,
  org,
}) => {
  const policies = () => org.records('Lum_obj_politicacomercial__c');
  const previousPolicies = await policies();
  await signIn(page, ana.username, ana.password);
  await openPolicy(page);

  const modal = page.locator('ion-modal');
  const bonus = modal.getByLabel('BONIFICACIÓN', { exact: true });
  await editLine(page, 'Bebidas del Sur', 'Lumbre barril 50 L');
  await bonus.fill('3,5');
  await text(modal, 'Guardar').click();
  await editLine(page, 'Hermanos Lozano', 'Korvane Clásica barril 50 L');
  await choose(page, 'UNIDADES BONIFICACIÓN', '€/L');
  await bonus.fill('0.125');
  await text(modal, 'Guardar').click();

  // Unsaved discounts are kept while the user looks at another tab.
  for (const name of ['Volumen y condiciones', 'Lumaro', 'Política Comercial'])
    await page.getByRole('tab', { name, exact: true }).click();
  await expect(text(page, 'Sin guardar')).toBeVisible();

  await org.steer({ answers: [{ match: 'postPolitica', status: 200, body: refusal, times: 1 }] });
  const comment = modal.getByLabel('Comentarios');
  const request = async () => {
    await text(page, 'Solicitar condiciones').click();
    await text(page.locator('ion-alert'), 'Si').click();
  };
  const send = async (message: string) => {
    await text(modal, 'Solicitar').click();
    await expect(text(page, message)).toBeVisible();
    await text(page, 'Aceptar').click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  };
  await request();
  await comment.fill('Abre una terraza');
  await send(refusal.mensajeRespuesta);
  expect(await policies()).toEqual(previousPolicies);
  await request();
  await expect(comment).toHaveValue('Abre una terraza');
  await send('Las politicas se han grabado correctamente.');

  await expect(text(page, 'Sin guardar')).toHaveCount(0);
  const expectedRows = [
    ['Bebidas del Sur', 'Lumbre barril 50 L', '%', '3,5%'],
    ['Hermanos Lozano', 'Korvane Clásica barril 50 L', '€/L', '0,125'],
  ];
  for (const [distributor, product, unit, amount] of expectedRows) {
    const row = rowOf(page, distributor, product);
    await choose(page, 'Unidades', unit);
    await expect(row.getByAltText('Pendiente de aprobación')).toBeVisible();
    await row.getByLabel('Negociación de').click();
    await expect(row.locator('.offer td').first()).toHaveText(amount);
  }
  const newPolicies = (await policies()).slice(previousPolicies.length);
  expect(newPolicies).toEqual([
    expect.objectContaining({
      Lum_fld_estado__c: '3',
      Lum_fld_bonificacion__c: 3.5,
      Lum_fld_bonificacionPorcentaje__c: 3.5,
      Lum_fld_unidadesBonificacion__c: '2',
    }),
    expect.objectContaining({
      Lum_fld_estado__c: '3',
      Lum_fld_bonificacion__c: 0.125,
      Lum_fld_bonificacionEuroLitro__c: 0.125,
      Lum_fld_unidadesBonificacion__c: '1',
    }),
  ]);
});

test("Commercial policy: if the user changes a new discount right after saving it, the org doesn't store a second discount", async ({
  page,
  org,
}) => {
  const previousPolicies = await org.records('Lum_obj_politicacomercial__c');
  await signIn(page, ana.username, ana.password);
  await openPolicy(page);
  const row = rowOf(page, 'Bebidas del Sur', 'Lumbre barril 50 L');
  await row.getByLabel('Negociación de').click();
  await choose(page, 'Unidades', '%');
  await org.steer({ answers: [{ match: 'getPolitica', delay: 1000 }] });
  for (const bonus of ['3,5', '4,5']) {
    await editLine(page, 'Bebidas del Sur', 'Lumbre barril 50 L');
    await page.getByLabel('BONIFICACIÓN', { exact: true }).fill(bonus);
    await text(page.locator('ion-modal'), 'Guardar').click();
    await expect(row.locator('.offer td').first()).toHaveText(`${bonus}%`);
    await text(page, 'Guardar').click();
    await text(page, 'Aceptar').click();
  }
  const newPolicies = (await org.records('Lum_obj_politicacomercial__c')).slice(
    previousPolicies.length,
  );
  expect(newPolicies).toEqual([expect.objectContaining({ Lum_fld_bonificacion__c: 4.5 })]);
});

for (const { outcome, answer, message, savedCount } of [
  { outcome: 'success', answer: {}, message: 'grabado correctamente', savedCount: 1 },
  {
    outcome: 'error',
    answer: { status: 500 },
    message: 'para grabar las politicas',
    savedCount: 0,
  },
])
  test(`Commercial policy: a save continues after the user has left the page, and its ${outcome} message names the account`, async ({
    page,
    org,
  }) => {
    await signIn(page, ana.username, ana.password);
    await openPolicy(page);
    await editLine(page, 'Bebidas del Sur', 'Lumbre barril 50 L');
    await page.getByLabel('BONIFICACIÓN', { exact: true }).fill('3,5');
    await text(page.locator('ion-modal'), 'Guardar').click();
    await expect(page.locator('ion-modal')).toHaveCount(0);
    // Before the save, the application reads the policy again. The user leaves the page during this request.
    await org.steer({ answers: [{ match: 'getPolitica', hold: true, times: 1, ...answer }] });
    await text(page, 'Guardar').click();
    await expect(page.getByText('Guardando...')).toBeVisible();
    await page.goBack();
    await expect(page.getByText('Guardando...')).toHaveCount(0);
    await org.release();
    const alert = page.locator('ion-alert').filter({ hasText: message });
    await expect(alert).toContainText('Bar La Cuesta');
    const savedLines = (await org.records('Lum_obj_politicacomercial__c')).filter(
      (line) => line['Lum_fld_bonificacion__c'] === 3.5 && line['Lum_fld_estado__c'] === '6',
    );
    expect(savedLines).toHaveLength(savedCount);
  });

test('Commercial policy: if the user deletes a product and then adds it again, it still has the discounts that were agreed before', async ({
  page,
  org,
}) => {
  const previousPolicies = await org.records('Lum_obj_politicacomercial__c');
  await signIn(page, ana.username, ana.password);
  await openPolicy(page);
  const row = rowOf(page, 'Bebidas del Sur', 'Lumbre barril 50 L');
  const previousText = await row.innerText();
  const modal = page.locator('ion-modal');
  await row.getByLabel('Acciones de').click();
  await row.getByText('ELIMINAR').click();
  await text(modal, 'Eliminar').click();
  await expect(row).toHaveCount(0);
  await expect(text(page, 'Sin guardar')).toBeVisible();

  await text(page, 'Añadir SKU').click();
  await modal.getByLabel('Código de material').fill('70006');
  await expect(modal.getByText('Lumbre barril 50 L')).toBeVisible();
  await modal.getByLabel('Distribuidor').click();
  await page.getByRole('option', { name: 'Bebidas del Sur' }).click();
  await modal.locator('ion-button').click();
  await expect(modal).toHaveCount(0);
  expect(await row.innerText()).toBe(previousText);
  await expect(text(page, 'Sin guardar')).toHaveCount(0);
  await text(page, 'Guardar').click();
  await expect(text(page, 'No hay cambios que guardar.')).toBeVisible();
  expect(await org.records('Lum_obj_politicacomercial__c')).toEqual(previousPolicies);
});

test('Commercial policy: the menu of a row does not cover a part of a figure', async ({ page }) => {
  await signIn(page, ana.username, ana.password);
  await openPolicy(page);
  for (const width of [1280, 1024, 800]) {
    await page.setViewportSize({ width, height: 1000 });
    const row = rowOf(page, 'Hermanos Lozano', 'Korvane Clásica barril 50 L').locator('tr').first();
    await row.getByLabel('Acciones de').click();
    const menuLeft = (await row.getByRole('group').boundingBox())!.x;
    const cells = await row.locator('td.number').evaluateAll((figures) =>
      figures.map((figure) => {
        const { left, right } = figure.getBoundingClientRect();
        return { left, right };
      }),
    );
    const isCut = ({ left, right }: { left: number; right: number }) =>
      left < menuLeft - 1 && right > menuLeft + 1;
    expect(cells.filter(isCut)).toEqual([]);
    // The columns move when the user turns the tablet.
    await page.evaluate(() => dispatchEvent(new Event('orientationchange')));
    await expect(row.getByRole('group')).toHaveCount(0);
  }
});

test('Commercial policy: the dialog shows the whole field in which the user types, even after the on-screen keyboard has opened', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await openPolicy(page);
  await editLine(page, 'Bebidas del Sur', 'Korvane Clásica barril 50 L');
  const modal = page.locator('ion-modal');
  await modal.getByLabel('RAPPEL', { exact: true }).click();
  // The keyboard takes about half of the screen.
  await page.setViewportSize({ width: 1280, height: 420 });
  await expect(modal.getByLabel('RAPPEL', { exact: true })).toBeInViewport({ ratio: 1 });
  await modal.getByLabel('VOLUMEN ESTIMADO (L)').focus();
  await expect(modal.getByLabel('VOLUMEN ESTIMADO (L)')).toBeInViewport({ ratio: 1 });
});
