import type { Locator, Page } from '@playwright/test';
import { set, setISODay } from 'date-fns';
import { openVisit } from './calendar';
import { accept, expect, pickTime, signIn, test } from './fixtures';
import { ana, text } from './saves/save';
import { openPotentials } from './saves/volumes';

const refusal = (match: string, ...fields: string[]) => ({
  answers: [{ match, status: 400, body: [{ message: 'No vale', fields }] }],
});
const markedFields = (page: Page | Locator) => page.locator('[data-refusal]');

test('Fields that the org has rejected are marked only in their own form, and only until the form is closed', async ({
  page,
  org,
}) => {
  // Set the clock to a working day, long before midnight, because the new visit starts at the current time.
  await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
  await signIn(page, ana.username, ana.password);
  await openPotentials(page);
  const lines = page.getByRole('button', { name: /^Editar/ });
  await lines.first().click();
  await page.getByLabel('Volumen Litros/Año').fill('77,5');
  await org.steer(refusal('PATCH', 'KX_fld_volumen__c'));
  await page.locator('ion-modal').getByText('Editar', { exact: true }).click();
  await expect(markedFields(page)).toHaveCount(1);
  await page.locator('add-potencial-modal').getByLabel('Cerrar').click();
  await expect(page.locator('add-potencial-modal')).toHaveCount(0);
  await lines.last().click();
  await expect(page.getByLabel('Volumen Litros/Año')).toBeVisible();
  await expect(markedFields(page)).toHaveCount(0);
  await page.locator('add-potencial-modal').getByLabel('Cerrar').click();

  // Repeat the check with the form for the next visit. The page of the current visit is behind this form and
  // has fields with the same names, which must not be marked.
  await openVisit(page, 'Visita al Distribuidor');
  await page.getByRole('button', { name: 'Próxima Visita' }).click();
  const next = page.locator('page-select-data');
  for (const field of ['Fecha', 'Hora inicio']) await pickTime(page, field, 'page-select-data');
  await org.steer(refusal('sobjects/Event', 'StartDateTime', 'EndDateTime'));
  await text(page, 'Crear nueva actividad').click();
  await accept(page, 'No vale');
  await expect(markedFields(next)).toHaveCount(2);
  await next.getByLabel('Cerrar').click();
  await expect(markedFields(page)).toHaveCount(0);
});
