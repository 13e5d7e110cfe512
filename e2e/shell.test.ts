import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { dragByMouse, openNextWeek, openVisit, top } from './calendar';
import { accept, expect, go, signIn, test } from './fixtures';

// Some of these tests tap while a page comes or goes.
test.use({ animated: true });

const [ana, luis] = demoUsers;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const marked = (page: Page) => page.locator('.rail [aria-current]');
const entries = (page: Page) => page.locator('ion-menu nav button').allInnerTexts();

const refusal = { status: 400, body: [{ message: 'No' }] };

const enter = async (page: Page, { username, password }: (typeof demoUsers)[number] = ana) => {
  await signIn(page, username, password);
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(button(page, 'Menú')).toBeVisible();
};

/** Drags a visit to another hour: it is sent without an indicator. */
const moveVisit = async (page: Page) => {
  await openNextWeek(page);
  const visit = page.locator('.agenda-item').first();
  await visit.scrollIntoViewIfNeeded();
  const start = await top(visit);
  await dragByMouse(page, start, { x: start.x, y: start.y + 56 });
};

/** Checks at once, without waiting for a message to close by itself. */
const expectNoMessage = async (page: Page) => {
  await page.waitForTimeout(500);
  expect(await page.locator('ion-alert, ion-toast').count()).toBe(0);
};

const signOut = async (page: Page) => {
  await button(page, 'Cerrar sesión').click();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
};

test('leads from the rail and the side menu to the screens, and keeps the home as it was left', async ({
  page,
}) => {
  await enter(page);
  // The sign-in page lies behind the home, but a signed-in user does not get back to it.
  await page.goBack();
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(page.getByRole('main')).toHaveCount(1);

  const list = page.locator('page-new-home .list');
  await expect(page.locator('app-account-card')).toHaveCount(10);
  await list.evaluate((element) => element.scrollTo(0, 300));

  await button(page, 'Menú').click();
  await expect(page.getByText('Ana Ruiz')).toBeVisible();
  await page.getByRole('button', { name: 'Sincronizar' }).click();
  await expect(page.getByText('Centro de Sincronización')).toBeVisible();
  await expect(page.getByText('Ana Ruiz')).toBeHidden();
  await expect(marked(page)).toHaveAccessibleName('Sincronizar');

  await button(page, 'Mis cuentas').click();
  await expect(page.getByText('Centro de Sincronización')).toHaveCount(0);
  expect(await list.evaluate((element) => element.scrollTop)).toBe(300);

  // A location without a page of its own.
  await go(page, '/puntos-diaReuEquipo');
  await expect(page.getByText('Total:')).toBeVisible();
  await button(page, 'Mis cuentas').click();
  await expect(page).toHaveURL('/mis-cuentas');
  expect(await list.evaluate((element) => element.scrollTop)).toBe(300);

  await go(page, '/activity-rutas');
  await expect(marked(page)).toHaveAccessibleName('Agenda');
  await page.goBack();
  await expect(marked(page)).toHaveAccessibleName('Mis cuentas');

  await page.locator('app-account-card').first().click();
  await button(page, 'Sincronizar').first().click();
  await expect(marked(page)).toHaveAccessibleName('Sincronizar');
  await page.goBack();
  await expect(marked(page)).toHaveAccessibleName('Mis cuentas');
});

test('leads one page back, however quickly the user taps the arrow', async ({ page, org }) => {
  await enter(page);
  const [account] = await org.records('Account');
  const [visit] = await org.records('Event');
  const arrow = page.getByRole('button', { name: 'Volver', exact: true });
  for (const location of [
    `/account-detail/${account['Id']}`,
    `/account-historico-detalle;id=${visit['Id']}`,
    '/lumaro-sim',
    '/notifications',
    '/peticion-soporte;group=5',
  ]) {
    for (const path of ['/links-externos', '/sos', location]) {
      await go(page, path);
      await expect(page).toHaveURL(path);
    }
    await arrow.dblclick();
    await expect(arrow).toHaveCount(0);
    await expect(page).toHaveURL('/sos');
  }
});

