import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { dragByMouse, openNextWeek, openVisit, grabPoint } from './calendar';
import { accept, expect, go, signIn, signOut, tapBack, test } from './fixtures';

const [ana, luis] = demoUsers;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const activeMenuEntry = (page: Page) => page.locator('.rail [aria-current]');
const menuEntries = (page: Page) => page.locator('ion-menu nav button').allInnerTexts();

const refusal = { status: 400, body: [{ message: 'No' }] };

const openHome = async (page: Page, { username, password }: (typeof demoUsers)[number] = ana) => {
  await signIn(page, username, password);
  await expect(page).toHaveURL('/mis-cuentas');
  await expect(button(page, 'Menú')).toBeVisible();
};

/**
 * Drags a visit to another hour in the agenda. The agenda saves the new time without a loading indicator, so
 * the user can already open another page.
 */
const moveVisit = async (page: Page) => {
  await openNextWeek(page);
  const visit = page.locator('.agenda-item').first();
  await visit.scrollIntoViewIfNeeded();
  const start = await grabPoint(visit);
  await dragByMouse(page, start, { x: start.x, y: start.y + 56 });
};

/**
 * Checks only once that no message is open. Repeated checks would overlook a message that closes by itself.
 */
const expectNoMessage = async (page: Page) => {
  await page.waitForTimeout(500);
  expect(await page.locator('ion-alert, ion-toast').count()).toBe(0);
};

test('Menus: the bar with icons and the side menu open the screens, and the home page keeps its scroll position', async ({
  page,
}) => {
  await openHome(page);
  // The previous page is the sign-in page, but a signed-in user can't go back to it.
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
  await expect(activeMenuEntry(page)).toHaveAccessibleName('Sincronizar');

  await button(page, 'Mis cuentas').click();
  await expect(page.getByText('Centro de Sincronización')).toHaveCount(0);
  expect(await list.evaluate((element) => element.scrollTop)).toBe(300);

  // Velmo has no page with the following address, so the home page stays open.
  await go(page, '/puntos-diaReuEquipo');
  await expect(page.getByText('Total:')).toBeVisible();
  await button(page, 'Mis cuentas').click();
  await expect(page).toHaveURL('/mis-cuentas');
  expect(await list.evaluate((element) => element.scrollTop)).toBe(300);

  await go(page, '/activity-rutas');
  await expect(activeMenuEntry(page)).toHaveAccessibleName('Agenda');
  await page.goBack();
  await expect(activeMenuEntry(page)).toHaveAccessibleName('Mis cuentas');

  await page.locator('app-account-card').first().click();
  for (const goBack of [() => page.goBack(), () => tapBack(page)]) {
    await button(page, 'Sincronizar').first().click();
    await expect(activeMenuEntry(page)).toHaveAccessibleName('Sincronizar');
    await expect(page).toHaveURL('/sincro');
    await goBack();
    await expect(activeMenuEntry(page)).toHaveAccessibleName('Mis cuentas');
  }
});

test('Browser: a reload asks the user before it discards unsaved work, and asks nothing if everything is saved', async ({
  page,
}) => {
  await openHome(page);
  let questionCount = 0;
  page.on('dialog', (question) => {
    questionCount++;
    void question.dismiss();
  });
  const reload = () => page.evaluate(() => location.reload());
  const reloadAndStay = async () => {
    const previousCount = questionCount;
    await reload();
    await expect.poll(() => questionCount).toBe(previousCount + 1);
  };

  await go(page, '/add-ruta');
  const routeName = page.getByLabel('NOMBRE DE RUTA');
  await routeName.fill('Feria');
  await reloadAndStay();
  await expect(routeName).toHaveValue('Feria');
  await button(page, 'Cancelar').click();

  await button(page, 'Mis cuentas').click();
  await page.locator('app-account-card').first().click();
  await page.getByRole('tab', { name: 'Datos y Segmentación' }).click();
  // This text is only saved when the user leaves its field, for example with a reload.
  await page.getByLabel('Horario').fill('De 9 a 17 h');
  await reloadAndStay();
  await expect(page.getByText('Datos guardados correctamente')).toBeVisible();
  await page.getByRole('tab', { name: 'Contactos' }).click();
  await page.getByRole('button', { name: 'Añadir' }).click();
  const firstName = page.getByLabel('Nombre');
  await firstName.fill('Sol');
  await reloadAndStay();
  await expect(firstName).toHaveValue('Sol');
  await button(page, 'Cerrar').click();
  await expect(firstName).toHaveCount(0);

  await reload();
  await expect(page).toHaveURL('/login');
  expect(questionCount).toBe(3);
});

