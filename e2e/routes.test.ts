import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { accept, choose, expect, go, signIn, tapBack, test } from './fixtures';

const [ana, , marta] = demoUsers;
const list = (page: Page) => page.locator('page-activity-rutas');
const editor = (page: Page) => page.locator('page-activity-rutas-details');
const lines = (page: Page) => editor(page).locator('tbody tr');
const text = (page: Page, exact: string) => page.getByText(exact, { exact: true });

const openRoutes = async (page: Page, { username, password }: (typeof demoUsers)[number]) => {
  await signIn(page, username, password);
  await expect(page.getByText('Total:')).toBeVisible();
  await go(page, '/activity-rutas');
};
const schedule = async (page: Page, route: string, week: string) => {
  await text(page, 'Agendar Ruta').click();
  await choose(page, 'Ruta a seleccionar', route);
  await choose(page, 'Semana a seleccionar', week);
  await text(page, 'Volcar al calendario').click();
};

test('Weekly routes: the user can create a route and plan its visits, also in the first week of summer time', async ({
  page,
  org,
}) => {
  const name = 'Feria; 100% "sur" (ñ)=/?#&';
  const readSavedRoutes = async () =>
    (await org.records('Velmo_obj_ruta__c')).filter((route) => route['Name'] === name);
  const readSavedLines = async () => {
    const [{ Id }] = await readSavedRoutes();
    return (await org.records('Velmo_obj_rutaPdv__c')).filter(
      (line) => line['Velmo_fld_ruta__c'] === Id,
    );
  };
  await page.clock.install({ time: '2027-03-26T09:00:00+01:00' });
  await openRoutes(page, ana);
  await text(page, 'Nueva Ruta').click();
  await text(page, 'Guardar').click();
  await accept(page, 'El nombre de la ruta es un campo obligatorio');
  await editor(page).getByLabel('NOMBRE DE RUTA').fill(name);
  await text(page, 'Agregar PDVs').click();
  const picker = page.locator('page-select-accounts');
  for (const row of [4, 0, 2]) await picker.locator('ion-checkbox').nth(row).click();
  await picker.getByText('Continuar').click();
  await expect(lines(page)).toHaveCount(3);
  await lines(page).nth(2).getByLabel('Eliminar').click();
  await accept(page, '¿Esta seguro de que desea eliminar el punto de venta de la ruta?');
  // Stops without a day or hours are only marked after the user has tried to save the route.
  const markedLines = editor(page).locator('tr.wrong');
  await expect(markedLines).toHaveCount(0);
  await text(page, 'Guardar').click();
  await accept(page, 'Todas las lineas deben tener una hora de inicio, fin y dia');
  await expect(markedLines).toHaveCount(2);

  const setHours = async (line: number, day: string) => {
    await lines(page).nth(line).getByLabel('Editar').click();
    const form = page.locator('page-horario-ruta-modal');
    const submitButton = form.getByText('Modificar Línea Ruta');
    await submitButton.click();
    await accept(page, 'Horas de inicio y fin son obligatorias');
    // The time picker starts at the current time. The end of the visit is filled in automatically.
    await form.getByLabel('Inicio').click();
    await page.locator('ion-datetime').getByText('Aceptar').click();
    await expect(page.locator('ion-datetime')).toHaveCount(0);
    await expect(form.getByLabel('Fin')).toHaveText(/^\s*(09:[45]|10:0)0\s*$/);
    await submitButton.click();
    await accept(page, 'El dia es obligatorio');
    await choose(page, 'Dia', day);
    // Open the list of points of sale, and select the first one. It already is the point of sale of this
    // stop.
    await form.getByText('< Atrás').click();
    await page.locator('page-select-account app-item-input button').first().click();
    await submitButton.click();
  };
  await setHours(0, 'Lunes');
  await accept(page, 'Todas las lineas deben tener una hora de inicio, fin y dia');
  await editor(page).getByLabel('NOMBRE DE RUTA').fill('');
  await setHours(1, 'Viernes');
  await accept(page, 'El nombre de la ruta es un campo obligatorio');
  await editor(page).getByLabel('NOMBRE DE RUTA').fill(name);
  await text(page, 'Guardar').dblclick();
  await accept(page, 'La ruta se ha guardado correctamente');
  await text(page, 'Guardar').click();
  await accept(page, 'La ruta se ha guardado correctamente');
  expect(await readSavedRoutes()).toHaveLength(1);
  const [monday, friday] = await readSavedLines();

  await editor(page).getByLabel('Volver').click();
  await expect(list(page).getByText(name)).toBeVisible();
  await schedule(page, name, 'Lunes 29 de Marzo, 2027');
  await expect(page.getByText('Visitas volcadas correctamente')).toBeVisible();
  await expect(page).toHaveURL('/agenda');
  const startOf = (day: string, line: typeof monday) =>
    // The route has local times. In summer, they are two hours ahead of the visits' times, which are in UTC.
    `${day}T${String(line['Velmo_fld_horaInicio__c']).replace('09:', '07:').replace('Z', '+0000')}`;
  expect((await org.records('Event')).slice(-2)).toMatchObject([
    {
      Subject: 'Visita PdV',
      StartDateTime: startOf('2027-03-29', monday),
      Velmo_fld_cuenta__c: monday['Velmo_fld_pdv__c'],
    },
    {
      StartDateTime: startOf('2027-04-02', friday),
      Velmo_fld_cuenta__c: friday['Velmo_fld_pdv__c'],
    },
  ]);

  // Unsaved text is kept if the user leaves the page through the menu, but not if they tap "Cancelar".
  await expect(list(page)).toHaveCount(0);
  const openNewRoute = async (expected: string) => {
    await go(page, '/activity-rutas');
    await text(page, 'Nueva Ruta').click();
    await expect(editor(page).getByLabel('NOMBRE DE RUTA')).toHaveValue(expected);
  };
  await openNewRoute('');
  await editor(page).getByLabel('NOMBRE DE RUTA').fill('Romería');
  await page.getByRole('button', { name: 'Sincronizar', exact: true }).first().click();
  await expect(page.getByRole('row', { name: 'Pendiente de sincronizar' })).toContainText(
    'Romería',
  );
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  await expect(editor(page)).toBeHidden();
  await openNewRoute('Romería');
  await text(page, 'Cancelar').click();
  await expect(editor(page)).toHaveCount(0);
  await openNewRoute('');
  await text(page, 'Cancelar').click();
  await expect(editor(page)).toHaveCount(0);

  // A new stop can be deleted right after it was saved.
  await list(page).getByLabel(`Editar ${name}`).click();
  await expect(editor(page).getByLabel('NOMBRE DE RUTA')).toHaveValue(name);
  await text(page, 'DUPLICAR').first().click();
  await setHours(2, 'Martes');
  await accept(page, 'La ruta se ha guardado correctamente');
  expect(await readSavedLines()).toHaveLength(3);
  await lines(page).nth(2).getByLabel('Eliminar').click();
  await accept(page, '¿Esta seguro');
  await accept(page, 'El punto de venta ha sido eliminado correctamente');
  expect(await readSavedLines()).toEqual([monday, friday]);

  // After a save, the editor fetches the IDs of the new stops, because the next save needs them. If this
  // fails, the editor closes.
  await text(page, 'DUPLICAR').first().click();
  await org.steer({
    answers: [
      { match: 'getRutasPdv', delay: 1, times: 1 },
      { match: 'getRutasPdv', status: 400 },
    ],
  });
  await setHours(2, 'Jueves');
  await accept(page, 'La ruta se ha guardado correctamente');
  await accept(page, 'Error al obtener el listado de rutas');
  await expect(editor(page)).toHaveCount(0);
});

