import { differenceInCalendarISOWeeks, format, set, setISODay } from 'date-fns';
import type { OrgClient } from '../org/client';
import { demoUsers } from '../org/data/organisation';
import { agendaItems, openNextWeek, openVisit } from './calendar';
import { accept, choose, expect, go, signIn, signOut, test } from './fixtures';
import { campaignsPanel, chooseCampaign, visit as saves } from './saves/visit';

const [ana, luis] = demoUsers;
/**
 * Time at which the tests run: Wednesday at 9:00 in the current week. On a weekend, the agenda would show the
 * next week instead of the current one. At 9:00, it is the same day in the time zones of the tablet and of
 * this machine.
 */
const now = set(setISODay(new Date(), 3), { hours: 9, minutes: 0 });
const [today, sunday] = [now, setISODay(now, 7)].map((date) => format(date, 'yyyy-MM-dd'));

/**
 * Messages about what is missing to finish a visit, in the order in which the application checks these
 * things.
 */
const closingErrors = [
  'Fecha fuera de horario comercial',
  'Debe seleccionar el perfil contestando a las preguntas del barómetro',
  'Debe seleccionar el canal contestando a las preguntas del segmentador',
  "Debes seleccionar un resultado para el objetivo 'Visita al Bar'",
  "Debes seleccionar un resultado para el objetivo 'VEDRA MAYOR'",
  'Debe añadir un resultado antes de finalizar la actividad',
  'es necesario completar los datos del cliente con su mail',
  'es necesario crear un contacto para este cliente',
];

/**
 * Plans one visit for each of the messages in `closingErrors`, called "Parada 0", "Parada 1" and so on. Each
 * visit causes the message with its number, because everything that is checked earlier is complete. Returns
 * the IDs of the visits.
 */
async function planVisits(org: OrgClient): Promise<unknown[]> {
  const events = await org.records('Event');
  const owner = (await org.records('User')).find(({ Username }) => Username === ana.username)!;
  const visits = events
    .filter(
      ({ OwnerId, Subject, StartDateTime }) =>
        OwnerId === owner['Id'] &&
        Subject === 'Visita PdV' &&
        differenceInCalendarISOWeeks(String(StartDateTime), now) === 1,
    )
    .slice(0, closingErrors.length);
  const ids = visits.map(({ Id }) => Id);
  const accounts = visits.map(({ Velmo_fld_cuenta__c }) => Velmo_fld_cuenta__c);
  const goals = ids.map((Name, index) => ({
    Name,
    objectives: index < 5 ? ['59', '58'] : ['61'],
    results: { 4: ['59'], 6: ['61'], 7: ['61'] }[index] ?? [],
  }));
  await org.steer({
    records: {
      Event: events.map((event) => {
        const index = visits.indexOf(event);
        if (index < 0) return event;
        const nextVisit = { Velmo_fld_fechaProximaVisita__c: index ? null : sunday };
        return { ...event, Subject: `Parada ${index}`, ...nextVisit };
      }),
      KX_obj_segmentacion__c: accounts.map((account, index) => ({
        KX_fld_pdv__c: account,
        KX_fld_ejecucion__c: 'EC',
        KX_fld_perfil__c: index < 2 ? null : 'MIXTO',
        KX_fld_canal__c: index < 3 ? null : 'CH1',
      })),
      Velmo_obj_objetivos__c: goals.flatMap(({ Name, objectives }) =>
        objectives.map((code) => ({ Id: Name + code, Name, Velmo_fld_objetivo__c: code })),
      ),
      Velmo_obj_resultados__c: goals.flatMap(({ Name, results }) =>
        results.map((code) => ({
          Name,
          Velmo_fld_objetivo__c: Name + code,
          Velmo_fld_objetivos__c: code,
        })),
      ),
      Contact: [{ AccountId: accounts[6], FirstName: 'Sin', LastName: 'Correo' }],
      Velmo_cmt_fechaValidContactoVisita__mdt: [
        { Velmo_fld_fechaDesde__c: today, Velmo_fld_fechaHasta__c: today },
      ],
    },
  });
  return ids;
}