test('Tablet: the back button closes a dialog with nothing to fill in but keeps forms, and a drop-down list closes when the tablet is turned', async ({
  page,
}) => {
  await openHome(page);
  const dialogs = page.locator('ion-modal:not(.overlay-hidden)');
  const information = page.getByRole('button', { name: 'Información' }).first();
  await information.click();
  await expect(dialogs).toBeVisible();
  await page.waitForTimeout(1000);
  await page.mouse.click(5, 5);
  await page.waitForTimeout(500);
  await expect(dialogs).toBeVisible();
  await tapBack(page);
  await expect(dialogs).toHaveCount(0);
  await expect(page).toHaveURL('/mis-cuentas');

  await information.click();
  await button(page, 'Añadir Actividad').click();
  await expect(page.getByText('Datos de la actividad')).toBeVisible();
  await tapBack(page);
  await expect(page.getByText('Datos de la actividad')).toBeVisible();

  const options = page.getByRole('option');
  await page.getByLabel('Hora inicio').click();
  await expect(page.getByRole('slider', { name: 'Hora' })).toBeVisible();
  await button(page, 'Cancelar').click();
  await dialogs.getByLabel('Fecha').click();
  await expect(page.getByRole('button', { name: /^Hoy, / })).toBeVisible();
  await button(page, 'Cancelar').click();
  await button(page, 'Cerrar').click();
  await page.getByLabel('Ordenar por').click();
  await expect(options.first()).toBeVisible();
  await page.evaluate(() => dispatchEvent(new Event('orientationchange')));
  await expect(options).toHaveCount(0);
});

test('Back arrow: a double tap goes back only one page', async ({ page, org }) => {
  await openHome(page);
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

test('Sign-out: asks for confirmation, and nobody can return to the pages of the previous user', async ({
  page,
  org,
}) => {
  await openHome(page, luis);
  expect(await menuEntries(page)).toHaveLength(8);
  await button(page, 'Agenda').click();
  await button(page, 'Cerrar sesión').dblclick();
  await expect(page.getByText('¿Estás seguro que deseas volver al login?')).toBeVisible();
  await button(page, 'Cancelar').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(page).toHaveURL('/agenda');

  await button(page, 'Menú').click();
  await page.getByText('Luis').click();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
  await expect(page.getByLabel('Contraseña')).toHaveValue('');
  await expect(button(page, 'Menú')).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL('/login');

  // While the next user is signing in, going back doesn't open a page of the previous user either.
  await org.steer({ answers: [{ match: 'FROM Account', hold: true }] });
  await signIn(page, ana.username, ana.password);
  await expect(page.getByText('Downloading data...')).toBeVisible();
  await page.goBack();
  await org.release();
  await expect(page.getByText('Total:')).toBeVisible();
  await expect(activeMenuEntry(page)).toHaveAccessibleName('Mis cuentas');
  expect((await menuEntries(page)).at(-1)?.trim()).toBe('Resumen Gastos Excepcionales');
});

test("Sign-out: text that the org has rejected is discarded, and doesn't appear again after the next sign-in", async ({
  page,
  org,
}) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const field = page.getByLabel('Conclusiones Mercado');
  const findPatchRequests = async () =>
    (await org.requests()).filter(({ method }) => method === 'PATCH');
  await openHome(page, luis);
  await openVisit(page, outing);
  const previousText = await field.inputValue();
  await org.steer({ answers: [{ match: 'sobjects/Event', ...refusal }] });
  await field.fill('Crece');
  await field.blur();
  await expect(page.locator('ion-toast')).toBeVisible();

  await button(page, 'Cerrar sesión').click();
  await expect(page.getByText('Tienes registros pendientes de sincronizar')).toBeVisible();
  await org.steer({ answers: [] });
  await org.clearRequests();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('page-activity-details')).toHaveCount(0);
  await expectNoMessage(page);

  await openHome(page, luis);
  await button(page, 'Sincronizar').first().click();
  await expect(page.getByText('Pendiente de sincronizar')).toHaveCount(0);
  await page.goBack();
  await openVisit(page, outing);
  await expect(field).toHaveValue(previousText);
  await page.goBack();
  await expect(page).toHaveURL('/agenda');
  expect(await findPatchRequests()).toEqual([]);
});

