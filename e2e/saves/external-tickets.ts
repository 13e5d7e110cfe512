import type { Page } from '@playwright/test';
import { expect } from '../fixtures';
import { ana, count, type Save } from './save';

export async function openSupport(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'SOS', exact: true }).click();
  await expect(page.getByText('Nueva Solicitud de Soporte')).toBeVisible();
}

/** Selects the group of a new support request. Depending on the group, a form or an external system opens. */
export async function startSupportRequest(page: Page, group: string): Promise<void> {
  await page.getByText('Nueva Solicitud de Soporte').click();
  await page.locator('modal-soporte').getByText(group, { exact: true }).click();
}

export const externalTickets: Save[] = [
  {
    title: 'Recording in the org that the user has opened an external ticket system',
    user: ana,
    open: openSupport,
    save: (page) => startSupportRequest(page, 'Portal del empleado'),
    request: 'FileToCase',
    errorMessage: 'Ha habido un error',
    countRecords: count('Case'),
    countChange: 1,
  },
];
