import type { Page } from '@playwright/test';
import { choose, go } from '../fixtures';
import { ana, count, text, type Save } from './save';

/** Opens the form of a group over the list of requests. */
export async function openSupportForm(page: Page, group: string): Promise<void> {
  await page.getByRole('button', { name: 'SOS' }).click();
  await page.waitForURL('**/sos');
  await go(page, `/peticion-soporte;group=${group}`);
}

export const supportCases: Save[] = [
  {
    what: 'a request to the service desk',
    user: ana,
    open: async (page) => {
      await openSupportForm(page, '2');
      await choose(page, 'Sub-Grupo 1', 'Sin conexión');
      await page.getByLabel('ASUNTO').fill('Sin red');
      await page.getByLabel('Descripción').fill('Desde ayer');
    },
    save: (page) => text(page, 'Enviar').click(),
    request: 'FileToCase',
    failed: 'Error en la llamada al servicio',
    held: count('Case'),
    difference: 1,
  },
];