test('Browser history: going back to pages from before the sign-in opens the home page', async ({
  page,
}) => {
  await openHome(page);
  await go(page, '/activity-rutas');
  await page.getByLabel('Editar').first().click();
  await expect(page).toHaveURL(/add-ruta;id=/);
  await signOut(page);
  await openHome(page, luis);
  for (let entries = 4; entries > 0; entries--) {
    await page.goBack();
    await expect(page).toHaveURL('/mis-cuentas');
    await expect(page.getByText('Total:')).toBeVisible();
  }
});

test('Sign-out: waits for running saves, and warns of rejected changes, which the page "Sincronizar" lists', async ({
  page,
  org,
}) => {
  await openHome(page);
  await org.steer({ answers: [{ match: 'sobjects/Event', hold: true, ...refusal }] });
  await moveVisit(page);

  await button(page, 'Cerrar sesión').click();
  await expect(page.getByText('Guardando cambios…')).toBeVisible();
  await org.release();
  await expect(page.getByText('Tienes registros pendientes de sincronizar')).toBeVisible();
  await button(page, 'Cancelar').click();
  await button(page, 'Sincronizar').first().click();
  const rows = page.getByRole('row', { name: 'Pendiente de sincronizar' });
  await expect(rows).toHaveCount(1);
  await expect(rows).toHaveText(/Actividad.+Modificar.*\d\d:\d\d \d\d\/\d\d\/\d{4}/);

  // The page "Sincronizar" stays open in the background. When the user returns to it, it also lists the new
  // draft.
  const [{ Velmo_fld_distribuidor__c: id }] = await org.records('Velmo_obj_planDeAccion__c');
  await go(page, `/account-action-plans-details;distribuidorId=${id}`);
  await page.getByLabel('Descripción').fill('Terraza nueva');
  await page.goBack();
  await expect(rows).toHaveCount(2);
  await expect(rows.last()).toHaveText(/Plan de acción.*Terraza nueva.*Crear/);
});

test('Saving: if the user leaves the page during a save, they can use the next page, and a later error message names the account', async ({
  page,
  org,
}) => {
  await openHome(page);
  await openVisit(page);
  // Open the objectives panel, and leave the page while the panel is still opening.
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
  const savingMessage = page.getByText('Creando nota...');
  const noteForm = page.locator('add-notas-modal');
  await org.steer({ answers: [{ match: 'crearNoteVisit', hold: true, ...refusal }] });
  await noteForm.getByText('Añadir Nota').last().click();
  await expect(savingMessage).toBeVisible();
  await page.goBack();
  await expect(savingMessage).toHaveCount(0);
  await expect(page).toHaveURL('/agenda');
  await org.release();

  // The error message names the account of the visit. The form opens again with the text of the note, and
  // also names the account.
  await expect(page.locator('ion-alert')).toContainText(name);
  await accept(page, 'Algo ha fallado en el servicio para añadir nota');
  await expect(noteForm).toContainText(name);
  await expect(noteForm.getByLabel('Descripción')).toHaveValue('Llamar antes');
});

test('Saving: error messages name the visit or page if the user has left it', async ({
  page,
  org,
}) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const toast = page.locator('ion-toast');
  await openHome(page, luis);
  await openVisit(page, outing);
  await page.getByLabel('Conclusiones Mercado').fill('Crece');
  const slowRefusal = { match: 'sobjects/Event', hold: true, ...refusal };
  await org.steer({ answers: [slowRefusal] });
  await page.goBack();
  await expect(page.locator('page-activity-details')).toHaveCount(0);
  await org.release();
  await expect(toast.getByText(outing)).toBeVisible();
  await expect(toast).toHaveCount(0);

  await org.steer({ answers: [slowRefusal] });
  await moveVisit(page);
  // The agenda ignores taps within 100 ms after a drag.
  await page.waitForTimeout(150);
  await page.locator('.agenda-item').last().click();
  await expect(page.locator('page-activity-details')).toBeVisible();
  await org.release();
  await expect(toast.getByText('Error al modificar la visita')).toBeVisible();
  await expect(toast.getByText('Agenda')).toBeVisible();
});

