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
  // Together, the two files have the maximum size.
  const invoice = Buffer.alloc(4.5e6 - 3, 'factura');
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

test('Support request: photos that are too large for the org are made smaller', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupportForm(page, '2');
  await choose(page, 'Sub-Grupo 1', 'Sin conexión');
  await page.getByLabel('ASUNTO').fill('Cable roto');
  await page.getByLabel('Descripción').fill('Ver fotos');
  const photos = [
    { name: 'cable.jpg', mimeType: 'image/jpeg', width: 4000, height: 3000 },
    { name: 'chat.jpg', mimeType: 'image/jpeg', width: 1080, height: 8000 },
    // A screenshot that shows a photo is a large file, although it has fewer pixels.
    { name: 'foto.png', mimeType: 'image/png', width: 1080, height: 2400 },
  ];
  const files = photos.map(async (photo) => {
    const buffer = Buffer.from(await page.evaluate(takePhoto, photo), 'base64');
    expect(buffer.length).toBeGreaterThan(4.5e6);
    return { ...photo, buffer };
  });
  await page.locator('[type=file]').setInputFiles(await Promise.all(files));
  await expect(page.getByRole('listitem')).toHaveText(photos.map(({ name }) => name));
  await page.locator('ion-button').filter({ hasText: 'Enviar' }).click();
  await expect(page).toHaveURL('/sos', { timeout: 60_000 });

  const attachments = await org.records('Attachment');
  const sizes = attachments.map(({ Body }) => page.evaluate(sizeOf, String(Body)));
  // The long screenshot stays wide enough to be read.
  expect(await Promise.all(sizes)).toEqual([
    [2000, 1500],
    [636, 4714],
    [1080, 2400],
  ]);
});

interface Photo {
  mimeType: string;
  width: number;
  height: number;
}

/** Creates a photo, and returns it as Base64 text. Runs in the browser. */
function takePhoto({ mimeType, width, height }: Photo): string {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d')!;
  const pixels = context.createImageData(canvas.width, canvas.height);
  // Photos have much detail. A picture with areas of one colour would be too small for this test.
  for (let index = 0; index < pixels.data.length; index++)
    pixels.data[index] = index % 4 === 3 ? 255 : Math.random() * 100;
  context.putImageData(pixels, 0, 0);
  return canvas.toDataURL(mimeType).split(',')[1];
}

/** Returns width and height of a picture. Runs in the browser. */
async function sizeOf(content: string): Promise<number[]> {
  const picture = new Image();
  picture.src = `data:image/jpeg;base64,${content}`;
  await picture.decode();
  return [picture.naturalWidth, picture.naturalHeight];
}