test('signs out after a question, and leaves nothing of the user behind', async ({ page, org }) => {
  await enter(page, luis);
  expect(await entries(page)).toHaveLength(8);
  await button(page, 'Agenda').click();
  await button(page, 'Cerrar sesión').dblclick();
  await expect(page.getByText('¿Estás seguro que deseas volver al login?')).toBeVisible();
  await button(page, 'Cancelar').click();
  await expect(page).toHaveURL('/agenda');

  await button(page, 'Menú').click();
  await page.getByText('Luis').click();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
  await expect(page.getByLabel('Contraseña')).toHaveValue('');
  await expect(button(page, 'Menú')).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL('/login');

  // Nor does the way back lead in while the next user is signing in.
  await org.steer({ answers: [{ match: 'FROM Account', delay: 1000 }] });
  await signIn(page, ana.username, ana.password);
  await expect(page.getByText('Downloading data...')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Total:')).toBeVisible();
  await expect(marked(page)).toHaveAccessibleName('Mis cuentas');
  expect((await entries(page)).at(-1)?.trim()).toBe('Resumen Gastos Excepcionales');
});

test('discards refused texts at the sign-out, and sends and shows nothing of them afterwards', async ({
  page,
  org,
}) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const field = page.getByLabel('Conclusiones Mercado');
  const saves = async () => (await org.requests()).filter(({ method }) => method === 'PATCH');
  await enter(page, luis);
  await openVisit(page, outing);
  const before = await field.inputValue();
  await org.steer({ answers: [{ match: 'sobjects/Event', ...refusal }] });
  await field.fill('Crece');
  await field.blur();
  await expect(page.locator('ion-toast')).toBeVisible();

  await button(page, 'Cerrar sesión').click();
  await expect(page.getByText('Tienes registros pendientes de sincronizar')).toBeVisible();
  await org.steer({ answers: [] });
  await org.forgetRequests();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('page-activity-details')).toHaveCount(0);
  await expectNoMessage(page);

  await enter(page, luis);
  await button(page, 'Sincronizar').first().click();
  await expect(page.getByText('Pendiente de sincronizar')).toHaveCount(0);
  await page.goBack();
  await openVisit(page, outing);
  await expect(field).toHaveValue(before);
  await page.goBack();
  await expect(page).toHaveURL('/agenda');
  expect(await saves()).toEqual([]);
});

test('leads whoever goes back past his own sign-in to the home page', async ({ page }) => {
  await enter(page);
  await go(page, '/activity-rutas');
  await page.getByLabel('Editar').first().click();
  await expect(page).toHaveURL(/add-ruta;id=/);
  await signOut(page);
  await enter(page, luis);
  for (let entries = 4; entries > 0; entries--) {
    await page.goBack();
    await expect(page).toHaveURL('/mis-cuentas');
    await expect(page.getByText('Total:')).toBeVisible();
  }
});

test('waits at the sign-out for what is being saved, and names what was refused', async ({
  page,
  org,
}) => {
  await enter(page);
  await org.steer({ answers: [{ match: 'sobjects/Event', delay: 3000, ...refusal }] });
  await moveVisit(page);

  await button(page, 'Cerrar sesión').click();
  await expect(page.getByText('Guardando cambios…')).toBeVisible();
  await expect(page.getByText('Tienes registros pendientes de sincronizar')).toBeVisible();
  await button(page, 'Cancelar').click();
  await button(page, 'Sincronizar').first().click();
  const rows = page.getByRole('row', { name: 'Pendiente de sincronizar' });
  await expect(rows).toHaveCount(1);
  await expect(rows).toHaveText(/Actividad.+Modificar.*\d\d:\d\d \d\d\/\d\d\/\d{4}/);

  // The page is kept: what was begun meanwhile stands there as well when the user comes back.
  const [{ Velmo_fld_distribuidor__c: id }] = await org.records('Velmo_obj_planDeAccion__c');
  await go(page, `/account-action-plans-details;distribuidorId=${id}`);
  await page.getByLabel('Descripción').fill('Terraza nueva');
  await page.goBack();
  await expect(rows).toHaveCount(2);
  await expect(rows.last()).toHaveText(/Plan de acción.*Terraza nueva.*Crear/);
});