test('Finishing a visit: the user is told what is missing, and the org closes the visit and its objectives', async ({
  page,
  org,
}) => {
  const ids = await planVisits(org);
  await page.clock.setSystemTime(now);
  await signIn(page, ana.username, ana.password);
  await openNextWeek(page);
  const finishButton = page.getByRole('button', { name: 'Finalizar' });
  for (const [index, message] of closingErrors.entries()) {
    await agendaItems(page, `Parada ${index}`).click();
    await finishButton.click();
    await expect(page.getByText(message)).toBeVisible();
    // The first message is a toast, which closes by itself.
    if (index) await accept(page, message);
    if (index < closingErrors.length - 1) await page.getByText('Volver a Agenda').click();
  }

  // Only a contact is missing to finish the last visit. The user can add it immediately.
  for (const [field, text] of [
    ['Nombre', 'Irene'],
    ['Apellidos', 'Sanz'],
    ['Email', 'irene@sol.example'],
  ])
    await page.getByLabel(field).fill(text);
  await choose(page, 'Cargo', 'Encargado');
  await page.getByText('Guardar').click();
  await expect(page.locator('crear-contacto-modal')).toHaveCount(0);
  await finishButton.click();
  await accept(page, '¿Esta seguro de que desea finalizar la visita?');

  // The agenda shows the finished visit in a paler colour than planned ones.
  await expect(page).toHaveURL('/agenda');
  await expect(agendaItems(page, 'Parada 0')).toHaveClass(/dark/);
  await expect(agendaItems(page, 'Parada 7')).not.toHaveClass(/dark/);

  const visits = (await org.records('Event')).filter(({ Id }) => ids.includes(Id));
  expect(visits.map((visit) => visit['Velmo_fld_estado__c']).sort()).toEqual([
    ...Array(7).fill('1'),
    '3',
  ]);
  const closedVisit = visits.find(({ Id }) => Id === ids[7])!;
  expect(closedVisit).toMatchObject({
    Velmo_fld_estado__c: '3',
    Velmo_fld_fechaHoraCierre__c: today,
  });
  // The objectives are closed in the background, after the visit.
  const findClosedObjectives = async () =>
    (await org.records('Velmo_obj_objetivos__c')).filter(
      (objective) => objective['Velmo_fld_estado__c'],
    );
  await expect.poll(findClosedObjectives).toEqual([
    expect.objectContaining({
      Name: ids[7],
      Velmo_fld_estado__c: '3',
      Velmo_fld_fechaDeCreacion__c: closedVisit['StartDateTime'],
      Velmo_fld_fechaDeCierre__c: today,
    }),
  ]);
  expect((await org.records('Contact')).at(-1)).toMatchObject({
    AccountId: closedVisit['Velmo_fld_cuenta__c'],
    Email: 'irene@sol.example',
    Velmo_fld_cargo__c: '2',
  });
});

