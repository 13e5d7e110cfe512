import type { Page } from '@playwright/test';
import { expect } from '../fixtures';
import { ana, countWhere, openOutlet, type Save } from './save';

export async function openVisibility(page: Page): Promise<void> {
  await openOutlet(page);
  for (const name of ['PICOS', 'Propuesta de Valor'])
    await page.getByRole('tab', { name, exact: true }).click();
  await expect(page.getByRole('switch', { name: 'Toldo' })).toBeVisible();
}

export const picos: Save[] = [
  {
    title: 'Changing which visibility elements, such as awnings, a point of sale has',
    user: ana,
    open: async (page) => {
      await openVisibility(page);
      await page.getByRole('switch', { name: 'Toldo' }).click();
    },
    save: (page) => page.locator('#grabarVisibilidad').click(),
    request: 'postVisibilidad',
    errorMessage: 'Error en la peticion para grabar la visibilidad',
    successText: 'La visibilidad se ha grabado correctamente',
    countRecords: countWhere('Velmo_obj_visibilidad__c', 'Velmo_fld_activado__c'),
    countChange: 1,
  },
];
