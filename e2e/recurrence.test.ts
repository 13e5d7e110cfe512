import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { waitForRedraw, expect, signIn, test } from './fixtures';

const [ana, luis, marta] = demoUsers;
const carousel = (page: Page) => page.locator('app-recurrence-carousel');
const cards = (page: Page) => carousel(page).locator('.card-to-drag');
const total = (page: Page) => carousel(page).locator('.total b');
const deleteButtons = (page: Page) => carousel(page).getByRole('button', { name: 'Eliminar' });
const option = (page: Page, name: string) => page.getByRole('option', { name });

async function openAgenda(page: Page, { username, password }: (typeof demoUsers)[number]) {
  await signIn(page, username, password);
  await page.getByRole('button', { name: 'Agenda' }).click();
  await expect(cards(page)).toHaveCount(3);
}

test('Recurring visits: the agenda lists reminders of them, and the user can write a comment when deleting a reminder', async ({
  page,
  org,
}) => {
  const alerts = async () =>
    (await org.records('Velmo_obj_alertas__c')).filter(
      (alert) => alert['Velmo_fld_alertaActiva__c'],
    );
  const reminders = (await alerts()).filter((alert) =>
    String(alert['Velmo_fld_notificacion__c']).startsWith('Agenda'),
  );
  await openAgenda(page, ana);
  await expect(total(page)).toHaveText(`${reminders.length}`);
  const [first] = reminders;
  await expect(cards(page).first()).toContainText(String(first['Velmo_fld_nombrePdv__c']));
  await carousel(page).getByRole('button', { name: 'Información' }).first().tap();
  await expect(page.locator('custom-popover')).toContainText(
    String(first['Velmo_fld_descripcionAlerta__c']),
  );
  await expect(async () => {
    await page.mouse.click(500, 30);
    await expect(page.locator('ion-popover')).toHaveCount(0, { timeout: 1000 });
  }).toPass();

  await org.steer({ answers: [{ match: 'PATCH', status: 400, times: 1 }] });
  await deleteButtons(page).first().tap();
  const comment = page.getByPlaceholder('Introduce aqui tu comentario');
  // The more prominent button is the one that keeps the alert.
  const filled = 'rgb(2, 79, 23)';
  const cancelButton = page.locator('ion-alert').getByRole('button', { name: 'Cancelar' });
  await expect(cancelButton).toHaveCSS('background-color', filled);
  await comment.fill('Cerrado por obras');
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(page.getByText('Error en la peticion para eliminar la alerta')).toBeVisible();
  await expect(comment).toHaveValue('Cerrado por obras');
  await expect(total(page)).toHaveText(`${reminders.length}`);
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(total(page)).toHaveText(`${reminders.length - 1}`);
  expect(
    (await org.records('Velmo_obj_alertas__c')).find(({ Id }) => Id === first['Id']),
  ).toMatchObject({
    Velmo_fld_comentarioAlerta__c: 'Cerrado por obras',
    Velmo_fld_alertaActiva__c: false,
  });
});

test('Recurring visits: cancelling the recurring visits to an account sends only the changed fields', async ({
  page,
  org,
}) => {
  await openAgenda(page, luis);
  const reminderCount = await total(page).innerText();
  await carousel(page).getByText('Ver Recurrencia').click();
  await expect(total(page)).not.toHaveText(reminderCount);
  const previousCount = Number(await total(page).innerText());
  const name = await cards(page).first().locator('h3').innerText();
  await deleteButtons(page).first().click();
  await page.getByLabel('Seleccionar justificación').click();
  await option(page, 'Cierre definitivo').click();
  await org.clearRequests();
  await page.locator('eliminar-recurrencia-modal').getByText('Eliminar', { exact: true }).click();
  await expect(page.getByText('La visita se ha eliminado correctamente')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(total(page)).toHaveText(`${previousCount - 1}`);
  await expect(cards(page).first()).not.toContainText(name);
  const patchRequests = (await org.requests()).filter(({ method }) => method === 'PATCH');
  expect(patchRequests.map(({ body }) => body)).toEqual([
    { Velmo_fld_motivoCierreVisitaRec__c: 'Cierre definitivo', KX_fld_bloqueado__c: true },
  ]);

  await carousel(page).getByText('Ver Distribuidor').click();
  await expect(total(page)).toHaveText('4');
  await deleteButtons(page).first().click();
  await page.getByLabel('Seleccionar justificación').click();
  await option(page, 'Otros').click();
  await page.getByPlaceholder('Por favor, escribe aqui el motivo').fill('Lo lleva Irene');
  await page.getByText('Eliminar', { exact: true }).last().click();
  await expect(total(page)).toHaveText('3');
  expect((await org.requests()).at(-1)!.body).toEqual({
    Velmo_fld_recurrencia__c: false,
    Velmo_fld_comentarioAnulacion__c: 'Lo lleva Irene',
  });
});

test('Recurring visits: promoters can page through the points of sale that they have not visited yet', async ({
  page,
}) => {
  await openAgenda(page, marta);
  await expect(deleteButtons(page)).toHaveCount(0);
  await expect(cards(page).first()).toContainText(/\d{5}\s+Ej. (Compartida|Directa) /);
  const clientCount = await total(page).innerText();
  const names = () => cards(page).locator('h3').allInnerTexts();
  const firstPageNames = await names();
  await carousel(page).getByRole('button', { name: 'Siguiente' }).click();
  await expect.poll(names).not.toEqual(firstPageNames);

  const filter = async (town: string) => {
    await carousel(page).getByRole('button', { name: 'Filtrar' }).click();
    const form = page.locator('app-recurrence-search-modal');
    await form.getByText('Limpiar Filtro').click();
    await waitForRedraw(page);
    await form.getByLabel('Localidad').fill(town);
    await form.getByText('Filtrar', { exact: true }).click();
    await expect(form).toHaveCount(0);
  };
  await filter('alcala');
  await expect(cards(page).filter({ hasText: 'Alcalá de Henares' })).toHaveCount(3);
  await filter('Reus');
  await expect(carousel(page)).toContainText('No hay resultados. Cambie los filtros.');
  await expect(total(page)).toHaveText(clientCount);
  await carousel(page).getByText('Clientes no visitados').click();
  await expect.poll(names).toEqual(firstPageNames);
});