for (const user of demoUsers)
  test(`Visit of a ${user.profile} user: the org gets the objective, result and campaign, and closes the visit`, async ({
    page,
    org,
  }) => {
    await page.clock.setSystemTime(now);
    const [type, objective] =
      user.profile === 'PRO QVR'
        ? ['Velmo_rt_visitaPromotorBH', 'Presentar novedades']
        : ['Velmo_rt_visitaPdv', 'Visita al Bar'];
    const recordType = (await org.records('RecordType')).find(
      ({ DeveloperName, SobjectType }) => DeveloperName === type && SobjectType === 'Event',
    )!;
    const owner = (await org.records('User')).find(({ Username }) => Username === user.username)!;
    const visit = (await org.records('Event')).find(
      ({ OwnerId, StartDateTime, RecordTypeId }) =>
        OwnerId === owner['Id'] &&
        RecordTypeId === recordType['Id'] &&
        format(String(StartDateTime), 'yyyy-MM-dd') === today,
    )!;
    const account = (await org.records('Account')).find(
      ({ Id }) => Id === visit['Velmo_fld_cuenta__c'],
    )!;
    await org.steer({
      records: {
        Event: [{ ...visit, Velmo_fld_estado__c: '1' }],
        Velmo_obj_objetivos__c: [],
        Contact: [{ AccountId: account['Id'], Email: 'sol@bar.example' }],
        KX_obj_segmentacion__c: (await org.records('KX_obj_segmentacion__c')).map((row) => ({
          ...row,
          KX_fld_perfil__c: 'MIXTO',
          KX_fld_canal__c: 'CH1',
        })),
      },
    });
    await signIn(page, user.username, user.password);
    await page.locator('app-week-panel .visits').getByText(String(account['Name'])).click();

    const objectives = page.locator('app-objectives-panel');
    await page.getByText('Añadir objetivo', { exact: true }).click();
    await expect(objectives.locator('summary').first()).toBeVisible();
    for (const category of await objectives.locator('summary').all()) await category.click();
    await objectives.getByText(objective).click();
    await objectives.getByText('Guardar', { exact: true }).click();
    await page.getByText('VER RESULTADO').click();
    await choose(page, /^Resultado/, 'Hecho');
    const form = objectives.locator('app-result-form');
    await form.getByLabel('Comentario').fill('Lo prueba en mayo');
    await expect(page.locator('app-objetivos-resultados h3')).toContainText('Sin guardar');
    await form.getByText('Guardar').click();
    await expect(page.getByRole('heading', { name: 'Objetivo 1, con resultados' })).toBeVisible();

    await page.getByRole('button', { name: 'Campañas', exact: true }).click();
    const campaigns = page.locator('app-campaigns-panel');
    await campaigns.locator('ion-checkbox').first().click();
    await campaigns.getByText('Guardar').click();
    await expect(page.getByText('ACCEDER A CAMPAÑA')).toBeVisible();

    await page.getByRole('button', { name: 'Finalizar' }).click();
    await page.locator('ion-alert').getByText('Aceptar').click();
    await expect(page).toHaveURL('/agenda');

    const closedFields = { Velmo_fld_estado__c: '3', Velmo_fld_fechaHoraCierre__c: today };
    expect(await org.records('Event')).toEqual([expect.objectContaining(closedFields)]);
    // The objective is closed in the background, after the visit.
    const findObjective = async () => (await org.records('Velmo_obj_objetivos__c'))[0];
    const closedObjective = { Name: visit['Id'], Velmo_fld_estado__c: '3' };
    await expect.poll(findObjective).toMatchObject(closedObjective);
    expect((await org.records('Velmo_obj_resultados__c')).at(-1)).toMatchObject({
      Name: visit['Id'],
      Velmo_fld_objetivo__c: (await findObjective())['Id'],
      Velmo_fld_comentarioResultado__c: 'Lo prueba en mayo',
    });
    expect((await org.records('Velmo_obj_Campanias__c')).at(-1)).toMatchObject({
      Velmo_fld_pdv__c: account['Id'],
      Velmo_fld_idVisitaSalesforce__c: visit['Id'],
    });
  });

test('Visit page: opens with its first tab, but if the user goes back to the page, the previously selected tab is still open', async ({
  page,
}) => {
  await page.clock.setSystemTime(now);
  await signIn(page, ana.username, ana.password);
  // Wait until the home page shows the visits of this day. The application may have started on another day.
  await expect(page.locator('app-week-panel [aria-current] b')).toHaveText(`${now.getDate()}`);
  const visits = page.locator('app-week-panel .visits button');
  const visit = visits.filter({ hasText: 'Visita PdV' }).first();
  const account = await visit.locator('b').innerText();
  await visit.click();
  await expect(page).toHaveURL(/activity-details/);
  const address = page.url();
  const history = page.getByRole('tab', { name: 'Histórico de visitas' });
  const leaveForAgenda = async () => {
    await history.click();
    await page.getByRole('button', { name: 'Agenda', exact: true }).click();
    await expect(page).toHaveURL('/agenda');
  };
  await leaveForAgenda();
  await agendaItems(page, account).click();
  await expect(page).toHaveURL(address);
  await expect(history).toHaveAttribute('aria-selected', 'false');

  await leaveForAgenda();
  await page.goBack();
  await expect(history).toHaveAttribute('aria-selected', 'true');
});

