import { expect, signIn, test } from './fixtures';
import { ana, text } from './saves/save';
import { openConditions, typeCondition } from './saves/trade-conditions';

test('Trade conditions: a new condition is still listed after the next sign-in', async ({
  page,
}) => {
  const condition = page.getByRole('row', { name: 'Latas Vedra Mayor Lata 33 cl 0.55' });
  await signIn(page, ana.username, ana.password);
  await openConditions(page);
  await typeCondition(page);
  await expect(condition).toHaveCount(0);
  await page.getByText('Guardar', { exact: true }).click();
  await expect(condition).toBeVisible();

  await page.goto('/');
  await signIn(page, ana.username, ana.password);
  await openConditions(page);
  await condition.click();
  await expect(page.getByLabel('Descuento total (€/L)')).toHaveValue('0,55');
});

test("Trade conditions: if fields of one trade condition are marked as wrong, they aren't marked in another one", async ({
  page,
  org,
}) => {
  const markedFields = page.locator('[data-refusal]');
  const openCondition = async (index: number) => {
    await page
      .getByLabel(/^Abrir /)
      .nth(index)
      .click();
    await expect(page.getByLabel('Promoción')).toBeVisible();
    await expect(markedFields).toHaveCount(0);
  };
  const refuse = (field: string) =>
    org.steer({
      answers: [{ match: 'PATCH', status: 400, body: [{ message: 'No vale', fields: [field] }] }],
    });
  await signIn(page, ana.username, ana.password);
  await openConditions(page);
  await text(page, 'Añadir condición').first().click();
  await text(page, 'Guardar').click();
  await expect(markedFields).toHaveCount(2);
  await text(page, 'Volver a Condiciones Comerciales').click();
  await openCondition(0);

  await refuse('Promocion__c');
  await page.getByLabel('Promoción').fill('Seis y una');
  await text(page, 'Guardar').click();
  await expect(markedFields).toHaveCount(1);
  await text(page, 'Volver a Condiciones Comerciales').click();
  await openCondition(1);

  await text(page, 'Volver a Condiciones Comerciales').click();
  await text(page, 'Enviar condiciones').click();
  await page.getByRole('checkbox', { name: 'Enviar Barril Korvane' }).click();
  await refuse('Fecha_fin__c');
  await text(page, 'Enviar selección').click();
  await page.getByLabel('Email Distribuidor').fill('pedidos@norte.example');
  await text(page, 'Enviar Email').click();
  await text(page.locator('ion-alert'), 'Cancelar').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await text(page, 'Cancelar').click();
  await openCondition(1);
});
