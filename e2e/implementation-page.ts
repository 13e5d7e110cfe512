import { expect, type Page } from '@playwright/test';
import { accept } from './fixtures';

/** Starts a material request on the page of an account, and selects the given promotional sheets for it. */
export async function chooseSheets(page: Page, sheets: string[]): Promise<void> {
  await page.getByRole('tab', { name: 'Planes Trade Mkt' }).click();
  await page.getByRole('tab', { name: 'PLANES NEVERAS Y VISIBILIDAD' }).click();
  const picker = page.locator('page-select-fichas');
  for (const sheet of sheets) {
    await picker.getByText(sheet).click();
    await expect(page.locator('.reading')).toHaveCount(0);
  }
  await picker.getByText('Aceptar Fichas').click();
}

/** Returns the row of a promotional sheet on the page with the material request. */
export const sheetRow = (page: Page, sheet: string) =>
  page.locator('page-multi-fichas-details').getByRole('listitem').filter({ hasText: sheet });

/**
 * Requests the given number of units of a promotional sheet's main material. For each unit, adds one sticker
 * and two bottles or glasses. Also checks the messages about missing stickers, bottles and glasses.
 */
export async function requestMaterial(page: Page, sheet: string, quota: number): Promise<void> {
  const row = sheetRow(page, sheet);
  const complements = page.locator('page-implementacion-details');
  await row.getByLabel('CUPO SOLICITADO').fill(`${quota}`);
  await row.getByText('Ver Complementos').click();
  const stickers = complements.getByLabel('Pegatina Lumbre');
  await stickers.click();
  const position = await stickers.boundingBox();
  await stickers.fill(`${quota}`);
  await expect(complements.getByText(`un total de ${quota} unidades`)).toHaveCount(0);
  expect(await stickers.boundingBox()).toEqual(position);
  await complements.getByRole('button', { name: 'Volver' }).click();
  await accept(page, 'Debes seleccionar la cantidad correcta');
  await complements.getByLabel('Botella Vedra Mayor').fill('1');
  await complements.getByLabel('Copa Korvane').fill(`${2 * quota - 1}`);
  await complements.getByRole('button', { name: 'Volver' }).dblclick();
  await expect(complements).toHaveCount(0);
}