test('Saving: rejected text is sent again when the user leaves the visit, and the error message names the visit', async ({
  page,
  org,
}) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const toast = page.locator('ion-toast');
  await openHome(page, luis);
  await openVisit(page, outing);
  await org.steer({ answers: [{ match: 'sobjects/Event', ...refusal }] });
  await page.getByLabel('Conclusiones Mercado').fill('Crece');
  await page.getByLabel('Conclusiones Mercado').blur();
  await expect(toast).toBeVisible();
  await expect(toast).toHaveCount(0);
  await page.goBack();
  await expect(toast.getByText(outing)).toBeVisible();
});

test('Error messages: a short message appears in a toast, which closes after a tap, and a long message in a dialog', async ({
  page,
  org,
}) => {
  const field = page.getByLabel('Conclusiones Mercado');
  const enterText = async (text: string, message: string) => {
    await org.steer({
      answers: [{ match: 'sobjects/Event', status: 400, body: [{ message }] }],
    });
    await field.fill(text);
    await field.blur();
  };
  await openHome(page, luis);
  await openVisit(page, 'Salida de Acompañamiento Distribuidor');
  await enterText('Crece', 'El mes está cerrado');
  await page.locator('ion-toast').getByText('El mes está cerrado').click();
  await expect(page.locator('ion-toast')).toHaveCount(0, { timeout: 1500 });

  const exception = Array.from(
    { length: 22 },
    (_, index) => `Trigger.Event: line ${index}, column 1`,
  );
  await enterText('Crece mucho', exception.join('\n'));
  await expect(page.locator('ion-alert')).toContainText('line 21');
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await accept(page, 'line 21');
});

test('Saving: if the org rejects the input of a form after the user has left the page, the form opens again', async ({
  page,
  org,
}) => {
  await openHome(page);
  const card = page.locator('app-account-card').first();
  const name = await card.locator('.name').innerText();
  const contactForm = page.locator('crear-contacto-modal');
  const saveButton = contactForm.getByText('Guardar', { exact: true });
  await card.click();
  await page.getByRole('tab', { name: 'Datos' }).first().click();
  await page.getByRole('tab', { name: 'Contactos' }).click();
  await page.getByText('Añadir contacto').click();
  for (const [field, text] of [
    ['Nombre (*)', 'Rosa'],
    ['Apellidos (*)', 'Gil'],
    ['Email (*)', 'rosa@bar.example'],
  ])
    await contactForm.getByLabel(field).fill(text);
  const previousCount = (await org.records('Contact')).length;
  await org.steer({ answers: [{ match: 'sobjects/Contact', hold: true, ...refusal }] });
  await saveButton.click();
  await expect(page.getByText('Guardando…')).toBeVisible();
  await page.goBack();
  await expect(contactForm).toBeHidden();
  await expect(page.getByText('Guardando…')).toHaveCount(0);
  await expect(page).toHaveURL('/mis-cuentas');
  await org.release();
  await expect(contactForm).toContainText(name.split('\n')[0]);
  await expect(contactForm.getByLabel('Nombre (*)')).toHaveValue('Rosa');

  await org.steer({ answers: [] });
  await saveButton.click();
  await expect(contactForm).toHaveCount(0);
  expect(await org.records('Contact')).toHaveLength(previousCount + 1);
});

test('Forms: a form with unsaved input stays open when the user goes back or forward', async ({
  page,
}) => {
  await openHome(page);
  const card = page.locator('app-account-card').first();
  const name = await card.locator('.name').innerText();
  const contactForm = page.locator('crear-contacto-modal');
  await card.click();
  await page.getByRole('tab', { name: 'Datos' }).first().click();
  await page.getByRole('tab', { name: 'Contactos' }).click();
  await page.getByText('Añadir contacto').click();
  await contactForm.getByLabel('Nombre (*)').fill('Rosa');
  for (const [leave, address] of [
    [() => page.goBack(), /mis-cuentas/],
    [() => page.goForward(), /account-detail/],
  ] as const) {
    await leave();
    await expect(page).toHaveURL(address);
    await expect(contactForm).toBeVisible();
    await expect(contactForm).toContainText(name.split('\n')[0]);
    await expect(contactForm.getByLabel('Nombre (*)')).toHaveValue('Rosa');
  }
});