test.describe('Weekly routes in the time zone of the Canary Islands', () => {
  test.use({ timezoneId: 'Atlantic/Canary' });

  test('can contain a visit that ends after midnight, and can be planned again if the org has rejected the visits', async ({
    page,
    org,
  }) => {
    await page.clock.install({ time: '2027-03-22T09:00:00Z' });
    await openRoutes(page, marta);
    await expect(text(page, 'Centro')).toBeVisible();
    await org.steer({ answers: [{ match: 'sobjects/Event', status: 400, times: 1 }] });
    await schedule(page, 'Locales de noche', 'Lunes 22 de Marzo, 2027');
    await accept(page, 'Algo ha salido mal cuando se intentaba crear la visita');
    await schedule(page, 'Locales de noche', 'Lunes 22 de Marzo, 2027');
    await expect(page.getByText('Visitas volcadas correctamente')).toBeVisible();
    expect((await org.records('Event')).at(-1)).toMatchObject({
      Subject: 'Visita Promotor BH',
      StartDateTime: '2027-03-25T23:30:00.000+0000',
      EndDateTime: '2027-03-26T00:10:00.000+0000',
    });
  });
});

test('Weekly routes: retries after a rejected visit or a lost response create no duplicates', async ({
  page,
  org,
}) => {
  const count = async (object: string) => (await org.records(object)).length;
  await page.clock.install({ time: '2027-03-22T09:00:00+01:00' });
  await org.steer({ answers: [{ match: 'getRutasPdv', hold: true, times: 1 }] });
  await openRoutes(page, ana);
  // Tap the button "Agendar Ruta" while the routes are still being downloaded.
  await text(page, 'Agendar Ruta').dispatchEvent('click');
  await org.release();
  await choose(page, 'Ruta a seleccionar', 'Centro');
  const visitCount = await count('Event');
  // Reject Tuesday's visit, which is the third of four.
  await org.steer({ answers: [{ match: '2027-03-23T08:30', status: 400, times: 1 }] });
  await text(page, 'Volcar al calendario').click();
  await accept(page, 'Visitas creadas: 2 de 4.');
  await schedule(page, 'Centro', 'Lunes 22 de Marzo, 2027');
  await expect(page.getByText('Visitas volcadas correctamente')).toBeVisible();
  expect(await count('Event')).toBe(visitCount + 4);

  // The page with the routes closes by itself after the visits were planned.
  await expect(list(page)).toHaveCount(0);
  await go(page, '/activity-rutas');
  await text(page, 'Nueva Ruta').click();
  await editor(page).getByLabel('NOMBRE DE RUTA').fill('Feria');
  await text(page, 'Agregar PDVs').click();
  const picker = page.locator('page-select-accounts');
  await picker.locator('ion-checkbox').first().click();
  await picker.getByText('Continuar').click();
  await lines(page).getByLabel('Editar').click();
  await page.getByLabel('Inicio').click();
  await page.locator('ion-datetime').getByText('Aceptar').click();
  await expect(page.locator('ion-datetime')).toHaveCount(0);
  await choose(page, 'Dia', 'Lunes');
  const routeCount = await count('Velmo_obj_ruta__c');
  // Lose three responses, because the browser itself repeats a request if the connection is cut.
  await org.steer({ answers: [{ match: 'gestionRutaPdv', lose: true, times: 3 }] });
  await page.getByText('Modificar Línea Ruta').click();
  await page.locator('ion-alert').getByText('Aceptar').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await org.steer({ answers: [] });
  await editor(page).getByLabel('NOMBRE DE RUTA').fill('Feria de abril');
  await text(page, 'Guardar').click();
  await accept(page, 'La ruta se ha guardado correctamente');
  expect(await count('Velmo_obj_ruta__c')).toBe(routeCount + 1);
});

