import { expect, signIn, test } from './fixtures';
import { ana, marta } from './saves/save';

/**
 * Screens that show a list from the org, by the name of their menu button. Each has a text that occurs in the
 * request for the list, the name of the list in the error message, and a text that appears after the
 * download.
 */
const screens = {
  Mensajes: ['Muro__c', 'los mensajes', 'Nueva carta de verano'],
  Links: ['Enlaces__c', 'los enlaces', 'TAP FORGE'],
  SOS: ['from Case', 'las peticiones de soporte', 'Ver detalle'],
  Alertas: ['FROM Velmo_obj_alertas__c', 'las alertas', 'Total:'],
  'Dodad Adezev': ['getImagenesAppTessaro', 'todos los documentos', 'Cartas por zona'],
} as const;

test('Lists that could not be downloaded say so instead of looking empty, and offer a retry', async ({
  page,
  org,
}) => {
  const failedDownloads = Object.values(screens).map(([match]) => ({ match, status: 500 }));
  await org.steer({ answers: failedDownloads });
  await signIn(page, ana.username, ana.password);
  for (const [name, [match, missingData, expectedText]] of Object.entries(screens)) {
    await page.getByRole('button', { name: 'Mis cuentas', exact: true }).click();
    await page.getByRole('button', { name, exact: true }).click();
    const screen = page.locator('ion-router-outlet > .ion-page').last();
    await expect(screen).toContainText(`No se han podido descargar ${missingData}.`);
    await expect(screen).not.toContainText(/No tiene|No hay|Total:/);
    // The document catalogue is only downloaded when the user opens it. If that fails, the error message also
    // appears in a dialog.
    const alert = page.locator('ion-alert').getByText('Aceptar');
    if (name === 'Dodad Adezev') await alert.click();

    await org.steer({ answers: failedDownloads.filter((rule) => rule.match !== match) });
    await screen.getByText('Volver a intentarlo').click();
    await expect(screen).toContainText(expectedText);
    await org.steer({ answers: failedDownloads });
  }
});

test('Tab "Ver todo": says that the accounts could not be downloaded, not that there are none', async ({
  page,
  org,
}) => {
  await signIn(page, marta.username, marta.password);
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await org.steer({ answers: [{ match: 'verTodo', status: 500, times: 1 }] });
  await page.getByRole('tab', { name: 'Ver todo' }).click();
  await page.locator('ion-alert').getByText('Aceptar').click();
  const list = page.locator('app-wider-perimeter');
  await expect(list).toContainText('No se han podido descargar las cuentas.');
  await expect(list).toContainText('Total: –');
  await list.getByText('Volver a intentarlo').click();
  await expect(list.locator('app-perimeter-card').first()).toBeVisible();
});
