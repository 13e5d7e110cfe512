import type { Page } from '@playwright/test';
import type { OrgClient } from '../org/client';
import { demoUsers } from '../org/data/organisation';
import {
  day,
  dragByFinger,
  dragByMouse,
  instant,
  items,
  openNextWeek,
  slot,
  top,
} from './calendar';
import { accept, expect, signIn, tapper, test } from './fixtures';

// Some of these tests tap while a page comes or goes.
test.use({ animated: true });

const [ana] = demoUsers;
async function openAgenda(page: Page): Promise<void> {
  await signIn(page, ana.username, ana.password);
  await openNextWeek(page);
}

const lastVisit = async (org: OrgClient) => (await org.records('Event')).at(-1)!;

for (const [how, drag] of Object.entries({ mouse: dragByMouse, finger: dragByFinger }))
  test(`a card dragged by ${how} becomes a visit`, async ({ page, org }) => {
    await openAgenda(page);
    const card = page.locator('.card-to-drag').nth(2);
    await drag(page, await top(card), await slot(page, 1, '09:10'));
    await page.getByText('Añadir visita').click();
    await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
    expect(await lastVisit(org)).toMatchObject({
      Subject: 'Visita PdV',
      StartDateTime: await instant(page, 1, '09:10'),
      EndDateTime: await instant(page, 1, '09:50'),
      Velmo_fld_visitaCritica__c: true,
    });
    await expect(items(page, '09:10–09:50')).toHaveCount(1);
  });

test.describe('on another clock', () => {
  test.use({ timezoneId: 'Atlantic/Canary' });

  test('a visit after the change to summer time may end on the next day', async ({ page, org }) => {
    await page.clock.install({ time: new Date('2027-03-24T09:00:00Z') });
    await openAgenda(page);
    const card = page.locator('.card-to-drag').nth(2);
    await dragByMouse(page, await top(card), await slot(page, 0, '23:40'));
    await page.getByText('Añadir visita').click();
    await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
    expect(await lastVisit(org)).toMatchObject({
      StartDateTime: '2027-03-29T22:40:00.000+0000',
      EndDateTime: '2027-03-29T23:20:00.000+0000',
    });
  });
});

test('a card dropped on a day of the month is visited in the morning', async ({ page, org }) => {
  await openAgenda(page);
  await page.getByText('Mes', { exact: true }).click();
  await day(page, 1).scrollIntoViewIfNeeded();
  const card = page.locator('.card-to-drag').nth(2);
  await dragByMouse(page, await top(card), await top(day(page, 1)));
  await page.getByText('Añadir visita').click();
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  expect(await lastVisit(org)).toMatchObject({
    StartDateTime: await instant(page, 1, '09:00'),
    EndDateTime: await instant(page, 1, '09:40'),
  });
});

test('a distributor is visited, and accompanied again much later', async ({ page, org }) => {
  await openAgenda(page);
  await page.getByText('Ver Distribuidor').click();
  const cards = page.locator('.card-to-drag');
  await dragByMouse(page, await top(cards.nth(0)), await slot(page, 1, '09:10'));
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(items(page, '09:10–10:10')).toHaveCount(1);
  await expect(cards).toHaveCount(3);

  const outing = cards.filter({ hasText: 'SALIDA ACOMPAÑAMIENTO' });
  const before = await page.locator('.total b').innerText();
  await dragByMouse(page, await top(outing), await slot(page, 2, '09:10'));
  const picker = page.locator('app-add-distribuidor-modal');
  await picker.getByLabel('Seleciona Distribuidor').click();
  await page.getByRole('option').nth(4).click();
  await picker.getByText('Aceptar').click();
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(page.locator('.total b')).toHaveText(`${Number(before) - 1}`);
  const { Velmo_fld_distribuidor__c } = await lastVisit(org);
  const [moved] = (await org.requests()).filter(({ method }) => method === 'PATCH');
  expect(moved.body).toEqual({
    Velmo_fld_distribuidor__c,
    Velmo_fld_fechaAlerta__c: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  });
});

