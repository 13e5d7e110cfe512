import { expect, type Page } from '@playwright/test';
import { choose } from '../fixtures';
import { ana, count, text, type Save } from './save';

/**
 * Opens the trade-marketing plans of a point of sale, and selects its PH1. This is its code in the
 * trade-marketing service. Some points of sale have several.
 */
export async function openPlans(page: Page, outlet: string, ph1: string): Promise<void> {
  await expect(page.locator('app-account-card').first()).toBeVisible();
  const customers = page.getByRole('tab', { name: 'Mis clientes' });
  await customers.click();
  // Wait until the tab "Mis clientes" is open. When it opens, it lists all of its accounts, which would undo
  // an earlier search.
  await expect(customers).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('searchbox').fill(outlet);
  await page.getByRole('button', { name: outlet, exact: true }).first().click();
  await page.getByRole('tab', { name: 'Planes Trade Mkt' }).click();
  await expect(text(page, 'Elija un PH1')).toBeVisible();
  await choose(page, 'PH1', ph1);
  for (const name of ['Visibilidad', 'Lumbre'])
    await page.getByRole('tab', { name, exact: true }).click();
  await expect(text(page, 'Nueva Solicitud Rótulos')).toBeVisible();
}

export const tradePlans: Save[] = [
  {
    title: 'Creating a request in the trade-marketing service',
    user: ana,
    open: (page) => openPlans(page, 'Bar Madroño', 'PH-1000'),
    save: (page) => text(page, 'Nueva Solicitud Rótulos').click(),
    request: 'PeticionSolicitudNueva',
    errorMessage: 'Ha habido un error',
    countRecords: count('Tapforge_solicitud'),
    countChange: 1,
  },
];
