import type { Page } from '@playwright/test';
import { ana, countWhere, type Save } from './save';

/** Opens the first point of sale of the home page, and there the tabs one after the other. */
async function openOutlet(page: Page, ...tabs: string[]): Promise<void> {
  await page.locator('app-account-card').filter({ hasText: 'PDV' }).first().click();
  for (const name of tabs) await page.getByRole('tab', { name, exact: true }).click();
}

export const account: Save[] = [
  {
    what: 'the mark of an account that is to be closed',
    user: ana,
    open: (page) => openOutlet(page, 'Contactos'),
    save: (page) => page.getByRole('switch', { name: 'Marcado para baja' }).click(),
    request: 'PATCH',
    failed: 'Error en la peticion para guardar los datos de la cuenta',
    done: 'Datos guardados correctamente',
    held: countWhere('Account', 'KX_fld_bloqueado__c'),
    difference: 1,
  },
];