test('a card that becomes no visit leaves nothing on the calendar', async ({ page, org }) => {
  await openAgenda(page);
  const visits = (await org.records('Event')).length;
  const drop = async () => {
    const card = page.locator('.card-to-drag').nth(2);
    await dragByMouse(page, await top(card), await slot(page, 1, '09:10'));
  };
  await drop();
  await expect(items(page, '09:10')).toHaveCount(1);
  await page.locator('custom-popover').getByRole('button', { name: 'Cerrar' }).click();
  await expect(items(page, '09:10')).toHaveCount(0);

  await org.steer({ answers: [{ match: 'sobjects/Event', status: 400 }] });
  await drop();
  await page.getByText('Añadir visita').click();
  await expect(page.getByText('Algo ha salido mal')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(items(page, '09:10')).toHaveCount(0);

  await page.context().setOffline(true);
  await drop();
  await page.getByText('Añadir visita').click();
  await expect(page.getByText('Debes tener conexión para poder crear')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(items(page, '09:10')).toHaveCount(0);
  expect(await org.records('Event')).toHaveLength(visits);
});

test('visits are moved and resized, once the org has agreed', async ({ page, org }) => {
  await openAgenda(page);
  const visit = items(page, 'Visita PdV').first();
  const title = await visit.locator('b').innerText();
  const named = items(page, title);
  const expectAt = async (hours: string) => {
    await expect(items(page, `${hours} ${title}`)).toHaveCount(1);
    await expect(named).toHaveCount(1);
  };
  await dragByMouse(page, await top(visit), await slot(page, 0, '09:10'));
  await expectAt('09:10–09:50');
  await expect
    .poll(async () => (await org.requests()).at(-1)!.body)
    .toEqual({
      StartDateTime: (await instant(page, 0, '09:10')).replace('+0000', 'Z'),
      EndDateTime: (await instant(page, 0, '09:50')).replace('+0000', 'Z'),
    });

  await org.steer({ answers: [{ match: 'sobjects/Event', status: 400 }] });
  await dragByMouse(page, await top(named), await slot(page, 4, '09:10'));
  await expect(page.getByText('Error al modificar la visita')).toBeVisible();
  const { x: tuesday } = await slot(page, 1, '09:10');
  await expect.poll(async () => (await top(named)).x).toBeLessThan(tuesday);

  await org.steer({ answers: [] });
  // A finger that rests on a visit gets hold of its end.
  const start = await top(named);
  await dragByFinger(page, start, start);
  const grip = page.locator('.agenda-grip');
  await expect(grip).toHaveCount(1);
  await dragByFinger(page, await top(grip), await slot(page, 0, '10:00'));
  await expectAt('09:10–10:10');

  await named.click({ timeout: 5000 });
  await expect(page).toHaveURL(/\/activity-details;id=\w+;historico=false;tabInicial=0$/);
  await page.goBack();
  // The week on show is still the same.
  await expectAt('09:10–10:10');
});

test('a visit that a colleague has finished stays where it is', async ({ page, org }) => {
  await openAgenda(page);
  const visit = items(page, 'Visita PdV').first();
  const text = await visit.innerText();
  await org.steer({ changes: { Event: { Velmo_fld_estado__c: '3' } } });
  await org.forgetRequests();
  await dragByMouse(page, await top(visit), await slot(page, 4, '09:10'));
  await accept(page, 'Esta actividad ya se había finalizado. Se queda como estaba.');
  await expect(items(page, text)).toHaveCount(1);
  // A finished visit cannot be dragged.
  await dragByMouse(page, await top(items(page, text)), await slot(page, 4, '09:10'));
  await expect(items(page, '09:10')).toHaveCount(0);
  expect((await org.requests()).filter(({ method }) => method === 'PATCH')).toEqual([]);
});

test('a card that was dropped on two tablets is one visit', async ({ takeTablet, org }) => {
  const tablets = [await takeTablet(), await takeTablet()];
  for (const page of tablets) {
    await openAgenda(page);
    await page.getByText('Ver Recurrencia').click();
  }
  const visits = (await org.records('Event')).length;
  const [first, second] = tablets;
  const drop = async (page: Page) => {
    const card = page.locator('.card-to-drag').first();
    await dragByMouse(page, await top(card), await slot(page, 1, '09:10'));
  };
  const total = await second.locator('.total b').innerText();
  await drop(first);
  await accept(first, 'La visita se ha creado correctamente');
  await drop(second);
  await accept(second, 'Esta visita ya está planificada para el');
  await expect(items(second, '09:10')).toHaveCount(0);
  await expect(second.locator('.total b')).toHaveText(`${Number(total) - 1}`);
  expect(await org.records('Event')).toHaveLength(visits + 1);
});

test('a moved visit keeps its new hour while the org has not answered', async ({ page, org }) => {
  await openAgenda(page);
  const visit = items(page, 'Visita PdV').first();
  const title = await visit.locator('b').innerText();
  const moved = items(page, `09:10–09:50 ${title}`);
  await org.steer({ answers: [{ match: 'PATCH', delay: 8000, status: 400 }] });
  await dragByMouse(page, await top(visit), await slot(page, 0, '09:10'));
  await expect(moved).toHaveCount(1);
  await page.getByRole('button', { name: 'Mis cuentas' }).click();
  await expect(page.locator('page-schedule')).toHaveCount(0);
  await openNextWeek(page);
  await expect(moved).toHaveCount(1);
  // Nor does a refusal leave it there.
  await expect(page.getByText('Error al modificar la visita')).toBeVisible();
  await expect(moved).toHaveCount(0);
});

test('a tap that lasts while the agenda reads its visits again opens the visit', async ({
  page,
}) => {
  await openAgenda(page);
  await page.getByText('Gestión de rutas').click();
  await page.locator('page-activity-rutas').getByLabel('Volver').click();
  await expect(page.locator('page-activity-rutas')).toHaveCount(0);
  const { x, y } = await top(items(page, 'Visita PdV').first());
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.waitForTimeout(700);
  await page.mouse.up();
  await expect(page.locator('page-activity-details')).toBeVisible();
});

test('a refusal after a drag names the agenda, also on a tablet', async ({ page, org }) => {
  // Tablets replace this function before the application's scripts load.
  await page.addInitScript(() => {
    const { addEventListener } = document;
    document.addEventListener = (...args: unknown[]) =>
      addEventListener.apply(document, args as never);
  });
  await openAgenda(page);
  await org.steer({ answers: [{ match: 'PATCH', delay: 2000, status: 400 }] });
  await dragByMouse(
    page,
    await top(items(page, 'Visita PdV').first()),
    await slot(page, 0, '09:10'),
  );
  await page.getByRole('button', { name: 'Mis cuentas' }).click();
  await expect(page.locator('ion-toast')).toContainText('Agenda');
});

test('two taps on an hour plan an activity there', async ({ page, org }) => {
  await openAgenda(page);
  const changes = page.getByRole('button', { name: 'Sincronizar', exact: true }).first();
  await changes.click();
  await expect(page.getByText('No hay registros pendientes')).toBeVisible();
  await page.getByRole('button', { name: 'Agenda' }).click();
  // Its hours have their place once the page has slid in.
  await page.waitForTimeout(600);
  const point = await slot(page, 2, '08:20');
  const tapAt = await tapper(page, point);
  await tapAt(0);
  await tapAt(0.3);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await tapAt(1);
  await tapAt(1.2);
  await page.getByText('Oficina', { exact: true }).click();
  await expect(page.getByLabel('Hora inicio')).toHaveText('08:20');
  await page.getByText('Crear nueva actividad').click();
  await expect(items(page, '08:20–09:20 Oficina')).toHaveCount(1);
  expect(await lastVisit(org)).toMatchObject({ StartDateTime: await instant(page, 2, '08:20') });
  // The org has it.
  await changes.click();
  await expect(page.getByText('No hay registros pendientes')).toBeVisible();
});

test('opens on the week that is to be planned, and leads back to it', async ({ page }) => {
  const shown = page.locator('page-schedule').getByText('de enero de 2027');
  const setDay = (day: string) => page.clock.setSystemTime(`${day}T10:00:00`);
  await setDay('2027-01-09');
  await signIn(page, ana.username, ana.password);
  const agenda = page.getByRole('button', { name: 'Agenda', exact: true });
  await agenda.click();
  await expect(shown).toHaveText('11–15 de enero de 2027');
  await expect(page.getByRole('tab', { name: 'Semana', exact: true })).toBeVisible();
  const before = page.getByRole('button', { name: 'Semana anterior' });
  await before.click();
  await expect(shown).toHaveText('4–8 de enero de 2027');
  await page.getByText('Hoy', { exact: true }).click();
  await expect(shown).toHaveText('11–15 de enero de 2027');

  // It stays open for days, and what the user has looked up stays on show.
  const comeBackOn = async (day: string) => {
    await setDay(day);
    await page.getByText('Gestión de rutas').click();
    await page.locator('page-activity-rutas').getByLabel('Volver').click();
  };
  const wakeOn = async (day: string) => {
    await setDay(day);
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  };
  await comeBackOn('2027-01-18');
  await expect(shown).toHaveText('18–22 de enero de 2027');
  await wakeOn('2027-01-25');
  await expect(shown).toHaveText('25–29 de enero de 2027');
  await before.click();
  await expect(shown).toHaveText('18–22 de enero de 2027');
  await wakeOn('2027-02-01');
  await expect(shown).toHaveText('18–22 de enero de 2027');
  await comeBackOn('2027-02-08');
  await expect(shown).toHaveText('18–22 de enero de 2027');
});

test('the month shows the current week, and leads to its own weeks', async ({ page, org }) => {
  // So many visits on one day that the weeks before it are out of sight at the end of the month.
  const day = '2027-04-29T09:00:00.000+0000';
  await org.steer({ changes: { Event: { StartDateTime: day, EndDateTime: day } } });
  await page.clock.setSystemTime('2027-04-23T10:00:00');
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  const agenda = page.locator('page-schedule');
  const show = (view: string) => agenda.getByText(view, { exact: true }).click();
  await show('Mes');
  await expect(agenda.locator('[role=gridcell][data-date="2027-04-23"]')).toBeInViewport();

  // May begins on a Saturday.
  await page.getByRole('button', { name: 'Mes siguiente' }).click();
  await show('Semana');
  await expect(agenda.getByText('3–7 de mayo de 2027')).toBeVisible();
  await show('Mes');
  await expect(agenda.getByText('1–31 de mayo de 2027')).toBeVisible();
});

test('visits and alerts that could not be downloaded are not an empty agenda', async ({
  page,
  org,
}) => {
  const unread = ['FROM Event', 'FROM Velmo_obj_alertas__c'];
  await org.steer({ answers: unread.map((match) => ({ match, status: 500 })) });
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  const agenda = page.locator('page-schedule');
  await expect(agenda).toContainText('No se han podido descargar las visitas.');
  await expect(agenda).toContainText('No se han podido descargar las alertas.');
  await expect(agenda.locator('.total b')).toHaveText('–');
  await page.getByText('Añadir Actividad').click();
  await expect(page.locator('ion-toast')).toContainText('las visitas');
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await org.steer({ answers: [] });
  await agenda.getByText('Volver a intentarlo').last().click();
  await expect(agenda.locator('.total b')).toHaveText(/[1-9]/);
  await agenda.getByText('Volver a intentarlo').click();
  await expect(items(page, 'Visita PdV').first()).toBeVisible();
  const card = page.locator('.card-to-drag').nth(2);
  await dragByMouse(page, await top(card), await slot(page, 4, '09:10'));
  await expect(page.getByText('Añadir visita')).toBeVisible();
});
