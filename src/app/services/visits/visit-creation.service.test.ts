import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { pending } from '../../../testing/pending';
import type { AlertChoice } from '../../models/alert';
import type { Event } from '../../models/event';
import { AlertasDataService } from '../data/alertas-data.service';
import { EventDataService } from '../data/event-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { FollowUpService } from '../saving/follow-up.service';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { NotificationsService } from '../screen/notifications.service';
import { ObjetivoResultadoDataService } from './objetivo-resultado-data.service';
import { planningScreens } from './planning-screens';
import { VisitCreationService } from './visit-creation.service';

describe('Visit creation', () => {
  const org = useOrg();
  let visit: Event;
  let outlet: string;

  beforeEach(async () => {
    await org.download();
    const [alerta] = TestBed.inject(AlertasDataService).getAlertas();
    outlet = alerta.Velmo_fld_pdv__c;
    const type = TestBed.inject(RecordTypeDataService).getRecordTypeByDeveloperName(
      'Velmo_rt_visitaPdv',
      'Event',
    )!;
    const segmentation = TestBed.inject(SegmentacionDataService).getSegmentacionByPdv(outlet);
    segmentation.KX_fld_ejecucion__c = 'EC';
    visit = Object.assign(TestBed.inject(EventDataService).createEventObject(), {
      RecordTypeId: type.Id,
      Subject: type.Name,
      // In Madrid, the visit starts after midnight, so its date is 2 March.
      StartDateTime: '2027-03-01T23:20:00.000Z',
      EndDateTime: '2027-03-02T00:00:00.000Z',
      Velmo_fld_estado__c: '1',
      Velmo_fld_cuenta__c: outlet,
      Description: 'Llevar la carta',
    });
  });

  const choices = () =>
    TestBed.inject(AlertasDataService)
      .getAlertas()
      .slice(0, 2)
      .map((alerta, index) => ({ alerta, seleccionada: !index }));

  const create = async (alerts: AlertChoice[] = [], objectives: string[] = []) => {
    const { accountOverview } = planningScreens;
    const service = TestBed.inject(VisitCreationService);
    return !!(await org.completed(service.create(visit, alerts, objectives, accountOverview)));
  };

  it('saves the visit and its objectives, closes the selected alerts and marks the recurring visit to the point of sale as planned', async () => {
    const [selected, unselected] = choices();
    expect(await create([selected, unselected], ['59', '65'])).toBe(true);

    const { Id, Velmo_fld_idVelmo__c } = visit;
    expect(await org.record('Event', Id)).toMatchObject({
      Velmo_fld_idVelmo__c,
      Description: 'Llevar la carta',
      ActivityDate: '2027-03-02',
    });
    const objectives = TestBed.inject(ObjetivoResultadoDataService).objetivos.ofVisit(Id);
    // The selected alert names an objective that the user has chosen too.
    expect(selected.alerta.Velmo_fld_objetivo__c).toBe('59');
    expect(objectives.map((objective) => objective.Velmo_fld_objetivo__c).sort()).toEqual([
      '59',
      '65',
    ]);
    for (const objective of objectives)
      expect(await org.record('Velmo_obj_objetivos__c', objective.Id)).toMatchObject({
        Name: Id,
        Velmo_fld_idVisita__c: Velmo_fld_idVelmo__c,
        Velmo_fld_account__c: outlet,
      });
    expect(await org.record('Velmo_obj_alertas__c', selected.alerta.Id)).toMatchObject({
      Velmo_fld_alertaActiva__c: false,
      Velmo_fld_idVisita__c: Velmo_fld_idVelmo__c,
    });
    expect(await org.record('Velmo_obj_alertas__c', unselected.alerta.Id)).toMatchObject({
      Velmo_fld_alertaActiva__c: true,
    });
    expect(await org.record('Account', outlet)).toMatchObject({
      KX_fld_isRecurrencyPlanned__c: true,
    });
    expect(org.shownMessages).toEqual(['Visita creada correctamente']);
  });

  it('if the visit was created from reminders in the agenda, closes these reminders', async () => {
    const reminders = TestBed.inject(AlertasDataService)
      .getAlertas()
      .filter(({ Velmo_fld_notificacion__c }) => Velmo_fld_notificacion__c.startsWith('Agenda'));
    const [recurring, risk] = ['4', '40'].map((type) =>
      reminders.find((alerta) => alerta.Velmo_fld_tipo__c === type)!,
    );
    const alerts = [recurring, risk].map((alerta) => ({ alerta, seleccionada: true }));
    const service = TestBed.inject(VisitCreationService);
    expect(await org.completed(service.createFromCard(visit, alerts))).toBe(true);
    const answers = [recurring, risk].map(async ({ Id }) => org.record('Velmo_obj_alertas__c', Id));
    expect(await Promise.all(answers)).toMatchObject([
      { Velmo_fld_seleccionarRespuesta__c: null, Velmo_fld_alertaActiva__c: false },
      { Velmo_fld_seleccionarRespuesta__c: '1', Velmo_fld_alertaActiva__c: false },
    ]);
    // The second reminder names no objective, so the visit only gets the objective of the first one.
    expect(risk.Velmo_fld_objetivo__c).toBe('');
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    expect(objetivos.ofVisit(visit.Id)).toMatchObject([
      {
        Velmo_fld_objetivo__c: recurring.Velmo_fld_objetivo__c,
        Velmo_fld_comentarioObjetivo__c: recurring.Velmo_fld_descripcionAlerta__c,
      },
    ]);
    expect(org.shownMessages).toEqual([]);
  });

  it("does not overwrite a colleague's answer to an alert", async () => {
    const notice = TestBed.inject(AlertasDataService)
      .getAlertas()
      .find(({ Velmo_fld_notificacion__c }) => Velmo_fld_notificacion__c === 'Aviso')!;
    const answer = { Velmo_fld_seleccionarRespuesta__c: '2' };
    await org.client.steer({ changes: { Velmo_obj_alertas__c: answer } });
    expect(await create([{ alerta: notice, seleccionada: true }])).toBe(true);
    expect(await org.record('Velmo_obj_alertas__c', notice.Id)).toMatchObject(answer);
  });

  it('creates several visits one after the other, and stops if the org rejects one of them', async () => {
    const service = TestBed.inject(VisitCreationService);
    const visits = [10, 11, 12].map((hour) =>
      service.draftVisit(
        outlet,
        'Velmo_rt_visitaPdv',
        `2027-03-01T${hour}:00:00.000Z`,
        `2027-03-01T${hour}:40:00.000Z`,
      ),
    );
    // The org rejects a visit that ends before it starts.
    visits[1].EndDateTime = '2027-03-01T08:00:00.000Z';
    expect(await service.createPlain(visits, 'Creando visitas...')).toBe(false);
    const [first, ...others] = await org.writes('POST');
    expect(first.body).toEqual({
      RecordTypeId: visits[0].RecordTypeId,
      Subject: 'Visita PdV',
      StartDateTime: '2027-03-01T10:00:00.000Z',
      EndDateTime: '2027-03-01T10:40:00.000Z',
      Velmo_fld_estado__c: '1',
      OwnerId: visits[0].OwnerId,
      Velmo_fld_cuenta__c: outlet,
      Velmo_fld_distribuidor__c: outlet,
      Velmo_fld_idVelmo__c: visits[0].Velmo_fld_idVelmo__c,
    });
    expect(others).toHaveLength(1);
    const events = TestBed.inject(EventDataService);
    expect(visits.map(({ Id }) => !!events.getEventById(Id))).toEqual([true, false, false]);
    expect(org.shownMessages).toEqual([
      expect.stringMatching(/\nVisitas creadas: 1 de 3\.\n.*End date.*\nSi vuelve a agendar/),
    ]);

    visits[1].EndDateTime = '2027-03-01T11:40:00.000Z';
    await org.client.clearRequests();
    expect(await service.createPlain(visits)).toBe(true);
    const sentBodies = (await org.writes('POST')).map(({ body }) => body);
    expect(sentBodies).toMatchObject(
      visits.slice(1).map(({ StartDateTime }) => ({ StartDateTime })),
    );
  });

  it('if a weekly route is scheduled again, creates only those visits that are missing or were annulled', async () => {
    const service = TestBed.inject(VisitCreationService);
    const schedule = () => {
      const hours = ['10', '11', '12'].map(
        (hour) => [`2027-03-01T${hour}:00:00.000Z`, `2027-03-01T${hour}:40:00.000Z`] as const,
      );
      const visits = hours.map((times) =>
        service.draftVisit(outlet, 'Velmo_rt_visitaPdv', ...times),
      );
      return service.createPlain(visits);
    };
    await org.answer('2027-03-01T12:00', { status: 400 });
    expect(await schedule()).toBe(false);
    const events = TestBed.inject(EventDataService);
    const [annulled, finished] = events.getEvents().slice(-2);
    events.noteUpdated(annulled, { Velmo_fld_estado__c: '4' });
    events.noteUpdated(finished, { Velmo_fld_estado__c: '3' });

    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    expect(await schedule()).toBe(true);
    const created = (await org.writes('POST')).map(({ body }) => body);
    expect(created).toMatchObject([
      { StartDateTime: '2027-03-01T10:00:00.000Z' },
      { StartDateTime: '2027-03-01T12:00:00.000Z' },
    ]);
    expect(annulled.Velmo_fld_estado__c).toBe('4');
  });

  it('if the session expires while a weekly route is scheduled, creates only the missing visits after the next sign-in', async () => {
    const service = TestBed.inject(VisitCreationService);
    const hours = ['10', '11', '12'];
    const schedule = () =>
      service.createPlain(
        hours.map((hour) =>
          service.draftVisit(
            outlet,
            'Velmo_rt_visitaPdv',
            `2027-03-01T${hour}:00:00.000Z`,
            `2027-03-01T${hour}:40:00.000Z`,
          ),
        ),
      );
    const countVisits = async () => (await org.client.records('Event')).length;
    const previousCount = await countVisits();
    await org.client.steer({
      answers: [
        // The response to the second visit is lost, and the third visit meets the expired session.
        { match: '2027-03-01T11:00', lose: true },
        { match: '2027-03-01T12:00', status: 401 },
        { match: 'Velmo_fld_idVelmo__c = ', status: 401 },
      ],
    });
    expect(await schedule()).toBe(false);
    expect(await countVisits()).toBe(previousCount + 2);
    // A colleague deletes the first visit.
    const visits = await org.client.records('Event');
    const others = visits.filter(
      ({ StartDateTime }) => StartDateTime !== '2027-03-01T10:00:00.000+0000',
    );
    await org.client.steer({ answers: [], records: { Event: others } });
    await org.download();
    expect(await schedule()).toBe(true);
    expect(await countVisits()).toBe(previousCount + 3);
    // The route is complete now, so scheduling it again creates all its visits again.
    expect(await schedule()).toBe(true);
    expect(await countVisits()).toBe(previousCount + 6);
  });

  it('creates one objective if several reminders name it, and closes all of them', async () => {
    const reminders = TestBed.inject(AlertasDataService)
      .getAlertas()
      .filter(({ Velmo_fld_notificacion__c }) => Velmo_fld_notificacion__c.startsWith('Agenda'))
      .slice(0, 2);
    for (const [index, alerta] of reminders.entries())
      Object.assign(alerta, {
        Velmo_fld_objetivo__c: '65',
        Velmo_fld_descripcionAlerta__c: `Aviso ${index}`,
      });
    const alerts = reminders.map((alerta) => ({ alerta, seleccionada: true }));
    expect(await create(alerts, ['65'])).toBe(true);
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    expect(objetivos.ofVisit(visit.Id)).toMatchObject([
      { Velmo_fld_objetivo__c: '65', Velmo_fld_comentarioObjetivo__c: 'Aviso 0\nAviso 1' },
    ]);
    expect(reminders.map((alerta) => alerta.Velmo_fld_alertaActiva__c)).toEqual([false, false]);
  });

  it.each([
    ['repeats', '1', 1],
    ['gives up', '4', 0],
  ])(
    '%s the steps that an expired session has stopped, if the visit has the state %s at the next sign-in',
    async (_, state, count) => {
      await org.answer('sobjects/Velmo_obj_objetivos__c', { status: 401 });
      expect(await create([], ['59'])).toBe(true);
      const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
      expect(objetivos.ofVisit(visit.Id)).toEqual([]);
      expect(pending()).toEqual([expect.stringContaining('Actividad: ')]);
      const changes = { Event: { Velmo_fld_estado__c: state } };
      await org.client.steer({ answers: [], changes });
      await org.download();
      await TestBed.inject(FollowUpService).repeatInterrupted();
      expect(objetivos.ofVisit(visit.Id)).toHaveLength(count);
      expect(pending()).toEqual([]);
    },
  );

  it('after creating a visit, retries failed steps, such as closing its alerts, if the user agrees', async () => {
    const reasons = ['Objetivo inactivo', 'Cuenta de otro gestor', 'Objetivo inactivo'];
    const rejectedRequests = [
      'POST Velmo_obj_objetivos__c',
      'PATCH Account',
      'PATCH Velmo_obj_alertas__c',
    ];
    await org.client.steer({
      answers: ['sobjects/Velmo_obj_objetivos__c', 'sobjects/Account', 'Velmo_obj_alertas__c/'].map(
        (match, index) => ({ match, status: 400, body: [{ message: reasons[index] }], times: 1 }),
      ),
    });
    expect(await create(choices(), ['65'])).toBe(true);
    expect(org.shownMessages).toEqual([
      'Visita creada correctamente',
      expect.stringMatching(
        /No se ha podido completar lo siguiente: .*\n(Objetivo inactivo\n|Cuenta de otro gestor\n){2}¿Desea/,
      ),
    ]);
    const sent = (await org.writes()).map(({ method, url, status }) => ({
      request: `${method} ${url.split('/sobjects/')[1].split('/')[0]}`,
      status,
    }));
    for (const request of rejectedRequests)
      expect(
        sent.filter((entry) => entry.request === request && entry.status === 400),
      ).toHaveLength(1);
    const accepted = sent.filter(({ status }) => status !== 400).map(({ request }) => request);
    expect(accepted.sort()).toEqual([
      'PATCH Account',
      'PATCH Velmo_obj_alertas__c',
      'POST Event',
      'POST Velmo_obj_objetivos__c',
      'POST Velmo_obj_objetivos__c',
    ]);
  });

  it.each([
    ["asks only once if the user doesn't want to retry", 400, 1],
    ['does not offer a retry if the session has expired', 401, 0],
  ])(
    "if the recurring visit to the point of sale can't be marked as planned: %s",
    async (_, status, questions) => {
      const askForRetry = vi.fn().mockResolvedValue(false);
      Object.assign(TestBed.inject(NotificationsService), { askForRetry });
      await org.answer('sobjects/Account', { status });
      expect(await create()).toBe(true);
      expect(askForRetry).toHaveBeenCalledTimes(questions);
      expect(org.shownMessages.some((text) => text.includes('inicie sesión de nuevo'))).toBe(
        !questions,
      );
    },
  );

  it.each(Object.entries(failures))(
    "saves no objectives and closes no alerts if the visit can't be created: %s",
    async (_, rule) => {
      await org.answer('sobjects/Event', rule);
      const alerts = choices();
      expect(await create(alerts, ['59'])).toBe(false);
      expect(org.shownMessages).toEqual([
        'Aviso: Algo ha salido mal cuando se intentaba crear la visita',
      ]);
      expect(await org.writes('POST')).toHaveLength(1);
      expect(TestBed.inject(EventDataService).getEventById(visit.Id)).toBeUndefined();
      expect(alerts[0].alerta.Velmo_fld_alertaActiva__c).toBe(true);
    },
  );

  it('if the user deletes a text after a lost response, the retry deletes it in the org too', async () => {
    await org.client.steer({
      answers: [
        { match: 'sobjects/Event', lose: true, times: 1 },
        { match: 'query', drop: true, times: 1 },
      ],
    });
    expect(await create()).toBe(false);
    visit.Description = '';
    expect(await create()).toBe(true);
    expect(await org.writes('POST')).toHaveLength(1);
    expect(await org.record('Event', visit.Id)).toMatchObject({ Description: null });
  });

  it('tells the user and sends nothing if there is no connection', async () => {
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    expect(await create()).toBe(false);
    expect(org.shownMessages.at(-1)).toBe(
      'Aviso: Debes tener conexión para poder crear una nueva visita.',
    );
    expect(await org.client.requests()).toEqual([]);
  });
});