test('Weekly routes: if the org rejects a request, the user sees a message and loses no input', async ({
  page,
  org,
}) => {
  const refuse = (match: string, body?: object) =>
    org.steer({ answers: [{ match, ...(body ? { body } : { status: 400 }) }] });
  const rejection = {
    codigoRespuesta: 'KO',
    mensajeRespuesta: 'Ya existe una ruta con ese nombre',
  };
  await refuse('getRutasPdv', rejection);
  await openRoutes(page, ana);
  await accept(page, 'Error al obtener el listado de rutas');
  await text(page, 'Agendar Ruta').click();
  await accept(page, 'Error al obtener el listado de rutas');
  await org.steer({ answers: [] });
  await text(page, 'Volver a intentarlo').click();
  await expect(text(page, 'Centro')).toBeVisible();

  await text(page, 'Nueva Ruta').click();
  await text(page, 'Cancelar').click();
  await refuse('deleteRutasPdv', rejection);
  await list(page).getByLabel('Eliminar Centro').click();
  await accept(page, '¿Esta seguro de que desea eliminar la ruta?');
  await accept(page, 'Error al eliminar la ruta seleccionada');
  await refuse('deleteRutasPdv');
  await list(page).getByLabel('Eliminar Centro').click();
  await accept(page, '¿Esta seguro');
  await accept(page, 'eliminar la ruta seleccionada:compruebe su conexión');

  await list(page).getByLabel('Editar Centro').click();
  await editor(page).getByLabel('DESCRIPCIÓN').fill('Solo en abril');
  for (const [body, message] of [
    [rejection, rejection.mensajeRespuesta],
    [undefined, 'Error en la petición para crear linea de ruta'],
  ] as const) {
    await refuse('gestionRutaPdv', body);
    await text(page, 'Guardar').click();
    await accept(page, message);
  }
  await org.steer({ answers: [] });
  await text(page, 'Guardar').click();
  await accept(page, 'La ruta se ha guardado correctamente');
  await text(page, 'Cancelar').click();
  await expect(list(page).getByText('Solo en abril')).toBeVisible();

  await list(page).getByLabel('Eliminar Centro').click();
  await accept(page, '¿Esta seguro');
  await accept(page, 'La ruta ha sido eliminada correctamente');
  await expect(text(page, 'Centro')).toHaveCount(0);
});

