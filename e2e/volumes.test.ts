import { expect, signIn, test } from './fixtures';
import { ana, text } from './saves/save';
import { openPotentials } from './saves/volumes';

test('Potential volumes: the user can import them from the sales report, and a second import creates no duplicates', async ({
  page,
  org,
}) => {
  // Give all products the same pack format, so that several rows of the sales report belong to one potential
  // volume.
  const nodes = await org.records('KX_obj_jerarquiaMateriales__c');
  const keg = nodes.find(({ Name }) => Name === 'Vedra Sin barril 30 L')!;
  await org.steer({ changes: { Product2: { KX_fld_jmDescripcionMarca__c: keg['Id'] } } });
  await signIn(page, ana.username, ana.password);
  await openPotentials(page);

  /**
   * Returns the litres of the "Vedra Sin" kegs in a table. Kegs of all sizes belong to the same pack format.
   */
  const readLitres = async (table: string) => {
    const row = page.getByRole('table', { name: table }).getByRole('row');
    const kegs = row.filter({ hasText: /Barril.*Vedra Sin/ }).locator('.number');
    await expect(kegs).not.toHaveCount(0);
    return (await kegs.allTextContents()).map((text) =>
      Number(text.replace(/\s/g, '').replace(',', '.')),
    );
  };
  const countPotentials = async () => (await org.records('KX_obj_volPotencial__c')).length;
  const previousCount = await countPotentials();
  const countsAfterImport: number[] = [];
  for (let attempt = 0; attempt < 2; attempt++) {
    await text(page, 'Informe ventas').click();
    const soldLitres = await readLitres('Informe de Ventas');
    expect(soldLitres.length).toBeGreaterThan(1);
    const sum = soldLitres.reduce((total, litres) => total + litres);
    await text(page, 'Volcado datos').click();
    await page.locator('ion-alert').getByText('Aceptar').click();
    expect(await readLitres('Volumen potencial')).toEqual([expect.closeTo(sum, 1)]);
    countsAfterImport.push(await countPotentials());
  }
  expect(countsAfterImport[0]).toBeGreaterThan(previousCount);
  expect(countsAfterImport[1]).toBe(countsAfterImport[0]);
});