test('leaves the page alone to which the user goes while something is saved', async ({
  page,
  org,
}) => {
  await enter(page);
  await openVisit(page);
  // The panel is still coming in.
  await page.getByText('VER DETALLE').first().click();
  await page.goBack();
  await expect(page).toHaveURL('/agenda');
  await expect(page.locator('ion-menu.show-menu')).toHaveCount(0);

  await openVisit(page);
  const visit = (await org.records('Event')).find(({ Id }) => page.url().includes(`${Id}`))!;
  const accounts = await org.records('Account');
  const outlet = accounts.find(({ Id }) => Id === visit['Velmo_fld_cuenta__c'])!;
  const name = outlet['Name'] as string;
  await page.getByText('Notas de la visita', { exact: true }).click();
  await button(page, 'Añadir Nota').click();
  await page.getByLabel('Descripción').fill('Llamar antes');
  const saving = page.getByText('Creando nota...');
  const note = page.locator('add-notas-modal');
  await org.steer({ answers: [{ match: 'crearNoteVisit', delay: 2000, ...refusal }] });
  await note.getByText('Añadir Nota').last().click();
  await expect(saving).toBeVisible();
  await page.goBack();
  await expect(saving).toHaveCount(0);
  await expect(page).toHaveURL('/agenda');

  // What comes of it names the visit.
  await expect(page.locator('ion-alert')).toContainText(name);
  await accept(page, 'Algo ha fallado en el servicio para añadir nota');
  await expect(note).toContainText(name);
  await expect(note.getByLabel('Descripción')).toHaveValue('Llamar antes');
});

test('names what was refused to whoever has gone elsewhere', async ({ page, org }) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const toast = page.locator('ion-toast');
  await enter(page, luis);
  await openVisit(page, outing);
  await page.getByLabel('Conclusiones Mercado').fill('Crece');
  await org.steer({ answers: [{ match: 'sobjects/Event', delay: 1500, ...refusal }] });
  await page.goBack();
  await expect(toast.getByText(outing)).toBeVisible();
  await expect(toast).toHaveCount(0);

  await moveVisit(page);
  // The agenda ignores a tap within 100 ms of a drag.
  await page.waitForTimeout(150);
  await page.locator('.agenda-item').last().click();
  await expect(toast.getByText('Error al modificar la visita')).toBeVisible();
  await expect(toast.getByText('Agenda')).toBeVisible();
});

test('names the visit of a text that goes out once more as its page goes', async ({
  page,
  org,
}) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const toast = page.locator('ion-toast');
  await enter(page, luis);
  await openVisit(page, outing);
  await org.steer({ answers: [{ match: 'sobjects/Event', ...refusal }] });
  await page.getByLabel('Conclusiones Mercado').fill('Crece');
  await page.getByLabel('Conclusiones Mercado').blur();
  await expect(toast).toBeVisible();
  await expect(toast).toHaveCount(0);
  await page.goBack();
  await expect(toast.getByText(outing)).toBeVisible();
});