test('Weekly routes: the page of a point of sale shows the new number of its routes when the user returns to it', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await expect(page.getByText('Total:')).toBeVisible();
  const [stop] = await org.records('Velmo_obj_rutaPdv__c');
  await go(page, `/account-detail/${String(stop['Velmo_fld_pdv__c'])}`);
  await expect(page.getByText('Rutas asignadas: 3')).toBeVisible();
  await text(page, 'Asignar Ruta').click();
  await list(page).getByLabel('Eliminar Centro').click();
  await accept(page, '¿Esta seguro');
  await accept(page, 'La ruta ha sido eliminada correctamente');
  await tapBack(page);
  await expect(page.getByText('Rutas asignadas: 2')).toBeVisible();
});

test('Weekly routes: saving a route keeps the changes that were made to it on another tablet', async ({
  page,
  org,
}) => {
  await openRoutes(page, ana);
  const readStops = async () =>
    (await org.records('Velmo_obj_rutaPdv__c')).filter(
      (stop) => stop['Velmo_fld_ruta__c'] === route['Id'],
    );
  const [route] = await org.records('Velmo_obj_ruta__c');
  const [first, second, , fourth] = await readStops();
  await list(page).getByLabel('Editar Centro').click();
  await expect(lines(page)).toHaveCount(4);
  await editor(page).getByLabel('DESCRIPCIÓN').fill('Solo en abril');

  // On another tablet, the user renames the route, moves its second stop to Friday, deletes the third one and
  // adds a new one.
  const movedStop = { ...second, Velmo_fld_dia__c: '5' };
  const newStop = { ...first, Id: 'new', Velmo_fld_dia__c: '4' };
  await org.steer({
    records: {
      Velmo_obj_ruta__c: [{ ...route, Name: 'Centro y feria' }],
      Velmo_obj_rutaPdv__c: [first, movedStop, fourth, newStop],
    },
  });

  await text(page, 'Guardar').click();
  await accept(page, 'La ruta se ha guardado correctamente');
  await expect(editor(page).getByLabel('NOMBRE DE RUTA')).toHaveValue('Centro y feria');
  await expect(lines(page).nth(1)).toContainText('Viernes');
  await expect(lines(page)).toHaveCount(4);
  const [savedRoute] = await org.records('Velmo_obj_ruta__c');
  expect(savedRoute).toMatchObject({
    Name: 'Centro y feria',
    Velmo_fld_descripcion__c: 'Solo en abril',
  });
  const contentOf = (stop: Record<string, unknown>) =>
    ['pdv', 'dia', 'horaInicio'].map((name) => stop[`Velmo_fld_${name}__c`]);
  expect((await readStops()).map(contentOf)).toEqual(
    [first, movedStop, fourth, newStop].map(contentOf),
  );
});

