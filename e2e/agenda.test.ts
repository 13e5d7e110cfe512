import type { Page } from '@playwright/test';
import type { OrgClient } from '../org/client';
import { demoUsers } from '../org/data/organisation';
import {
  dayCell,
  dragByFinger,
  dragByMouse,
  toOrgTime,
  agendaItems,
  openNextWeek,
  slotPoint,
  grabPoint,
} from './calendar';
import {
  accept,
  createTimedTap,
  createTouchSender,
  enlargeText,
  expect,
  signIn,
  tapBack,
  test,
  waitForRedraw,
} from './fixtures';
import { confirmDrop } from './saves/accounts-and-agenda';

const [ana] = demoUsers;
async function openAgenda(page: Page): Promise<void> {
  await signIn(page, ana.username, ana.password);
  await openNextWeek(page);
}

/** Returns the user's last visit to a point of sale. */
async function lastVisitOf(org: OrgClient, username: string) {
  const user = (await org.records('User')).find(({ Username }) => Username === username)!;
  return (await org.records('Event')).findLast(
    ({ OwnerId, Subject }) => OwnerId === user['Id'] && Subject === 'Visita PdV',
  );
}
const lastVisit = async (org: OrgClient) => (await org.records('Event')).at(-1)!;

for (const [pointer, drag] of Object.entries({ mouse: dragByMouse, finger: dragByFinger }))
  test(`Agenda: an account's card that the user drags onto the calendar by ${pointer} becomes a visit`, async ({
    page,
    org,
  }) => {
    await openAgenda(page);
    const card = page.locator('.card-to-drag').nth(2);
    await drag(page, await grabPoint(card), await slotPoint(page, 1, '09:10'));
    await confirmDrop(page);
    await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
    expect(await lastVisit(org)).toMatchObject({
      Subject: 'Visita PdV',
      StartDateTime: await toOrgTime(page, 1, '09:10'),
      EndDateTime: await toOrgTime(page, 1, '09:50'),
      Velmo_fld_visitaCritica__c: true,
    });
    await expect(agendaItems(page, '09:10–09:50')).toHaveCount(1);
  });

test.describe('Agenda in the time zone of the Canary Islands', () => {
  test.use({ timezoneId: 'Atlantic/Canary' });

  test('plans a visit that ends after midnight, also in the first week of summer time', async ({
    page,
    org,
  }) => {
    await page.clock.install({ time: new Date('2027-03-24T09:00:00Z') });
    await openAgenda(page);
    const card = page.locator('.card-to-drag').nth(2);
    await dragByMouse(page, await grabPoint(card), await slotPoint(page, 0, '23:40'));
    await confirmDrop(page);
    await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
    expect(await lastVisit(org)).toMatchObject({
      StartDateTime: '2027-03-29T22:40:00.000+0000',
      EndDateTime: '2027-03-29T23:20:00.000+0000',
    });
  });
});

