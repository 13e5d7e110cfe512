import type { Locator } from '@playwright/test';
import { expect, signIn, test } from './fixtures';
import { ana, openOutlet, text } from './saves/save';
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

/**
 * Measures the figures in some cells. Returns, rounded to pixels, where the whole part of each figure ends,
 * the distance between the figure and its unit, and the distances between the text and the edges of the cell.
 */
const measureFigures = (cells: Locator) =>
  cells.evaluateAll((all) =>
    all.map((cell) => {
      const areaOf = (node: Node, end?: number) => {
        const range = document.createRange();
        range.selectNodeContents(node);
        if (end !== undefined) range.setEnd(node, end);
        return range.getBoundingClientRect();
      };
      const figure = [...cell.childNodes].find(
        (node): node is Text => node instanceof Text && !!node.data.trim(),
      )!;
      const unit = areaOf(cell.querySelector('small')!);
      const edges = cell.getBoundingClientRect();
      return {
        wholeEnd: Math.round(areaOf(figure, /,|$/.exec(figure.data)!.index).right),
        unitDistance: Math.round(unit.left - areaOf(figure).right),
        margins: [areaOf(figure).left - edges.left, edges.right - unit.right].map(Math.round),
      };
    }),
  );

test('Volumes and P&L: figures are aligned by their comma, have their unit next to them, and do not touch the edges of their cells', async ({
  page,
}) => {
  await page.setViewportSize({ width: 800, height: 1280 });
  await signIn(page, ana.username, ana.password);
  await openOutlet(page);
  await page.getByRole('tab', { name: 'Volumen y condiciones' }).click();
  const changes = page.locator('page-account-volumes-general tbody tr:not(.total) td:nth-child(8)');
  await expect(changes.filter({ hasText: /^\d+\s%$/ })).not.toHaveCount(0);
  await expect(changes.filter({ hasText: ',' })).not.toHaveCount(0);
  const figures = await measureFigures(changes);
  expect(new Set(figures.map(({ wholeEnd }) => wholeEnd)).size).toBe(1);
  expect(new Set(figures.map(({ unitDistance }) => unitDistance))).toEqual(new Set([0]));

  await page.getByRole('tab', { name: 'P&L' }).click();
  const sales = page
    .locator('page-account-pyl tr')
    .filter({ hasText: 'Venta Bruta' })
    .locator('td');
  await expect(sales).toHaveCount(8);
  const margins = (await measureFigures(sales)).map(({ margins: [left, right] }, index) =>
    index % 2 ? right : left,
  );
  expect(Math.min(...margins)).toBeGreaterThan(5);
});
