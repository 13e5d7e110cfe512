import type { Locator } from '@playwright/test';
import { choose, expect, signIn, test } from './fixtures';
import { openSettlement, openSettlementTab } from './saves/exceptions';
import { ana, text } from './saves/save';

const rows = (table: Locator) => table.locator('tbody tr');

/** Returns the height of the rows that are hidden behind the column headings or above them. */
const hiddenHeight = (table: Locator) =>
  table.evaluate((element) => {
    const [heading, firstRow] = ['th', 'tbody tr'].map((selector) =>
      element.querySelector(selector)!.getBoundingClientRect(),
    );
    return Math.round(heading.bottom - firstRow.top);
  });

/** Scrolls to the 60th row, which is rendered only after the user has scrolled down. */
async function scrollDown(table: Locator): Promise<void> {
  await rows(table).nth(49).scrollIntoViewIfNeeded();
  await rows(table).nth(59).scrollIntoViewIfNeeded();
  expect(await hiddenHeight(table)).toBeGreaterThan(1000);
}

test('Long lists: the first row appears after the user has filtered or sorted the list, but the list keeps its position after a save', async ({
  page,
  org,
}) => {
  for (const object of ['Velmo_obj_implementacion__c', 'Lum_obj_unidadesRegaladasRappel__c']) {
    const records = (await org.records(object)).map(({ Id, ...record }) => record);
    await org.steer({ records: { [object]: Array.from({ length: 20 }, () => records).flat() } });
  }
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Planes Trade Mkt' }).click();
  const openTab = (name: string) => page.getByRole('tab', { name, exact: true }).click();
  await openTab('SOLICITUDES');
  const installations = page.getByRole('table', { name: 'IMPLEMEN FROSTEL' });
  await scrollDown(installations);
  const position = await hiddenHeight(installations);
  await rows(installations).nth(59).getByRole('button').first().click();
  await page.locator('page-implementacion-info').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('page-implementacion-info')).toHaveCount(0);
  expect(await hiddenHeight(installations)).toBe(position);

  await choose(page, 'Filtrar por', 'Nombre PDV');
  await scrollDown(installations);
  const filter = page.getByRole('textbox', { name: 'Nombre PDV' });
  await filter.fill('a');
  await expect.poll(() => hiddenHeight(installations)).toBe(0);
  await expect(filter).toBeFocused();
  await scrollDown(installations);
  await installations.getByRole('button', { name: 'Código PDV' }).click();
  await expect.poll(() => hiddenHeight(installations)).toBe(0);

  // In the summary, another table is above the installations, and scrolls together with them.
  await openTab('ACTIVACIONES');
  await openTab('RESUMEN PLANES TRADE');
  const summary = page.getByRole('table', { name: 'IMPLEMENTACIONES FROSTEL' });
  await scrollDown(summary);
  await summary.getByRole('button', { name: 'Estado' }).click();
  await expect.poll(() => hiddenHeight(summary)).toBe(0);
  await expect(rows(summary).first()).toBeInViewport({ ratio: 1 });

  await openSettlement(page);
  const panel = page.locator('app-unidades-regaladas');
  await openSettlementTab(page, 'Unidades Regaladas', panel);
  const freeUnits = panel.getByRole('table');
  await scrollDown(freeUnits);
  await rows(freeUnits).nth(59).getByLabel(/^UD/).click();
  await page.locator('ion-modal input').fill('1');
  await page.getByRole('button', { name: 'Cerrar', exact: true }).click();
  const unsavedPosition = await hiddenHeight(freeUnits);
  await text(panel, 'Guardar').click();
  await expect(page.getByText('Se ha guardado correctamente')).toBeVisible();
  expect(await hiddenHeight(freeUnits)).toBe(unsavedPosition);
  await panel.locator('app-filter-button').click();
  await choose(page, 'TIPO DE ENVASE', 'Barril');
  await page.locator('ion-modal ion-button').getByText('Filtrar', { exact: true }).click();
  await expect.poll(() => hiddenHeight(freeUnits)).toBe(0);
});