test('Visit page: fits a small screen, and names the point of sale on every tab', async ({
  page,
  org,
}) => {
  await page.setViewportSize({ width: 912, height: 600 });
  // September has the longest name.
  const figures = { respuesta: { codigoRespuesta: '200' }, numeroPorcentaje: 66.667, mes: 9 };
  const body = JSON.stringify(JSON.stringify(figures));
  await org.steer({ answers: [{ match: 'vision360', status: 200, body }] });
  await signIn(page, ana.username, ana.password);
  await openVisit(page);
  const visit = page.locator('page-activity-details');
  await expect(visit.getByText('VOLUMEN (SEPTIEMBRE)')).toBeVisible();
  const card = (await visit.locator('.figures').boundingBox())!;
  const ring = (await visit.locator('app-ring').boundingBox())!;
  const churn = (await visit.getByText('TASA DE FUGA').boundingBox())!;
  for (const { x, width } of [ring, churn]) expect(x + width).toBeLessThan(card.x + card.width);
  expect(card.x + card.width).toBeLessThan(912);
  const detail = (await visit.getByText('VER DETALLE').first().boundingBox())!;
  const result = (await visit.getByText('VER RESULTADO').first().boundingBox())!;
  expect(result.x - detail.x - detail.width).toBeGreaterThan(8);

  const name = (await visit.locator('app-outlet-card h2').innerText()).replace(/ \d+$/, '');
  for (const tab of ['Histórico de visitas', 'Notas de la visita']) {
    await visit.getByRole('tab', { name: tab }).click();
    await expect(visit.locator('ion-title')).toHaveText(name);
  }
  await go(page, page.url().replace('activity-details', 'account-historico-detalle'));
  await expect(page.locator('page-account-historico-detalle ion-title')).toHaveText(name);
});

test('Visit page: text is saved even if the user goes back while typing', async ({ page, org }) => {
  await signIn(page, ana.username, ana.password);
  await openVisit(page, 'Visita al Distribuidor');
  await page.getByLabel('Descripción').fill('Revisar la ruta');
  await page.goBack();
  await expect
    .poll(async () => (await org.records('Event')).filter(({ Description }) => Description))
    .toHaveLength(1);
});

test('Finishing a meeting: unsaved answers are saved before the meeting is closed', async ({
  page,
  org,
}) => {
  await page.clock.setSystemTime(now);
  await signIn(page, luis.username, luis.password);
  await openVisit(page, 'Reunión de Cierre');
  await page.getByLabel('Otros').fill('Ruta nueva');
  await page.getByRole('button', { name: 'Finalizar' }).click();
  await page.locator('ion-alert').getByText('Aceptar').click();
  await expect(page).toHaveURL('/agenda');
  expect((await org.records('Velmo_obj_complementarioVisitas__c')).at(-1)).toMatchObject({
    Velmo_fld_otrosCierreDistr__c: 'Ruta nueva',
  });
});

/**
 * Titles of the test cases in `e2e/saves/visit.ts` that the tests below repeat after a colleague has deleted
 * the visit: one case for each part of the visit page.
 */
const testedSaves = [
  'Changing the description of a visit',
  'Adding a result to an objective',
  'Changing the result of an objective',
  'Adding a result to a visit of type "Despacho"',
  'Changing a note of a visit',
];
for (const { title, user, open, save, countRecords } of saves.filter(({ title: name }) =>
  testedSaves.includes(name),
))
  test(`${title} fails if a colleague has deleted the visit, and the user returns to the agenda`, async ({
    page,
    org,
  }) => {
    await page.clock.setSystemTime(now);
    await signIn(page, user.username, user.password);
    await open(page);
    const [, id] = /id=(\w+)/.exec(page.url())!;
    const otherVisits = (await org.records('Event')).filter(({ Id }) => Id !== id);
    await org.steer({ records: { Event: otherVisits } });
    const previousCount = await countRecords(org);
    await save(page);
    await expect(page.getByText(/ya no existe/i)).toHaveCount(1);
    await expect(page).toHaveURL('/agenda');
    await expect(page.locator('ion-modal')).toHaveCount(0);
    expect(await countRecords(org)).toBe(previousCount);
    await go(page, '/sincro');
    await expect(page.getByText('No hay registros pendientes de sincronizar')).toBeVisible();
  });

test("Campaigns: the user can add one after another user's session, and after their own session has expired", async ({
  page,
  org,
}) => {
  const saveButton = campaignsPanel(page).getByText('Guardar');
  await signIn(page, luis.username, luis.password);
  await openNextWeek(page);
  await signOut(page);
  await signIn(page, ana.username, ana.password);
  await openVisit(page);
  await chooseCampaign(page);
  await org.steer({ revokeTokens: true });
  await saveButton.click();
  await page.getByText('Iniciar sesión').click();
  await expect(page).toHaveURL('/login');

  await signIn(page, ana.username, ana.password);
  await openVisit(page);
  await page.getByRole('button', { name: 'Campañas', exact: true }).click();
  await expect(campaignsPanel(page).getByRole('checkbox', { checked: true })).toHaveCount(1);
  await saveButton.click();
  await expect(page.getByText('ACCEDER A CAMPAÑA')).toBeVisible();
});
