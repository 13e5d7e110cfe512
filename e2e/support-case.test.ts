import { accept, choose, expect, signIn, test } from './fixtures';
import { ana } from './saves/save';
import { openSupportForm } from './saves/support-case';

test('Support request: the org receives all fields and two attached files', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupportForm(page, '4');
  const sendButton = page.locator('ion-button').filter({ hasText: 'Enviar' });
  await choose(page, 'Sub-Grupo 1', 'Precio erróneo');
  await choose(page, 'Sub-Grupo 2', 'Tarifa de barril');
  await choose(page, 'Sub-Grupo 3', 'Barril de 50 L');
  await page.getByLabel('Importe').fill('12,50');
  await page.getByLabel('PH1').fill('PH-1000');
  await page.getByLabel('ASUNTO').fill('Precio del barril');
  await page.getByLabel('Descripción').fill('La tarifa «nueva»\nno coincide');

  await sendButton.click();
  await accept(page, 'campos obligatorios: Punto de Venta, Factura');
  const markedFields = page.locator('case-create [data-refusal]');
  await expect(markedFields).toHaveCount(2);
  // The list of points of sale opens wherever the user taps on the card, not only at its button.
  await markedFields.filter({ hasText: 'Punto de Venta' }).click();
  await page.locator('ion-modal').getByText('Bar Madroño').first().click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page.locator('case-create')).toContainText('Bar Madroño');
  await expect(markedFields).toHaveText(/Adjuntar/);

  // Tap "Adjuntar" while the description still has the focus. On a tablet, the on-screen keyboard is then
  // still open.
  await page.getByLabel('Descripción').click();
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByText('Adjuntar (*)').click(),
  ]);
  const invoice = Buffer.alloc(20 * 2 ** 20, 'factura');
  await chooser.setFiles([
    { name: 'factura.pdf', mimeType: 'application/pdf', buffer: invoice },
    { name: 'nota.txt', mimeType: 'text/plain', buffer: Buffer.from('ñ') },
  ]);
  await expect(page.getByRole('listitem')).toHaveText(['factura.pdf', 'nota.txt']);
  await sendButton.dblclick();
  await expect(page).toHaveURL('/sos', { timeout: 60_000 });

  const [account] = (await org.records('Account')).filter(({ Name }) => Name === 'Bar Madroño');
  const request = (await org.records('Case')).at(-1)!;
  expect(request).toMatchObject({
    AccountId: account['Id'],
    Subject: 'Precio del barril',
    Description: 'La tarifa «nueva»\nno coincide',
    Velmo_fld_subgrupo_3__c: '4112',
    Velmo_fld_Importe__c: '12,50',
  });
  const files = await org.records('Attachment');
  expect(files.map(({ ParentId, ContentType }) => [ParentId, ContentType])).toEqual([
    [request['Id'], 'application/pdf'],
    [request['Id'], 'text/plain'],
  ]);
  expect(files[0]['Body'] === invoice.toString('base64')).toBe(true);
  expect(files[1]['Body']).toBe(Buffer.from('ñ').toString('base64'));
});