test('Expired session: the user is asked to sign in again, and if they decline, they are not asked again for a minute', async ({
  page,
  org,
}) => {
  await page.clock.install();
  await openHome(page);
  const question = page.getByText('Su sesión ha caducado');
  const failToRead = async () => {
    await go(page, '/sincro');
    await go(page, '/activity-rutas');
    await page.getByText('Error al obtener el listado de rutas').waitFor();
  };
  // Trigger the click without a tap, because two messages are open and one of them can cover the button.
  const tapButton = (name: string) => button(page, name).dispatchEvent('click');
  // Wait until the home page has loaded its data.
  await expect(page.locator('app-account-card')).toHaveCount(10);
  await org.steer({ revokeTokens: true });
  await failToRead();
  await tapButton('Quedarse');
  await tapButton('Aceptar');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await failToRead();
  await tapButton('Aceptar');
  await expect(question).toHaveCount(0);

  await page.clock.fastForward('01:00');
  await go(page, '/sincro');
  // Use the last button with this name. The previous page has the same button, and may still be closing.
  await page.getByRole('button', { name: 'Sincro completa' }).last().click();
  await expect(page.locator('page-loading-modal')).toBeVisible();
  // The dialog closes during the download of the routes. The download continues, because the dialog belongs to
  // the previous page.
  await org.steer({ answers: [{ match: 'getRutasPdv', hold: true }] });
  const failure = failToRead();
  await expect(page.locator('page-loading-modal')).toHaveCount(0);
  await org.release();
  await failure;
  await tapButton('Iniciar sesión');
  await expect(page).toHaveURL('/login');
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
});

const expiredPassword = {
  match: 'crearNoteVisit',
  status: 403,
  body: [{ errorCode: 'INVALID_OPERATION_WITH_EXPIRED_PASSWORD', message: 'Password expired' }],
};
for (const [reason, change] of Object.entries({
  session: { revokeTokens: true },
  password: { answers: [expiredPassword] },
}))
  test(`Expired ${reason}: a note that could not be saved is kept if the same user signs in again`, async ({
    page,
    org,
  }) => {
    const openNote = async () => {
      await openVisit(page);
      await page.getByText('Notas de la visita', { exact: true }).click();
      await button(page, 'Añadir Nota').click();
    };
    const noteForm = page.locator('add-notas-modal');
    const save = () => noteForm.getByText('Añadir Nota').last().click();
    await openHome(page);
    await openNote();
    await org.steer(change);
    await noteForm.getByLabel('Descripción').fill('Rotura de grifo');
    await save();
    await expect(page.getByText('Lo que está pendiente de sincronizar se conserva')).toBeVisible();
    // Trigger the click without a tap, because the error message can cover the button.
    await button(page, 'Iniciar sesión').dispatchEvent('click');
    await expect(page).toHaveURL('/login');

    await org.steer({ answers: [] });
    await openHome(page);
    await openNote();
    await expect(noteForm.getByLabel('Descripción')).toHaveValue('Rotura de grifo');
    await save();
    await expect(page.getByText('Rotura de grifo', { exact: true })).toHaveCount(1);
    await expect(noteForm).toHaveCount(0);
  });

test('Expired session: unsaved text is kept if the same user signs in again, even if a colleague without access has tried to', async ({
  page,
  org,
}) => {
  const outing = 'Salida de Acompañamiento Distribuidor';
  const field = page.getByLabel('Conclusiones Mercado');
  await openHome(page, luis);
  await openVisit(page, outing);
  await org.steer({ revokeTokens: true });
  await field.fill('Crece');
  await field.blur();
  await expect(page.getByText('Lo que está pendiente de sincronizar se conserva')).toBeVisible();
  await button(page, 'Iniciar sesión').click();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('page-activity-details')).toHaveCount(0);
  await expectNoMessage(page);

  page.once('dialog', (dialog) => dialog.accept());
  await signIn(page, 'pablo@korvane.example', 'bar-pablo');
  await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  await openHome(page, luis);
  await openVisit(page, outing);
  await expect(field).toHaveValue('Crece');
  await page.goBack();
  const texts = async () =>
    (await org.records('Event')).map((visit) => visit['Velmo_fld_conclusionesMercado__c']);
  await expect.poll(texts).toContain('Crece');
});