test.describe('Agenda on a flight to the Canary Islands', () => {
  // The test changes the time zone while the page is open, which is impossible if Playwright has set one.
  // eslint-disable-next-line no-empty-pattern -- Playwright requires an object pattern here
  test.use({ timezoneId: [({}, use) => use(undefined), { scope: 'test' }] });

  test('shows visits at their new hours, and saves a moved visit with the hour that it shows', async ({
    page,
    org,
  }) => {
    const session = await page.context().newCDPSession(page);
    const setTimeZone = (timezoneId: string) =>
      session.send('Emulation.setTimezoneOverride', { timezoneId });
    await setTimeZone('Europe/Madrid');
    await openAgenda(page);
    await expect(agendaItems(page, '10:30–11:10')).toHaveCount(5);
    await setTimeZone('Atlantic/Canary');
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    const visits = agendaItems(page, '09:30–10:10');
    await expect(visits).toHaveCount(5);
    const target = await slotPoint(page, 0, '11:30');
    await dragByMouse(page, await grabPoint(visits.first()), target);
    await expect(agendaItems(page, '11:30–12:10')).toHaveCount(1);
    const expectedStart = (await toOrgTime(page, 0, '11:30')).replace('+0000', 'Z');
    await expect
      .poll(async () => (await org.requests()).find(({ method }) => method === 'PATCH')?.body)
      .toMatchObject({ StartDateTime: expectedStart });
  });

  test('still shows the same week after the flight back on a Monday, and the current week after the next flight', async ({
    page,
    org,
  }) => {
    await org.steer({
      records: {
        Event: [
          {
            ...(await lastVisitOf(org, ana.username)),
            Id: undefined,
            StartDateTime: '2027-03-01T10:00:00.000+0000',
            EndDateTime: '2027-03-01T10:40:00.000+0000',
          },
        ],
      },
    });
    await page.clock.install({ time: new Date('2027-03-01T09:00:00Z') });
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setTimezoneOverride', { timezoneId: 'Atlantic/Canary' });
    await signIn(page, ana.username, ana.password);
    await page.getByRole('button', { name: 'Agenda', exact: true }).click();
    await expect(agendaItems(page, '10:00–10:40')).toHaveCount(1);
    await session.send('Emulation.setTimezoneOverride', { timezoneId: 'Europe/Madrid' });
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(agendaItems(page, '11:00–11:40')).toHaveCount(1);

    await session.send('Emulation.setTimezoneOverride', { timezoneId: 'Atlantic/Canary' });
    await page.clock.setSystemTime('2027-03-08T09:00:00Z');
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(page.getByText('8–12 de marzo de 2027')).toBeVisible();
  });
});

test.describe('Agenda with enlarged text', () => {
  test.use({ isMobile: true });

  test('shows only complete lines of text in visits, also in those that last past midnight', async ({
    page,
    org,
  }) => {
    await enlargeText(page);
    await openAgenda(page);
    const visit = (await lastVisitOf(org, ana.username))!;
    const between = async (start: string, day: number, end: string) => ({
      ...visit,
      Id: undefined,
      StartDateTime: await toOrgTime(page, 0, start),
      EndDateTime: await toOrgTime(page, day, end),
    });
    const visits = [await between('10:00', 0, '10:40'), await between('23:40', 1, '00:50')];
    await org.steer({ records: { Event: visits } });
    await page.reload();
    await openAgenda(page);
    await expect(agendaItems(page, 'Visita')).toHaveCount(3);
    const overlaps = await agendaItems(page, 'Visita').evaluateAll((items) =>
      items.map((item) => {
        const { offsetHeight, offsetParent } = item as HTMLElement;
        return Math.max(0, offsetHeight - offsetParent!.clientHeight);
      }),
    );
    expect(overlaps).toEqual([0, 0, 0]);
  });
});

test('Agenda: opens at 12:00 in the afternoon if it shows the current day, otherwise at 8:00, and keeps its position while the user looks at a visit', async ({
  page,
  org,
}) => {
  const visit = {
    ...(await lastVisitOf(org, ana.username)),
    Id: undefined,
    StartDateTime: '2027-03-24T17:00:00.000+0000',
    EndDateTime: '2027-03-24T18:00:00.000+0000',
  };
  await org.steer({ records: { Event: [visit] } });
  const hour = (text: string) => page.locator('.agenda-hour', { hasText: text });
  const expectStart = async (previous: string, first: string) => {
    await expect(hour(first)).toBeInViewport({ ratio: 1 });
    await expect(hour(previous)).not.toBeInViewport();
  };
  const tapButton = (name: string) => page.getByRole('button', { name }).click();

  await page.clock.install({ time: new Date('2027-03-24T13:00:00Z') });
  await signIn(page, ana.username, ana.password);
  await tapButton('Agenda');
  await expectStart('11:00', '12:00');
  await tapButton('Semana siguiente');
  await expectStart('07:00', '08:00');
  await tapButton('Semana anterior');
  await expectStart('11:00', '12:00');

  await hour('15:00').hover();
  await page.mouse.wheel(0, 180);
  await expectStart('14:00', '15:00');
  // FullCalendar stores the new position only half a second after the last movement.
  await page.waitForTimeout(1000);
  await agendaItems(page, 'Visita PdV').click();
  await page.getByText('Volver a Agenda').click();
  await expect(page.locator('page-activity-details')).toHaveCount(0);
  await expectStart('14:00', '15:00');

  const thursdayBeforeTwo = '2027-03-25T12:50:00Z';
  const saturdayAfternoon = '2027-03-27T14:00:00Z';
  for (const time of [thursdayBeforeTwo, saturdayAfternoon]) {
    await page.clock.setSystemTime(time);
    await page.reload();
    await signIn(page, ana.username, ana.password);
    await tapButton('Agenda');
    await expectStart('07:00', '08:00');
  }
  await tapButton('Semana anterior');
  await expectStart('07:00', '08:00');
});