test('Weekly routes: after a save, the list of routes waits until the stops that the user has removed are deleted', async ({
  page,
  org,
}) => {
  await org.steer({ routeLines: 'keep', answers: [{ match: 'deleteRutasPdv', hold: true }] });
  await openRoutes(page, ana);
  await list(page).getByLabel('Editar Centro').click();
  await expect(lines(page)).toHaveCount(4);
  await text(page, 'Agregar PDVs').click();
  const picker = page.locator('page-select-accounts');
  await picker.getByRole('checkbox', { checked: true }).first().click();
  await picker.getByText('Continuar').click();
  await text(page, 'Guardar').click();
  await accept(page, 'La ruta se ha guardado correctamente');
  await text(page, 'Cancelar').click();
  await expect(page.getByText('Descargando rutas...')).toBeVisible();
  await org.release();
  await expect(editor(page)).toHaveCount(0);
  await list(page).getByLabel('Editar Centro').click();
  await expect(lines(page)).toHaveCount(3);
});

test("Weekly routes: a new end time isn't saved if a colleague has changed the start time of the same stop", async ({
  page,
  org,
}) => {
  await openRoutes(page, ana);
  await list(page).getByLabel('Editar Centro').click();
  const line = lines(page).first();
  const end = await line.locator('td').nth(3).innerText();
  await org.steer({
    changes: { Velmo_obj_rutaPdv__c: { Velmo_fld_horaInicio__c: '08:50:00.000Z' } },
  });
  await line.getByLabel('Editar').click();
  const form = page.locator('page-horario-ruta-modal');
  await form.getByLabel('Fin').click();
  await page.locator('ion-datetime').getByText('23', { exact: true }).click();
  await page.locator('ion-datetime').getByText('Aceptar').click();
  await form.getByText('Modificar Línea Ruta').click();
  await accept(page, 'Otra persona ha cambiado las horas mientras tanto');
  await expect(line).toContainText('08:50');
  await expect(line).toContainText(end);
  expect((await org.requests()).filter(({ url }) => url.includes('gestionRutaPdv'))).toEqual([]);
  await text(page, 'Guardar').click();
  await accept(page, 'La ruta se ha guardado correctamente');
});

test('Weekly routes: on weekends, visits are planned for the next week by default, also if the tablet was asleep since Friday', async ({
  page,
}) => {
  const setDay = async (day: string) => {
    await page.clock.setSystemTime(`${day}T10:00:00`);
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  };
  await page.clock.setSystemTime('2027-01-01T10:00:00');
  await openRoutes(page, ana);
  await text(page, 'Agendar Ruta').click();
  const week = page.getByLabel('Semana a seleccionar');
  await expect(week).toContainText('Lunes 28 de Diciembre, 2026');
  await setDay('2027-01-02');
  await expect(week).toContainText('Lunes 4 de Enero, 2027');
  await choose(page, 'Semana a seleccionar', 'Lunes 28 de Diciembre, 2026');
  await setDay('2027-01-11');
  await expect(week).toContainText('Lunes 28 de Diciembre, 2026');
});

test('Weekly routes: a route keeps its stops even if the accounts could not be downloaded', async ({
  page,
  org,
}) => {
  await org.steer({ answers: [{ match: 'FROM Account ', status: 500 }] });
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  await text(page, 'Gestión de rutas').click();
  await page.getByLabel('Editar Centro').click();
  await expect(editor(page)).toContainText('No se han podido descargar las cuentas.');
  await text(page, 'Agregar PDVs').click();
  await expect(page.locator('ion-toast')).toContainText('las cuentas');
  await expect(page.locator('page-select-accounts')).toHaveCount(0);

  await org.steer({ answers: [] });
  await editor(page).getByText('Volver a intentarlo').click();
  await expect(lines(page).first()).toContainText(/^\s*\w.*Lunes/);
});
