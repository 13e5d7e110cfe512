import type { Page } from '@playwright/test';
import { choose, go } from '../fixtures';
import { ana, count, text, type Save } from './save';

/**
 * Opens the list of support requests, and then the form for a new request. `group` is the code of its group.
 */
export async function openSupportForm(page: Page, group: string): Promise<void> {
  await page.getByRole('button', { name: 'SOS' }).click();
  await page.waitForURL('**/sos');
  await go(page, `/peticion-soporte;group=${group}`);
}

export const supportCases: Save[] = [
  {
    title: 'Sending a support request',
    user: ana,
    open: async (page) => {
      await openSupportForm(page, '2');
      await choose(page, 'Sub-Grupo 1', 'Sin conexión');
      await page.getByLabel('ASUNTO').fill('Sin red');
      await page.getByLabel('Descripción').fill('Desde ayer');
    },
    save: (page) => text(page, 'Enviar').click(),
    request: 'FileToCase',
    errorMessage: 'Error en la llamada al servicio',
    countRecords: count('Case'),
    countChange: 1,
  },
];