test('Agenda: shows the name of an appointment that has started at midnight, although the agenda opens at 8:00', async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const visit = {
    ...(await lastVisitOf(org, ana.username)),
    Id: undefined,
    StartDateTime: await toOrgTime(page, 0, '00:00'),
    EndDateTime: await toOrgTime(page, 2, '12:00'),
  };
  await org.steer({ records: { Event: [visit] } });
  await page.reload();
  await openAgenda(page);
  for (const day of [0, 1, 2])
    await expect(agendaItems(page, 'Visita PdV').nth(day)).toBeInViewport({ ratio: 1 });
});

test("Agenda: an account's card that the user drags onto a day of the month view becomes a visit at 9:00", async ({
  page,
  org,
}) => {
  await openAgenda(page);
  await page.getByText('Mes', { exact: true }).click();
  await dayCell(page, 1).scrollIntoViewIfNeeded();
  const card = page.locator('.card-to-drag').nth(2);
  await dragByMouse(page, await grabPoint(card), await grabPoint(dayCell(page, 1)));
  await confirmDrop(page);
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  expect(await lastVisit(org)).toMatchObject({
    StartDateTime: await toOrgTime(page, 1, '09:00'),
    EndDateTime: await toOrgTime(page, 1, '09:40'),
  });
});

test("Agenda: dragging a distributor's card onto the calendar plans a visit, and dragging the reminder to accompany a distributor also sets the date of the next reminder", async ({
  page,
  org,
}) => {
  await openAgenda(page);
  await page.getByText('Ver Distribuidor').click();
  const cards = page.locator('.card-to-drag');
  await dragByMouse(page, await grabPoint(cards.nth(0)), await slotPoint(page, 1, '09:10'));
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(agendaItems(page, '09:10–10:10')).toHaveCount(1);
  await expect(cards).toHaveCount(3);

  const outing = cards.filter({ hasText: 'SALIDA ACOMPAÑAMIENTO' });
  const previousTotal = await page.locator('.total b').innerText();
  await dragByMouse(page, await grabPoint(outing), await slotPoint(page, 2, '09:10'));
  const picker = page.locator('app-add-distribuidor-modal');
  await picker.getByLabel('Seleciona Distribuidor').click();
  await page.getByRole('option').nth(4).click();
  await picker.getByText('Aceptar').click();
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(page.locator('.total b')).toHaveText(`${Number(previousTotal) - 1}`);
  const { Velmo_fld_distribuidor__c } = await lastVisit(org);
  const [patchRequest] = (await org.requests()).filter(({ method }) => method === 'PATCH');
  expect(patchRequest.body).toEqual({
    Velmo_fld_distribuidor__c,
    Velmo_fld_fechaAlerta__c: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  });
});

test("Agenda: if no visit is created after an account's card was dragged onto the calendar, the card disappears from the calendar", async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const visitCount = (await org.records('Event')).length;
  const drop = async () => {
    const card = page.locator('.card-to-drag').nth(2);
    await dragByMouse(page, await grabPoint(card), await slotPoint(page, 1, '09:10'));
  };
  await drop();
  await expect(agendaItems(page, '09:10')).toHaveCount(1);
  await page.locator('custom-popover').getByRole('button', { name: 'Cerrar' }).click();
  await expect(agendaItems(page, '09:10')).toHaveCount(0);

  await org.steer({ answers: [{ match: 'sobjects/Event', status: 400 }] });
  await drop();
  await confirmDrop(page);
  await expect(page.getByText('Algo ha salido mal')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(agendaItems(page, '09:10')).toHaveCount(0);

  await page.context().setOffline(true);
  await drop();
  await confirmDrop(page);
  await expect(page.getByText('Debes tener conexión para poder crear')).toBeVisible();
  await page.getByText('Aceptar', { exact: true }).click();
  await expect(agendaItems(page, '09:10')).toHaveCount(0);
  expect(await org.records('Event')).toHaveLength(visitCount);
});

