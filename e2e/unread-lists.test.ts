import { expect, signIn, test } from './fixtures';
import { ana, marta } from './saves/save';

/** By its button: what the screen says without its download, and one thing that is there with it. */
const screens = {
  Mensajes: ['Muro__c', 'los mensajes', 'Nueva carta de verano'],
  Links: ['Enlaces__c', 'los enlaces', 'TAP FORGE'],
  SOS: ['from Case', 'las peticiones de soporte', 'Ver detalle'],
  Alertas: ['FROM Velmo_obj_alertas__c', 'las alertas', 'Total:'],
  'Dodad Adezev': ['getImagenesAppTessaro', 'todos los documentos', 'Cartas por zona'],
} as const;

test('no list that could not be downloaded looks empty, and each can be read again', async ({
  page,
  org,
}) => {
  const failing = Object.values(screens).map(([match]) => ({ match, status: 500 }));
  await org.steer({ answers: failing });
  await signIn(page, ana.username, ana.password);
  for (const [name, [match, missing, present]] of Object.entries(screens)) {
    await page.getByRole('button', { name: 'Mis cuentas', exact: true }).click();
    await page.getByRole('button', { name, exact: true }).click();
    const screen = page.locator('ion-router-outlet > .ion-page').last();
    await expect(screen).toContainText(`No se han podido descargar ${missing}.`);
    await expect(screen).not.toContainText(/No tiene|No hay|Total:/);
    // The catalogue is read when it is opened, and tells of it at once.
    const alert = page.locator('ion-alert').getByText('Aceptar');
    if (name === 'Dodad Adezev') await alert.click();

    await org.steer({ answers: failing.filter((rule) => rule.match !== match) });
    await screen.getByText('Volver a intentarlo').click();
    await expect(screen).toContainText(present);
    await org.steer({ answers: failing });
  }
});

test('nobody is told that there are no accounts outside his perimeter when they could not be read', async ({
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
