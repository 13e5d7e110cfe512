import type { Page } from '@playwright/test';
import { expect } from '../fixtures';
import { ana, count, type Save } from './save';

export async function openSupport(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'SOS', exact: true }).click();
  await expect(page.getByText('Nueva Solicitud de Soporte')).toBeVisible();
}

/** Starts a support request of this group. */
export async function begin(page: Page, group: string): Promise<void> {
  await page.getByText('Nueva Solicitud de Soporte').click();
  await page.locator('modal-soporte').getByText(group, { exact: true }).click();
}

export const outsideTickets: Save[] = [
  {
    what: 'Recording a ticket in an external system',
    user: ana,
    open: openSupport,
    save: (page) => begin(page, 'Portal del empleado'),
    request: 'FileToCase',
    failed: 'Ha habido un error',
    held: count('Case'),
    difference: 1,
  },
];