test('Agenda: the user can change the time and the length of a visit by dragging, and a rejected change is undone', async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const visit = agendaItems(page, 'Visita PdV').first();
  const title = await visit.locator('b').innerText();
  const movedVisit = agendaItems(page, title);
  const expectAt = async (hours: string) => {
    await expect(agendaItems(page, `${hours} ${title}`)).toHaveCount(1);
    await expect(movedVisit).toHaveCount(1);
  };
  await dragByMouse(page, await grabPoint(visit), await slotPoint(page, 0, '09:10'));
  await expectAt('09:10–09:50');
  await expect
    .poll(async () => (await org.requests()).at(-1)!.body)
    .toEqual({
      StartDateTime: (await toOrgTime(page, 0, '09:10')).replace('+0000', 'Z'),
      EndDateTime: (await toOrgTime(page, 0, '09:50')).replace('+0000', 'Z'),
    });

  await org.steer({ answers: [{ match: 'sobjects/Event', status: 400 }] });
  await dragByMouse(page, await grabPoint(movedVisit), await slotPoint(page, 4, '09:10'));
  await expect(page.getByText('Error al modificar la visita')).toBeVisible();
  const { x: tuesday } = await slotPoint(page, 1, '09:10');
  await expect.poll(async () => (await grabPoint(movedVisit)).x).toBeLessThan(tuesday);

  await org.steer({ answers: [] });
  // Select the visit with a long press. A dot then appears at its end, which the user can drag to change the
  // length.
  const start = await grabPoint(movedVisit);
  await dragByFinger(page, start, start);
  const grip = page.locator('.agenda-grip');
  await expect(grip).toHaveCount(1);
  await dragByFinger(page, await grabPoint(grip), await slotPoint(page, 0, '10:00'));
  await expectAt('09:10–10:10');
  // Wait for the end of the save, because the calendar then draws the visit again. A click at that moment would be
  // lost.
  await expect
    .poll(async () => (await org.requests()).at(-1))
    .toMatchObject({ method: 'PATCH', status: 204 });
  await waitForRedraw(page);

  await movedVisit.click({ timeout: 5000 });
  await expect(page).toHaveURL(/\/activity-details;id=\w+;historico=false;tabInicial=0$/);
  await page.goBack();
  // When the user returns from the visit, the agenda still shows the week that was open before.
  await expectAt('09:10–10:10');
});

test('Agenda: a tap opens a visit that was selected by a long press, and a slipping finger moves it', async ({
  page,
}) => {
  await openAgenda(page);
  const visit = agendaItems(page, 'Visita PdV').first();
  const title = await visit.locator('b').innerText();
  const point = await grabPoint(visit);
  await dragByFinger(page, point, point);
  await expect(page.locator('.agenda-grip')).toHaveCount(1);
  const touch = await createTouchSender(page);
  const target = await slotPoint(page, 0, '09:10');
  await touch('touchStart', await grabPoint(visit));
  await touch('touchMove', target);
  await touch('touchEnd');
  await expect(agendaItems(page, `09:10–09:50 ${title}`)).toHaveCount(1);
  await expect(page.locator('page-activity-details')).toHaveCount(0);

  const movedPoint = await grabPoint(agendaItems(page, title));
  await dragByFinger(page, movedPoint, movedPoint);
  await touch('touchStart', movedPoint);
  await touch('touchEnd');
  await expect(page.locator('page-activity-details')).toBeVisible();
});

