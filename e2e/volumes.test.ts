import { expect, signIn, test } from './fixtures';
import { ana, text } from './saves/save';
import { openPotentials } from './saves/volumes';

test('a sales report that is imported twice gives the potential volumes once', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openPotentials(page);

  /** The litres of the kegs of one brand, which are one format whatever their size. */
  const litres = async (table: string) => {
    const row = page.getByRole('table', { name: table }).getByRole('row');
    const kegs = row.filter({ hasText: /Barril.*Vedra Sin/ }).locator('.number');
    await expect(kegs).not.toHaveCount(0);
    return (await kegs.allTextContents()).map((text) =>
      Number(text.replace(/\s/g, '').replace(',', '.')),
    );
  };
  const held = async () => (await org.records('KX_obj_volPotencial__c')).length;
  const before = await held();
  const afterwards: number[] = [];
  for (let time = 0; time < 2; time++) {
    await text(page, 'Informe ventas').click();
    const [first, second] = await litres('Informe de Ventas');
    await text(page, 'Volcado datos').click();
    await page.locator('ion-alert').getByText('Aceptar').click();
    expect(await litres('Volumen potencial')).toEqual([expect.closeTo(first + second, 2)]);
    afterwards.push(await held());
  }
  expect(afterwards[0]).toBeGreaterThan(before);
  expect(afterwards[1]).toBe(afterwards[0]);
});