const cancelledRequest = (page: Page, service: string) =>
  page.waitForEvent('requestfailed', (request) => request.url().includes(service));

test('Sign-out: no message appears about a request that the sign-out has cancelled', async ({
  page,
  org,
}) => {
  await openHome(page, luis);
  await org.steer({ answers: [{ match: 'getDistribuidora', hold: true, ...refusal }] });
  await openVisit(page, 'Salida de Acompañamiento Distribuidor');
  const cancelled = cancelledRequest(page, 'getDistribuidora');
  await signOut(page);
  await cancelled;
  await expectNoMessage(page);
});

test('Sign-out: the next user sees no message about a page that the previous user has opened', async ({
  page,
  org,
}) => {
  await openHome(page, ana);
  await org.steer({ answers: [{ match: 'getRutasPdv', hold: true, ...refusal, times: 1 }] });
  await go(page, '/activity-rutas');
  await expect(page.getByText('Descargando rutas...')).toBeVisible();
  await page.goBack();
  const cancelled = cancelledRequest(page, 'getRutasPdv');
  await signOut(page);
  await cancelled;
  await openHome(page, luis);
  await expectNoMessage(page);
});

test("Sign-in: users whose profile isn't supported can't open any page", async ({ page }) => {
  page.on('dialog', (dialog) => dialog.accept());
  await signIn(page, 'pablo@korvane.example', 'bar-pablo');
  await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  for (const path of ['/mis-cuentas', '/sincro', '/no-page']) {
    await go(page, path);
    await expect(page).toHaveURL('/login');
  }
});

test('Synchronization dialog: shows whether saves are running, and lets the user wait, close the dialog or sign in again', async ({
  page,
  context,
  org,
}) => {
  await openHome(page);
  await button(page, 'Sincronizar').first().click();
  await expect(page.getByText('No hay registros pendientes de sincronizar')).toBeVisible();
  const syncButton = page.getByRole('button', { name: 'Sincro completa' });
  await context.setOffline(true);
  await expect(syncButton).toBeDisabled();
  await context.setOffline(false);
  await syncButton.dblclick();

  const modal = page.locator('page-loading-modal');
  await expect(modal).toHaveCount(1);
  await expect(modal).toHaveText(
    'Todo lo que ha guardado está enviado. Lo que se cambia fuera de Velmo aparece cuando vuelve a iniciar sesión.',
  );
  // Wait until the dialog is open. Before that, the test would tap on the menu below the dialog.
  await expect(button(page, 'Cerrar')).toBeVisible();
  await page.mouse.click(20, 20);
  await button(page, 'Cerrar').click();
  // The dialog is closed, so screen readers can read the page again.
  await expect(modal).toHaveCount(0);
  await expect(page.getByRole('main')).toHaveCount(1);

  const slowSave = { match: 'sobjects/Event', hold: true };
  await org.steer({ answers: [slowSave] });
  await moveVisit(page);
  await button(page, 'Sincronizar').first().click();
  await syncButton.click();
  await expect(modal).toContainText('Sincronizando datos');
  await button(page, 'Cerrar').click();
  await button(page, 'Esperar').click();
  await expect(modal).toBeVisible();
  await org.release();
  await expect(modal).toHaveCount(0);

  await org.steer({ answers: [slowSave] });
  await moveVisit(page);
  await button(page, 'Sincronizar').first().click();
  await syncButton.click();
  await button(page, 'Cerrar').click();
  await button(page, 'Re-Login').dblclick();
  await org.release();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
  // The home page has the tabs of the new user, not those of the previous user.
  await openHome(page, luis);
  await expect(page.getByRole('tab', { name: 'Ver todo' })).toBeVisible();
});

test('Start page: loads the splash picture, and opens the sign-in page', async ({ page }) => {
  const splashResponse = page.waitForResponse('**/splash.png');
  await page.goto('/starter');
  await expect(page).toHaveURL('/login');
  expect((await splashResponse).ok()).toBe(true);
});