for (const half of ['upper', 'lower'])
  test(`Agenda: a tap on the ${half} half of a selected visit opens it even if the finger slips a little, and does not change it`, async ({
    page,
    org,
  }) => {
    await openAgenda(page);
    const visit = agendaItems(page, 'Visita PdV').first();
    const content = await visit.textContent();
    const point = await grabPoint(visit);
    await dragByFinger(page, point, point);
    const grip = page.locator('.agenda-grip');
    await expect(grip).toHaveCount(1);
    await org.clearRequests();
    // Dispatch the events in the page, because Chromium ignores small movements of simulated fingers.
    await (half === 'upper' ? visit : grip).evaluate((element) => {
      const { x, y } = element.getBoundingClientRect();
      const create = (type: string, clientY: number, target = element, identifier = 1) => {
        const place = { clientX: x, clientY, pageX: x, pageY: clientY };
        const changedTouches = [new Touch({ identifier, target, ...place })];
        const touches = type === 'touchend' ? [] : changedTouches;
        const options = { bubbles: true, cancelable: true, touches, changedTouches };
        return new TouchEvent(type, options);
      };
      // Create all events first. Otherwise, the tap would take as long as the page needs to handle them.
      const events = [
        create('touchstart', y),
        // The palm touches the agenda too.
        create('touchstart', y + 200, element.closest<HTMLElement>('full-calendar')!, 2),
        create('touchmove', y + 6),
        create('touchend', y + 6),
      ];
      for (const event of events) event.changedTouches[0].target.dispatchEvent(event);
    });
    await expect(page.locator('page-activity-details')).toBeVisible();
    await tapBack(page);
    await expect(page.locator('page-activity-details')).toHaveCount(0);
    await expect(visit).toHaveText(content!);
    expect((await org.requests()).filter(({ method }) => method === 'PATCH')).toEqual([]);
  });

test('Agenda: if the tablet interrupts a drag, for example because of a call, the visit stays where it was, and a card becomes no visit', async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const visit = agendaItems(page, 'Visita PdV').first();
  const text = (await visit.textContent())!;
  const card = page.locator('.card-to-drag').nth(2);
  await org.clearRequests();
  for (const element of [visit, card]) {
    const target = await slotPoint(page, 4, '09:10');
    await dragByFinger(page, await grabPoint(element), target, 'touchCancel');
    await page.waitForTimeout(600);
  }
  await expect(agendaItems(page, text)).toHaveCount(1);
  await expect(agendaItems(page, '09:10')).toHaveCount(0);
  await expect(page.locator('ion-alert, ion-modal')).toHaveCount(0);
  expect((await org.requests()).filter(({ method }) => method !== 'GET')).toEqual([]);
});

test("Agenda: a visit that a colleague has finished can't be moved", async ({ page, org }) => {
  await openAgenda(page);
  const visit = agendaItems(page, 'Visita PdV').first();
  // Also read the end of the visit, which is hidden if its box is narrow.
  const text = (await visit.textContent())!;
  await org.steer({ changes: { Event: { Velmo_fld_estado__c: '3' } } });
  await org.clearRequests();
  await dragByMouse(page, await grabPoint(visit), await slotPoint(page, 4, '09:10'));
  await accept(page, 'Esta actividad ya se había finalizado. Se queda como estaba.');
  await expect(agendaItems(page, text)).toHaveCount(1);
  // The agenda now knows that the visit is finished, so the user can't even drag it.
  await dragByMouse(
    page,
    await grabPoint(agendaItems(page, text)),
    await slotPoint(page, 4, '09:10'),
  );
  await expect(agendaItems(page, '09:10')).toHaveCount(0);
  expect((await org.requests()).filter(({ method }) => method === 'PATCH')).toEqual([]);
});

test('Agenda: if the card of the same account is dragged onto the calendar on two tablets, only one visit is created', async ({
  takeTablet,
  org,
}) => {
  const tablets = [await takeTablet(), await takeTablet()];
  for (const page of tablets) {
    await openAgenda(page);
    await page.getByText('Ver Recurrencia').click();
  }
  const visitCount = (await org.records('Event')).length;
  const [first, second] = tablets;
  const drop = async (page: Page) => {
    const card = page.locator('.card-to-drag').first();
    await dragByMouse(page, await grabPoint(card), await slotPoint(page, 1, '09:10'));
  };
  const total = await second.locator('.total b').innerText();
  await drop(first);
  await accept(first, 'La visita se ha creado correctamente');
  await drop(second);
  await accept(second, 'Esta visita ya está planificada para el');
  await expect(agendaItems(second, '09:10')).toHaveCount(0);
  await expect(second.locator('.total b')).toHaveText(`${Number(total) - 1}`);
  expect(await org.records('Event')).toHaveLength(visitCount + 1);
});

