import { expect, signIn, test } from './fixtures';
import { openLumaro } from './lumaro-page';
import { typeVolume } from './saves/resegmentation';
import { ana, text } from './saves/save';

test('Resegmentation: an unsaved expected volume is kept while the user looks at other tabs, and saving it also creates a potential volume', async ({
  page,
  org,
}) => {
  const openTabs = async (...tabs: string[]) => {
    for (const name of tabs) await page.getByRole('tab', { name, exact: true }).click();
  };
  await signIn(page, ana.username, ana.password);
  await openLumaro(page, 'Resegmentar');
  await typeVolume(page, '1234.5');
  await openTabs('Volumen y condiciones', 'Lumaro', 'Resegmentar');
  await expect(page.getByLabel('Volumen estimado de').first()).toHaveText('1.234');
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('Tienes registros pendientes de sincronizar')).toBeVisible();
  await text(page.locator('ion-alert'), 'Cancelar').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);

  // Delay the second step of the save, which creates the potential volume. The user opens the list of
  // potential volumes before this step has ended.
  await org.steer({ answers: [{ match: 'FROM Product2', hold: true }] });
  await text(page, 'Guardar').click();
  await text(page, 'Aceptar').click();
  await expect(text(page, 'Sin guardar')).toHaveCount(0);
  await openTabs('Volumen y condiciones', 'Potencial');
  await org.release();
  const potentials = page.getByRole('table', { name: 'Volumen potencial' }).getByRole('row');
  await expect(potentials.filter({ hasText: 'Lumbre' })).toContainText(/1\s234,50/);
});
