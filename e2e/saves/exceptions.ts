import { expect, type Locator, type Page } from '@playwright/test';
import { accept } from '../fixtures';
import { countPolicies } from './policy';
import { ana, countWhere, text, type Save } from './save';

/** Opens the settlement page, and waits until its distributors are loaded. */
export async function openSettlement(page: Page): Promise<void> {
  await page.getByLabel('Resumen Gastos Excepcionales').click();
  await expect(page.getByText('Cervecería Los Tilos')).toBeVisible();
}

/** Opens a tab of the settlement page, and selects a distributor there. */
export async function openSettlementTab(page: Page, name: string, panel: Locator): Promise<void> {
  const distributor = 'Bebidas Henares';
  await page.getByRole('tab', { name }).click();
  await text(panel.locator('header'), 'Distribuidor').click();
  await page.locator('ion-alert').getByText(distributor).click();
  await accept(page, distributor);
}

/**
 * Selects an exception to the commercial policy: a discount on a product for which the point of sale has no
 * policy line yet.
 */
async function open(page: Page): Promise<void> {
  await openSettlement(page);
  await openSettlementTab(page, 'Excepciones', page.locator('app-excepciones'));
  const row = page.getByRole('row').filter({ hasText: 'Lumbre barril 50 L' });
  await row.getByRole('checkbox').first().click();
}

const exception = {
  user: ana,
  open,
  errorMessage: 'Error en la peticion para grabar las politicas',
  countChange: 1,
} as const;

export const exceptions: Save[] = [
  {
    ...exception,
    title: 'Creating a policy line for an exception to the commercial policy',
    save: (page) => text(page.locator('app-excepciones'), 'Guardar').click(),
    request: 'postPoliticaComercial',
    countRecords: countPolicies,
  },
  {
    ...exception,
    title: 'Recording that an exception to the commercial policy was sent for approval',
    save: (page) => text(page.locator('app-excepciones'), 'Enviar').click(),
    request: 'PATCH /services/data/v53.0/sobjects/Lum_obj_descuento__c',
    countRecords: countWhere('Lum_obj_descuento__c', 'Lum_fld_PoliticaCreada__c', true),
  },
];