test('Agenda: a moved visit keeps its new time until the org responds, even if the user leaves the page', async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const visit = agendaItems(page, 'Visita PdV').first();
  const title = await visit.locator('b').innerText();
  const movedVisit = agendaItems(page, `09:10–09:50 ${title}`);
  await org.steer({ answers: [{ match: 'PATCH', hold: true, status: 400 }] });
  await dragByMouse(page, await grabPoint(visit), await slotPoint(page, 0, '09:10'));
  await expect(movedVisit).toHaveCount(1);
  await page.getByRole('button', { name: 'Mis cuentas' }).click();
  await expect(page.locator('page-schedule')).toHaveCount(0);
  await openNextWeek(page);
  await expect(movedVisit).toHaveCount(1);
  await org.release();
  // The org has rejected the change, so the visit returns to its previous time.
  await expect(page.getByText('Error al modificar la visita')).toBeVisible();
  await expect(movedVisit).toHaveCount(0);
});

test('Agenda: is never empty while it changes from one week to the next, and draws each visit only once', async ({
  page,
}) => {
  await openAgenda(page);
  const visits = agendaItems(page, 'Visita PdV');
  await visits.first().waitFor();
  // Count the visits in each frame, from just before the tap, and those that are drawn in this time.
  const counts = page.evaluate(async () => {
    const drawnVisits = new Set<Element>();
    const visitsInFrames: number[] = [];
    const findVisits = () => document.querySelectorAll('.agenda-item');
    const previousVisits = new Set(findVisits());
    new MutationObserver(() => {
      for (const visit of findVisits()) if (!previousVisits.has(visit)) drawnVisits.add(visit);
    }).observe(document, { childList: true, subtree: true });
    while (visitsInFrames.length < 60) {
      visitsInFrames.push(findVisits().length);
      await new Promise(requestAnimationFrame);
    }
    return { visitsInFrames, drawnVisits: drawnVisits.size };
  });
  await page.getByRole('button', { name: 'Semana anterior' }).click();
  const { visitsInFrames, drawnVisits } = await counts;
  expect(visitsInFrames).not.toContain(0);
  expect(drawnVisits).toBe(visitsInFrames.at(-1));
});

test('Agenda: a slow tap opens the visit even if the save of another visit ends meanwhile', async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const visits = agendaItems(page, 'Visita PdV');
  await org.steer({ answers: [{ match: 'PATCH', hold: true }] });
  const response = page.waitForResponse((answer) => answer.request().method() === 'PATCH');
  await dragByMouse(page, await grabPoint(visits.first()), await slotPoint(page, 0, '09:10'));
  const { x, y } = await grabPoint(visits.nth(1));
  await page.mouse.move(x, y);
  await page.mouse.down();
  await org.release();
  await response;
  await page.waitForTimeout(300);
  await page.mouse.up();
  await expect(page.locator('page-activity-details')).toBeVisible();
});

test('Agenda: if the org rejects the new time of a visit after the user has opened another page, the error message names the agenda', async ({
  page,
  org,
}) => {
  // On tablets, Capacitor replaces `document.addEventListener`. Do the same, because the application must
  // find out even then on which page the user has dragged the visit.
  await page.addInitScript(() => {
    const { addEventListener } = document;
    document.addEventListener = (...args: unknown[]) =>
      addEventListener.apply(document, args as never);
  });
  await openAgenda(page);
  await org.steer({ answers: [{ match: 'PATCH', hold: true, status: 400 }] });
  await dragByMouse(
    page,
    await grabPoint(agendaItems(page, 'Visita PdV').first()),
    await slotPoint(page, 0, '09:10'),
  );
  await page.getByRole('button', { name: 'Mis cuentas' }).click();
  await expect(page.locator('page-schedule')).toHaveCount(0);
  await org.release();
  await expect(page.locator('ion-toast')).toContainText('Agenda');
});