test('shows a short reason in a toast that a tap closes, and a long one in an alert', async ({
  page,
  org,
}) => {
  const field = page.getByLabel('Conclusiones Mercado');
  const write = async (text: string, message: string) => {
    await org.steer({
      answers: [{ match: 'sobjects/Event', status: 400, body: [{ message }] }],
    });
    await field.fill(text);
    await field.blur();
  };
  await enter(page, luis);
  await openVisit(page, 'Salida de Acompañamiento Distribuidor');
  await write('Crece', 'El mes está cerrado');
  await page.locator('ion-toast').getByText('El mes está cerrado').click();
  await expect(page.locator('ion-toast')).toHaveCount(0, { timeout: 1500 });

  const exception = Array.from({ length: 22 }, (_, at) => `Trigger.Event: line ${at}, column 1`);
  await write('Crece mucho', exception.join('\n'));
  await expect(page.locator('ion-alert')).toContainText('line 21');
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await accept(page, 'line 21');
});

test('brings a form back that was refused after its page had been left', async ({ page, org }) => {
  await enter(page);
  const card = page.locator('app-account-card').first();
  const name = await card.locator('.name').innerText();
  const contact = page.locator('crear-contacto-modal');
  const save = contact.getByText('Guardar', { exact: true });
  await card.click();
  await page.getByRole('tab', { name: 'Datos' }).first().click();
  await page.getByRole('tab', { name: 'Contactos' }).click();
  await page.getByText('Añadir contacto').click();
  for (const [field, text] of [
    ['Nombre (*)', 'Rosa'],
    ['Apellidos (*)', 'Gil'],
    ['Email (*)', 'rosa@bar.example'],
  ])
    await contact.getByLabel(field).fill(text);
  const held = (await org.records('Contact')).length;
  await org.steer({ answers: [{ match: 'sobjects/Contact', delay: 2000, ...refusal }] });
  await save.click();
  await expect(page.getByText('Guardando…')).toBeVisible();
  await page.goBack();
  await expect(contact).toBeHidden();
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(contact).toContainText(name.split('\n')[0]);
  await expect(contact.getByLabel('Nombre (*)')).toHaveValue('Rosa');

  await org.steer({ answers: [] });
  await save.click();
  await expect(contact).toHaveCount(0);
  expect(await org.records('Contact')).toHaveLength(held + 1);
});

test('keeps a form in which the user was writing when he goes back', async ({ page }) => {
  await enter(page);
  const card = page.locator('app-account-card').first();
  const name = await card.locator('.name').innerText();
  const contact = page.locator('crear-contacto-modal');
  await card.click();
  await page.getByRole('tab', { name: 'Datos' }).first().click();
  await page.getByRole('tab', { name: 'Contactos' }).click();
  await page.getByText('Añadir contacto').click();
  await contact.getByLabel('Nombre (*)').fill('Rosa');
  for (const [leave, address] of [
    [() => page.goBack(), /mis-cuentas/],
    [() => page.goForward(), /account-detail/],
  ] as const) {
    await leave();
    await expect(page).toHaveURL(address);
    await expect(contact).toBeVisible();
    await expect(contact).toContainText(name.split('\n')[0]);
    await expect(contact.getByLabel('Nombre (*)')).toHaveValue('Rosa');
  }
});

test('asks to sign in again when the session is over, but not at every request', async ({
  page,
  org,
}) => {
  await page.clock.install();
  await enter(page);
  const question = page.getByText('Su sesión ha caducado');
  const failToRead = async () => {
    await go(page, '/sincro');
    await go(page, '/activity-rutas');
    await page.getByText('Error al obtener el listado de rutas').waitFor();
  };
  // Whichever of the two messages lies above the other.
  const choose = (name: string) => button(page, name).dispatchEvent('click');
  // The home page has asked for all that it shows.
  await expect(page.locator('app-account-card')).toHaveCount(10);
  await org.steer({ revokeTokens: true });
  await failToRead();
  await choose('Quedarse');
  await choose('Aceptar');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await failToRead();
  await choose('Aceptar');
  await expect(question).toHaveCount(0);

  await page.clock.fastForward('01:00');
  await go(page, '/sincro');
  // The page of before may still be on its way out.
  await page.getByRole('button', { name: 'Sincro completa' }).last().click();
  await expect(page.locator('page-loading-modal')).toBeVisible();
  await failToRead();
  await choose('Iniciar sesión');
  await expect(page).toHaveURL('/login');
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
});

