import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ContactDataService } from '../../../services/data/contact-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { EventsService } from '../../../services/screen/events.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { Stores } from '../../../services/screen/stores';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import {
  visitPageRules,
  type ClosingState,
} from '../../../services/visits/visit-closing/closing-rules';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { ObjectiveDraftsService } from '../../../services/visits/visit-objectives/objective-drafts.service';
import { ObjectiveCommentsService } from '../../../services/visits/visit-objectives/objective-comments.service';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { VisitChecklistService } from '../activity-general-info/visit-checklist/visit-checklist.service';
import { FeedbackFormService } from '../activity-information/feedback-form/feedback-form.service';
import { OtherTopicsService } from '../activity-information/other-topics/other-topics.service';
import { VisitClosingService } from './visit-closing.service';

describe('Closing a visit', () => {
  const org = useOrg();
  let visit: Event;

  beforeEach(async () => {
    await org.download();
    vi.stubEnv('TZ', 'Europe/Madrid');
    // The tests run at 00:30 on a Tuesday in Madrid, when it is still Monday in UTC.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-02T00:30:00+01:00') });
    const goals = TestBed.inject(ObjetivoResultadoDataService);
    visit = TestBed.inject(EventDataService)
      .getEvents()
      .find(
        (event) =>
          event.Subject === 'Visita PdV' &&
          event.Velmo_fld_estado__c === '1' &&
          event.Velmo_fld_idVelmo__c &&
          goals.objetivos.of(event).length > 1,
      )!;
    // One of the objectives refers to the visit by the ID that Velmo has given it, not by the org's ID, as if
    // the visit and the objective had been planned together.
    const [first, second] = goals.objetivos.of(visit);
    goals.objetivos.noteUpdated(first, { Name: visit.Velmo_fld_idVelmo__c });
    for (const objective of [first, second])
      goals.objetivos.noteUpdated(objective, { Velmo_fld_objetivo__c: '61' });
    goals.resultados.set([
      { Name: visit.Id, Velmo_fld_objetivo__c: first.Id, Velmo_fld_objetivos__c: '61' },
    ]);
    segment(completeSegmentation);
    TestBed.inject(ContactDataService).set([
      { AccountId: visit.Velmo_fld_cuenta__c, Email: 'sol@bar.es' },
    ]);
  });
  afterEach(() => {
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });

  const completeSegmentation = {
    KX_fld_ejecucion__c: 'EC',
    KX_fld_perfil__c: 'MIXTO',
    KX_fld_canal__c: 'CH1',
  };
  /** Period in which a visit can only be finished if the point of sale has a contact with an email address. */
  const today = { Velmo_fld_fechaDesde__c: '2027-03-02', Velmo_fld_fechaHasta__c: '2027-03-02' };
  const segment = (changes: object) =>
    Object.assign(
      TestBed.inject(SegmentacionDataService).getSegmentacionByPdv(visit.Velmo_fld_cuenta__c),
      changes,
    );
  const onDue = vi.fn();
  const close = (state: ClosingState, id = visit.Id) =>
    org.completed(TestBed.inject(VisitClosingService).close(id, state, visitPageRules, onDue));
  const account = () =>
    TestBed.inject(AccountDataService).getAccountById(visit.Velmo_fld_cuenta__c)!;

  it.each(['3', '4'] as const)(
    'saves the state %s in the visit and its objectives, together with unsaved texts and comments',
    async (state) => {
      TestBed.inject(VisitEditsService).updateDraft(visit.Id, { Description: 'Pide otra carta' });
      // The user has typed a comment on an objective, but the comment is not saved yet.
      const comments = TestBed.inject(ObjectiveCommentsService);
      const [commented] = TestBed.inject(ObjetivoResultadoDataService).objetivos.of(visit);
      comments.updateDraft(commented, 'A las once');
      expect(await close(state)).toBe(true);
      expect(commented.Velmo_fld_comentarioObjetivo__c).toBe('A las once');
      await org.client.clearRequests();
      await comments.save(commented);
      expect(await org.writes('PATCH')).toEqual([]);
      const closed = { Velmo_fld_estado__c: state, Velmo_fld_fechaHoraCierre__c: '2027-03-02' };
      expect(visit).toMatchObject(closed);
      expect(await org.record('Event', visit.Id)).toMatchObject({
        ...closed,
        Description: 'Pide otra carta',
      });
      const objectives = TestBed.inject(ObjetivoResultadoDataService).objetivos.of(visit);
      expect(objectives.length).toBeGreaterThan(1);
      for (const objective of objectives) {
        const report = {
          Velmo_fld_estado__c: state,
          Velmo_fld_fechaDeCreacion__c: visit.StartDateTime,
          Velmo_fld_fechaDeCierre__c: '2027-03-02',
        };
        expect(objective).toMatchObject(report);
        expect(await org.record('Velmo_obj_objetivos__c', objective.Id)).toMatchObject(report);
      }
      expect(org.shownMessages).toHaveLength(1);
    },
  );

  it.each([
    ['Friday', '2027-03-05T09:00:00.000Z', true],
    ['Saturday', '2027-03-06T09:00:00.000Z', false],
  ])(
    'refreshes the list of points of sale that are due for a visit even if the user cancels, unless the visit is on a weekend: %s',
    async (...row) => {
      const [, StartDateTime, isNotified] = row;
      Object.assign(visit, { StartDateTime });
      const posted: unknown[] = [];
      TestBed.inject(EventsService).event.subscribe((event) => posted.push(event));
      vi.spyOn(TestBed.inject(NotificationsService), 'showAlert').mockResolvedValue(false);
      expect(await close('3')).toBe(false);
      expect(posted).toEqual(isNotified ? [{ eventName: 'draggablesEvent' }] : []);
    },
  );

  it('is possible only if the contacts of the point of sale have been downloaded', async () => {
    const contacts = TestBed.inject(ContactDataService);
    const storedContacts = contacts.getContacts().map((contact) => ({ ...contact }));
    contacts.clear();
    const read = vi.fn(async () => contacts.set(storedContacts)).mockRejectedValueOnce(new Error());
    TestBed.inject(DownloadsService).noteFailure('contacts', read);
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual(['No se han podido descargar los contactos.']);
    expect(await org.writes('PATCH')).toEqual([]);
    expect(await close('3')).toBe(true);
  });

  it('sends nothing if a colleague has already finished the visit', async () => {
    const colleagueChanges = {
      Velmo_fld_estado__c: '3',
      Velmo_fld_fechaHoraCierre__c: '2027-03-01',
    };
    await org.client.steer({ changes: { Event: colleagueChanges } });
    expect(await close('4')).toBe(false);
    expect(org.shownMessages.at(-1)).toContain('Esta actividad ya se había finalizado');
    expect(visit).toMatchObject(colleagueChanges);
    expect(await org.writes('PATCH')).toEqual([]);
  });

  it('also closes objectives that colleagues have added, and skips objectives that they have deleted', async () => {
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    const [deletedId, ...remainingIds] = objetivos.of(visit).map(({ Id }) => Id);
    const rows = await org.client.records(objetivos.apiName);
    const others = rows.filter(({ Id }) => Id !== deletedId);
    const added = { Id: 'added', Name: visit.Id, Velmo_fld_estado__c: '1' };
    await org.client.steer({ records: { [objetivos.apiName]: [...others, added] } });
    expect(await close('4')).toBe(true);
    expect(new Set(objetivos.of(visit).map(({ Id }) => Id))).toEqual(
      new Set([...remainingIds, 'added']),
    );
    expect(await org.record(objetivos.apiName, 'added')).toMatchObject({
      Velmo_fld_estado__c: '4',
      Velmo_fld_fechaDeCierre__c: '2027-03-02',
    });
    expect(objetivos.getRecordsToSync()).toEqual([]);
  });

  it('removes the visit and its unsaved changes from the tablet if a colleague has deleted the visit', async () => {
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    const [commented, withDraft] = objetivos.of(visit);
    objetivos.noteRefused(withDraft, 'update');
    TestBed.inject(VisitEditsService).updateDraft(visit.Id, { Description: 'Pide otra carta' });
    TestBed.inject(ObjectiveCommentsService).updateDraft(commented, 'A las once');
    TestBed.inject(VisitObjectivesService).updateResultDraft(withDraft, {
      Velmo_fld_resultado__c: '181',
    });
    TestBed.inject(VisitChecklistService).updateDraft(visit.Id, { comentarios: 'Todo bien' });
    const rows = await org.client.records('Event');
    await org.client.steer({ records: { Event: rows.filter(({ Id }) => Id !== visit.Id) } });

    const pendingRows = () => [
      ...TestBed.inject(Stores).getUnsavedInput(),
      ...objetivos.getRecordsToSync(),
    ];
    expect(pendingRows()).toHaveLength(5);
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual(['La visita ya no existe: alguien la ha eliminado.']);
    expect(pendingRows()).toEqual([]);
    expect(TestBed.inject(EventDataService).getEvents()).not.toContain(visit);
    expect(await org.writes()).toEqual([]);
  });

  it.each([
    ['other visit later today', '2027-03-02T17:00:00.000+0000', 'Velmo_rt_visitaPdv', 0],
    [
      'other visit yesterday, which was never closed',
      '2027-03-01T17:00:00.000+0000',
      'Velmo_rt_visitaPdv',
      1,
    ],
    [
      'other visit next week, but a virtual one',
      '2027-03-09T17:00:00.000+0000',
      'Velmo_rt_visitaTelematica',
      1,
    ],
    [
      "other visit next week, but a promoter's",
      '2027-03-09T17:00:00.000+0000',
      'Velmo_rt_visitaPromotorBH',
      1,
    ],
  ] as const)(
    'makes the point of sale due for a visit again, unless another visit in person is planned from today on: %s',
    async (_, StartDateTime, type, times) => {
      const rows = await org.client.records('Event');
      const { Id: _id, ...visitFields } = rows.find(({ Id }) => Id === visit.Id)!;
      const RecordTypeId = TestBed.inject(RecordTypeDataService).getRecordTypeByDeveloperName(
        type,
        'Event',
      )!.Id;
      const planned = { ...visitFields, Id: 'planned', StartDateTime, RecordTypeId };
      await org.client.steer({ records: { Event: [...rows, planned] } });
      // The other planned visit is also in the in-memory store, as if the user had planned it on this tablet.
      TestBed.inject(EventDataService).append([planned]);
      onDue.mockClear();
      expect(await close('4')).toBe(true);
      const sent = (await org.writes('PATCH')).filter(({ url }) => url.includes('/Account/'));
      expect([sent.length, onDue.mock.calls.length]).toEqual([times, times]);
    },
  );

  it("is refused while the visit's page shows invalid hours", async () => {
    const { inputErrors } = TestBed.inject(VisitEditsService);
    inputErrors.update(visit.Id, { message: 'Fecha fuera de horario comercial' });
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual(['Fecha fuera de horario comercial']);
    inputErrors.forget(visit.Id);
    expect(await close('3')).toBe(true);
  });

  it('is refused if a form has an error, without asking the user for confirmation first', async () => {
    const form = TestBed.inject(FeedbackFormService);
    const showAlert = vi.spyOn(TestBed.inject(NotificationsService), 'showAlert');
    const field = document.createElement('div');
    field.innerHTML = '<p class="ion-page-hidden"><i class="wrong"><input></i></p>';
    field.innerHTML += '<i class="wrong"><input id="score"></i>';
    document.body.append(field);
    form.updateDraft(visit.Id, { prepararRuta: '7' });
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual([expect.stringContaining('un número del 1 al 4')]);
    expect([showAlert.mock.calls, document.activeElement?.id]).toEqual([[], 'score']);
    field.remove();
  });

  it('is refused while a new result is unsaved', async () => {
    const objectives = TestBed.inject(VisitObjectivesService);
    const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
    const [objective] = objetivos.of(visit);
    const saved = resultados.list().map((result) => ({ ...result }));
    // Remove all saved results, to check that the user sees no message about missing results.
    resultados.set([]);
    const posted: unknown[] = [];
    TestBed.inject(EventsService).event.subscribe((event) => posted.push(event));
    objectives.updateResultDraft(objective, { Velmo_fld_resultado__c: '181' });
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual([expect.stringContaining('un resultado sin guardar')]);
    const form = { objetivo: objective, showPanelResultado: true };
    expect(posted.at(-1)).toMatchObject({ eventName: 'clickMenuObjetivos', ...form });
    objectives.discardResultDraft(objective);
    resultados.set(saved);
    expect(await close('3')).toBe(true);
  });

  it('asks once whether to annul the visit if the org does not accept all input, and discards the rest only after the visit was annulled', async () => {
    TestBed.inject(VisitEditsService).updateDraft(visit.Id, { Description: 'Pide otra carta' });
    TestBed.inject(OtherTopicsService).updateDraft(visit.Id, 'Quiere una terraza');
    TestBed.inject(VisitChecklistService).updateDraft(visit.Id, { comentarios: 'Todo bien' });
    const [objective] = TestBed.inject(ObjetivoResultadoDataService).objetivos.of(visit);
    TestBed.inject(ObjectiveCommentsService).updateDraft(objective, 'A las once');
    const failures = [
      { match: 'Pide otra carta', status: 503 },
      { match: 'Quiere una terraza', status: 400, body: [{ message: 'Texto no permitido' }] },
      { match: 'postCheck', drop: true },
      { match: 'A las once', status: 400, body: [{ message: 'Texto no permitido' }] },
    ];
    await org.client.steer({ answers: failures });
    const confirmLoss = vi.spyOn(TestBed.inject(NotificationsService), 'confirmLoss');

    confirmLoss.mockResolvedValueOnce(true).mockResolvedValueOnce(false);
    expect(await close('4')).toBe(false);
    expect(pending()).toHaveLength(4);
    expect(visit.Velmo_fld_estado__c).toBe('1');

    confirmLoss.mockClear().mockResolvedValue(true);
    await org.client.steer({ answers: [...failures, { match: 'estado__c":"4', drop: true }] });
    expect(await close('4')).toBe(false);
    expect(pending()).toHaveLength(4);

    confirmLoss.mockClear();
    org.shownMessages.length = 0;
    await org.client.steer({ answers: failures });
    expect(await close('4')).toBe(true);
    expect(confirmLoss.mock.calls.map(([, message]) => message)).toEqual([
      expect.stringContaining('¿Seguro que quieres anular la actividad?'),
      expect.stringMatching(/^No se ha podido guardar todo .*\nTexto no permitido$/),
    ]);
    expect(org.shownMessages).toEqual([]);
    expect(pending()).toEqual([]);
  });

  it('is refused if a colleague finishes the visit while the user is asked whether to annul it without all input', async () => {
    TestBed.inject(VisitEditsService).updateDraft(visit.Id, { Description: 'Pide otra carta' });
    await org.answer('Pide otra carta', { status: 400, body: [] });
    const finished = { Velmo_fld_estado__c: '3' };
    vi.spyOn(TestBed.inject(NotificationsService), 'confirmLoss')
      .mockResolvedValueOnce(true)
      .mockImplementationOnce(async () => {
        await org.client.steer({ changes: { Event: finished } });
        return true;
      });
    expect(await close('4')).toBe(false);
    expect(org.shownMessages.at(-1)).toContain('Esta actividad ya se había finalizado');
    expect(await org.record('Event', visit.Id)).toMatchObject(finished);
  });

  it('ignores an objective whose creation seemed to fail, if the org has created it', async () => {
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    const drafts = TestBed.inject(ObjectiveDraftsService);
    const objectives = TestBed.inject(VisitObjectivesService);
    const objective = drafts.of(`${visit.Id} 65`, () => objectives.create(visit, '65'));
    drafts.select(visit, ['65']);
    await org.loseNextCreation();
    expect(await objectives.save(objective, 'guardar el objetivo')).toBe(false);
    expect(drafts.codesFor(visit)).toEqual(['65']);
    expect(await close('3')).toBe(true);
    expect(objetivos.of(visit).map((one) => one.Velmo_fld_objetivo__c)).toContain('65');
  });

  it.each([
    ['the results', { hidden: { Velmo_obj_resultados__c: ['Name'] } }],
    [
      'the visit in objectives and results',
      {
        hidden: {
          Velmo_obj_objetivos__c: ['Velmo_fld_idVisita__c'],
          Velmo_obj_resultados__c: ['Velmo_fld_idVisita__c'],
        },
      },
    ],
  ])("succeeds if the user's profile can't read %s", async (_, settings) => {
    const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
    const idsOf = () =>
      [...objetivos.of(visit), ...resultados.of(visit)].map(({ Id }) => Id).sort();
    const results = resultados.list().map((result) => ({ ...result, Id: 'result' }));
    resultados.set(results);
    await org.client.steer({ records: { [resultados.apiName]: results } });
    const previousIds = idsOf();
    await org.client.steer(settings);
    expect(await close('3')).toBe(true);
    expect(idsOf()).toEqual(previousIds);
  });

  it('is refused until the org has accepted the forms about the visit', async () => {
    const form = TestBed.inject(VisitChecklistService);
    form.updateDraft(visit.Id, { comentarios: 'Todo bien' });
    vi.spyOn(TestBed.inject(NotificationsService), 'showAlert').mockResolvedValueOnce(false);
    expect(await close('3')).toBe(false);
    expect(form.hasUnsavedAnswers(visit.Id)).toBe(true);

    await org.answer('postCheck', failures['refused by status']);
    expect(await close('3')).toBe(false);
    expect(org.shownMessages.at(-1)).toContain('guardar los datos');
    expect(await org.writes('PATCH')).toEqual([]);

    await org.client.steer({ answers: [] });
    expect(await close('3')).toBe(true);
    expect(form.isUpToDate(visit.Id)).toBe(true);
  });

  it.each([
    ['EC', '4', 'Velmo_rt_visitaPdv', false],
    ['ED', '4', 'Velmo_rt_visitaPdv', true],
    ['EC', '3', 'Velmo_rt_visitaPdv', true],
    ['EC', '4', 'Velmo_rt_visitaPromotorBH', true],
  ] as const)(
    'keeps the mark "visit planned" if the point of sale has execution %s and the visit gets the state %s, type %s: %s',
    async (execution, state, type, mark) => {
      const recordTypes = TestBed.inject(RecordTypeDataService);
      visit.RecordTypeId = recordTypes.getRecordTypeByDeveloperName(type, 'Event')!.Id!;
      segment({ KX_fld_ejecucion__c: execution });
      account().KX_fld_isRecurrencyPlanned__c = true;
      onDue.mockReset();
      await close(state);
      expect(account().KX_fld_isRecurrencyPlanned__c).toBe(mark);
      expect(onDue).toHaveBeenCalledTimes(mark ? 0 : 1);
      const sent = (await org.writes('PATCH')).filter(({ url }) => url.includes('/Account/'));
      expect(sent.map(({ body }) => body)).toEqual(
        mark ? [] : [{ KX_fld_isRecurrencyPlanned__c: false }],
      );
    },
  );

  it.each(Object.entries(failures))(
    'leaves the visit planned if the request that closes it fails: %s',
    async (_, answer) => {
      await org.answer('sobjects/Event', answer);
      expect(await close('3')).toBe(false);
      expect(visit).toMatchObject({ Velmo_fld_estado__c: '1', Velmo_fld_fechaHoraCierre__c: '' });
      expect(await org.writes('PATCH')).toHaveLength(1);
      expect(org.shownMessages.slice(1)).toEqual([
        expect.stringContaining('Error en la peticion para finalizar la visita'),
      ]);
    },
  );

  it('succeeds if the org accepts all requests, but their responses are lost', async () => {
    await org.answer('PATCH', lostResponse);
    expect(await close('4')).toBe(true);
    expect(org.shownMessages).toHaveLength(1);
  });

  it("succeeds even if the objectives can't be saved and the user declines a retry", async () => {
    const askForRetry = vi.spyOn(TestBed.inject(NotificationsService), 'askForRetry');
    askForRetry.mockResolvedValueOnce(true).mockResolvedValue(false);
    await org.answer('sobjects/Velmo_obj_objetivos__c', failures['cut off']);
    expect(await close('3')).toBe(true);
    expect(askForRetry).toHaveBeenCalledTimes(2);
    expect(askForRetry.mock.lastCall![0]).toContain('los objetivos');
  });

  it('first downloads the account if it is not on the tablet', async () => {
    TestBed.inject(AccountDataService).remove(account());
    await org.answer('FROM Account', failures['cut off']);
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Error en la peticion para finalizar la visita'),
    ]);
    await org.client.steer({ answers: [] });
    expect(await close('3')).toBe(true);
  });

  it('asks for a profile or contact only if no colleague has added it since the sign-in', async () => {
    await org.client.steer({
      records: {
        Contact: [{ AccountId: visit.Velmo_fld_cuenta__c, Email: 'sol@bar.es' }],
        Velmo_cmt_fechaValidContactoVisita__mdt: [today],
      },
      changes: { KX_obj_segmentacion__c: completeSegmentation },
    });
    segment({ KX_fld_perfil__c: '' });
    TestBed.inject(ContactDataService).set([]);
    // Without a response, the data on the tablet decide.
    await org.answer('FROM Contact WHERE', { drop: true });
    expect(await close('3')).toBe(false);
    expect(org.shownMessages).toEqual([expect.stringContaining('Perfil obligatorio')]);
    await org.client.steer({ answers: [] });
    expect(await close('3')).toBe(true);
  });

  it('changes nothing if the user cancels, if the visit is unknown, or if the point of sale has no contacts', async () => {
    const notifications = TestBed.inject(NotificationsService);
    vi.spyOn(notifications, 'showAlert').mockResolvedValueOnce(false);
    expect(await close('3')).toBe(false);
    expect(await close('3', 'gone')).toBe(false);
    expect(org.shownMessages).toEqual([expect.stringContaining('No se encuentra la visita')]);

    // If the point of sale has no contacts, a dialog opens in which the user can create one.
    const openModal = vi.spyOn(notifications, 'openModal');
    TestBed.inject(ContactDataService).set([]);
    await org.client.steer({
      records: { Contact: [], Velmo_cmt_fechaValidContactoVisita__mdt: [today] },
      // The org is asked only once whether today is in the period in which an email address is required.
      answers: [
        { match: 'fechaValidContactoVisita', delay: 1, times: 1 },
        { match: 'fechaValidContactoVisita', drop: true },
      ],
    });
    expect(await close('3')).toBe(false);
    expect(openModal.mock.lastCall![1]).toMatchObject({
      contacto: { AccountId: visit.Velmo_fld_cuenta__c },
    });
    expect(await org.writes('PATCH')).toEqual([]);
  });
});
