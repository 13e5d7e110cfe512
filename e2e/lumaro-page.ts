import { expect, type Page } from '@playwright/test';

/** Opens a tab of the Lumaro programme for "Bar La Cuesta", which has two distributors. */
export async function openLumaro(page: Page, name: string): Promise<void> {
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await page.getByRole('searchbox').fill('500017');
  await page.getByRole('button', { name: 'Bar La Cuesta', exact: true }).first().click();
  for (const tab of ['Lumaro', name])
    await page.getByRole('tab', { name: tab, exact: true }).click();
}

export const openPolicy = (page: Page) => openLumaro(page, 'Política Comercial');

export const rowOf = (page: Page, distributor: string, product: string) =>
  page.locator('tbody').filter({ hasText: distributor }).filter({ hasText: product });

export async function editLine(page: Page, distributor: string, product: string): Promise<void> {
  const row = rowOf(page, distributor, product);
  await row.getByLabel('Acciones de').click();
  await row.getByText('EDITAR').click();
}
