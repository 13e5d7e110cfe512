import { expect, signIn, test } from './fixtures';
import { freeUnits, openFreeUnits } from './saves/free-units';
import { ana, text } from './saves/save';

test('Free products: drop-down lists fit on the screen of a tablet that is held upright', async ({
  page,
}) => {
  await page.setViewportSize({ width: 800, height: 1280 });
  await signIn(page, ana.username, ana.password);
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await openFreeUnits(page);
  await page.getByLabel('Concepto').first().click();
  await expect(page.getByRole('option').first()).toBeInViewport({ ratio: 1 });
});

test('Free products: the sign-out waits for a save that has not sent its data to the org yet', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await openFreeUnits(page);
  await org.steer({ answers: [{ match: 'getUnidades', hold: true }] });
  await text(page.locator('app-unidades-regaladas'), 'Guardar').click();
  await expect(page.getByText('Guardando unidades regaladas...')).toBeVisible();
  await page.goBack();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('Guardando cambios…')).toBeVisible();
  await org.release();
  // Everything was saved, so the question before the sign-out doesn't warn of unsaved changes.
  await expect(page.getByText('¿Estás seguro que deseas volver al login?')).toBeVisible();
  expect(await freeUnits[0].countRecords(org)).toBe(1);
});