test('keeps unsent texts for the same user when the session expires', async ({ page, org }) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const field = page.getByLabel('Conclusiones Mercado');
  await enter(page, luis);
  await openVisit(page, outing);
  await org.steer({ revokeTokens: true });
  await field.fill('Crece');
  await field.blur();
  await expect(page.getByText('Lo que está pendiente de sincronizar se conserva')).toBeVisible();
  await button(page, 'Iniciar sesión').click();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('page-activity-details')).toHaveCount(0);
  await expectNoMessage(page);

  await enter(page, luis);
  await openVisit(page, outing);
  await expect(field).toHaveValue('Crece');
  await page.goBack();
  const texts = async () =>
    (await org.records('Event')).map((visit) => visit['Velmo_fld_conclusionesMercado__c']);
  await expect.poll(texts).toContain('Crece');
});

test('shows nothing of a user who has signed out while the org was answering', async ({
  page,
  org,
}) => {
  await enter(page, luis);
  await org.steer({ answers: [{ match: 'getDistribuidora', delay: 4000, ...refusal }] });
  await openVisit(page, 'Salida de Acompañamiento Distribuidor');
  await signOut(page);
  // Wait until the org has answered.
  await page.waitForTimeout(4000);
  await expectNoMessage(page);
});

test('lets nobody in whom Velmo does not serve', async ({ page }) => {
  page.on('dialog', (dialog) => dialog.accept());
  await signIn(page, 'pablo@korvane.example', 'bar-pablo');
  await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  for (const path of ['/mis-cuentas', '/sincro', '/no-page']) {
    await go(page, path);
    await expect(page).toHaveURL('/login');
  }
});

test('shows whoever asks for a synchronization what is on its way, and leads out of it', async ({
  page,
  context,
  org,
}) => {
  await enter(page);
  await button(page, 'Sincronizar').first().click();
  await expect(page.getByText('No hay registros pendientes de sincronizar')).toBeVisible();
  const complete = page.getByRole('button', { name: 'Sincro completa' });
  await context.setOffline(true);
  await expect(complete).toBeDisabled();
  await context.setOffline(false);
  await complete.dblclick();

  const modal = page.locator('page-loading-modal');
  await expect(modal).toHaveCount(1);
  await expect(modal).toContainText('No se está enviando nada.');
  // Before the modal has come, the tap would open the menu beneath.
  await expect(button(page, 'Cerrar')).toBeVisible();
  await page.mouse.click(20, 20);
  await button(page, 'Cerrar').click();
  // It is gone, and the page is there again for screen readers too.
  await expect(modal).toHaveCount(0);
  await expect(page.getByRole('main')).toHaveCount(1);

  await org.steer({ answers: [{ match: 'sobjects/Event', delay: 4000 }] });
  await moveVisit(page);
  await button(page, 'Sincronizar').first().click();
  await complete.click();
  await expect(modal).toContainText('Sincronizando datos');
  await button(page, 'Cerrar').click();
  await button(page, 'Esperar').click();
  await expect(modal).toBeVisible();
  await expect(modal).toHaveCount(0);

  await moveVisit(page);
  await button(page, 'Sincronizar').first().click();
  await complete.click();
  await button(page, 'Cerrar').click();
  await button(page, 'Re-Login').dblclick();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
  // Nothing is left of the former user's page.
  await enter(page, luis);
  await expect(page.getByRole('tab', { name: 'Ver todo' })).toBeVisible();
});

test('shows its splash picture on the way to the sign-in', async ({ page }) => {
  const splash = page.waitForResponse('**/splash.png');
  await page.goto('/starter');
  await expect(page).toHaveURL('/login');
  expect((await splash).ok()).toBe(true);
});