test('Agenda: a double tap on an empty hour opens the form for a new activity at this time', async ({
  page,
  org,
}) => {
  await openAgenda(page);
  const syncButton = page.getByRole('button', { name: 'Sincronizar', exact: true }).first();
  await syncButton.click();
  await expect(page.getByText('No hay registros pendientes')).toBeVisible();
  await page.getByRole('button', { name: 'Agenda' }).click();
  // Wait for the end of the page transition, because the test taps at a fixed point of the screen.
  await page.waitForTimeout(600);
  const point = await slotPoint(page, 2, '08:20');
  const tapAt = await createTimedTap(page, point);
  await tapAt(0);
  await tapAt(0.3);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await tapAt(1);
  await tapAt(1.2);
  await page.getByText('Oficina', { exact: true }).click();
  await expect(page.getByLabel('Hora inicio')).toHaveText('08:20');
  await page.getByText('Crear nueva actividad').click();
  await expect(agendaItems(page, '08:20–09:20 Oficina')).toHaveCount(1);
  expect(await lastVisit(org)).toMatchObject({ StartDateTime: await toOrgTime(page, 2, '08:20') });
  // The org has the new activity, so the page "Sincronizar" doesn't list it as unsaved.
  await syncButton.click();
  await expect(page.getByText('No hay registros pendientes')).toBeVisible();
});

test('Agenda: on weekends, the agenda opens with the next week, and the button "Hoy" leads back to that week', async ({
  page,
}) => {
  const period = page.locator('page-schedule').getByText('de enero de 2027');
  const setDay = (day: string) => page.clock.setSystemTime(`${day}T10:00:00`);
  await setDay('2027-01-09');
  await signIn(page, ana.username, ana.password);
  const agendaButton = page.getByRole('button', { name: 'Agenda', exact: true });
  await agendaButton.click();
  await expect(period).toHaveText('11–15 de enero de 2027');
  await expect(page.getByRole('tab', { name: 'Semana', exact: true })).toBeVisible();
  const previousWeekButton = page.getByRole('button', { name: 'Semana anterior' });
  await previousWeekButton.click();
  await expect(period).toHaveText('4–8 de enero de 2027');
  await page.getByText('Hoy', { exact: true }).click();
  await expect(period).toHaveText('11–15 de enero de 2027');

  // If the agenda stays open for days, it moves on to the new week, unless the user has opened another week.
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
  await expect(period).toHaveText('18–22 de enero de 2027');
  await wakeOn('2027-01-25');
  await expect(period).toHaveText('25–29 de enero de 2027');
  await previousWeekButton.click();
  await expect(period).toHaveText('18–22 de enero de 2027');
  await wakeOn('2027-02-01');
  await expect(period).toHaveText('18–22 de enero de 2027');
  await comeBackOn('2027-02-08');
  await expect(period).toHaveText('18–22 de enero de 2027');
});

test('Agenda: the month view shows the current week, and after a change of the month, the week view shows the first week of that month', async ({
  page,
  org,
}) => {
  // Put all visits on one day in the last week of April. This makes the row of that week so high that the
  // current week would be out of sight if the month view were scrolled to its end.
  const day = '2027-04-29T09:00:00.000+0000';
  await org.steer({ changes: { Event: { StartDateTime: day, EndDateTime: day } } });
  await page.clock.setSystemTime('2027-04-23T10:00:00');
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  const agenda = page.locator('page-schedule');
  const show = (view: string) => agenda.getByText(view, { exact: true }).click();
  await show('Mes');
  await expect(agenda.locator('[role=gridcell][data-date="2027-04-23"]')).toBeInViewport();

  // 1 May 2027 is a Saturday, so the month's first working week starts on 3 May.
  await page.getByRole('button', { name: 'Mes siguiente' }).click();
  await show('Semana');
  await expect(agenda.getByText('3–7 de mayo de 2027')).toBeVisible();
  await show('Mes');
  await expect(agenda.getByText('1–31 de mayo de 2027')).toBeVisible();
});

test('Agenda: if visits or alerts could not be downloaded, the page says so and offers a retry', async ({
  page,
  org,
}) => {
  const failedQueries = ['FROM Event', 'FROM Velmo_obj_alertas__c'];
  await org.steer({ answers: failedQueries.map((match) => ({ match, status: 500 })) });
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
  await expect(agendaItems(page, 'Visita PdV').first()).toBeVisible();
  const card = page.locator('.card-to-drag').nth(2);
  await dragByMouse(page, await grabPoint(card), await slotPoint(page, 4, '09:10'));
  await expect(page.getByText('Añadir visita')).toBeVisible();
});
