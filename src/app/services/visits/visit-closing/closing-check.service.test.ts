import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { Event } from '../../../models/event';
import { AccountDataService } from '../../data/account-data.service';
import { ContactDataService } from '../../data/contact-data.service';
import { EventDataService } from '../../data/event-data.service';
import { RecordTypeDataService } from '../../data/record-type-data.service';
import { ObjetivoResultadoDataService } from '../objetivo-resultado-data.service';
import { ClosingCheckService } from './closing-check.service';
import { pastVisitRules, visitPageRules, type ClosingRules } from './closing-rules';

describe('Check before a visit is closed', () => {
  const org = useOrg();
  let closing: ClosingCheckService;
  let goals: ObjetivoResultadoDataService;
  let contacts: ContactDataService;

  /**
   * Visit on a Friday. It was planned on the tablet, and therefore also has an ID that the tablet has given
   * it.
   */
  const row = {
    Id: 'v1',
    RecordTypeId: 'pdv',
    StartDateTime: '2024-05-17T08:00:00.000+0000',
    Velmo_fld_cuenta__c: 'sol',
    Velmo_fld_idVelmo__c: 'local_1',
  };
  const finish = async (changes = {}, rules: ClosingRules = visitPageRules) =>
    (await closing.findObstacle('3', new Event({ ...row, ...changes }), rules))?.message;

  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-20T00:30:00+02:00') });
    closing = TestBed.inject(ClosingCheckService);
    goals = TestBed.inject(ObjetivoResultadoDataService);
    contacts = TestBed.inject(ContactDataService);
    TestBed.inject(RecordTypeDataService).set([{ Id: 'pdv', DeveloperName: 'Velmo_rt_visitaPdv' }]);
    TestBed.inject(AccountDataService).set([{ Id: 'sol' }]);
    TestBed.inject(EventDataService).set([row]);
    goals.objetivos.set([{ Id: 'o1', Name: 'v1', Velmo_fld_objetivo__c: '61' }]);
    goals.resultados.set([
      { Id: 'r1', Name: 'v1', Velmo_fld_objetivo__c: 'o1', Velmo_fld_objetivos__c: '61' },
    ]);
  });
  afterEach(() => {
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });

  const setPeriod = (Velmo_fld_fechaDesde__c: string, Velmo_fld_fechaHasta__c: string) =>
    org.client.steer({
      records: {
        Velmo_cmt_fechaValidContactoVisita__mdt: [
          { Velmo_fld_fechaDesde__c, Velmo_fld_fechaHasta__c },
        ],
      },
    });

  it.each([
    ['visit on Friday at midnight', { StartDateTime: '2024-05-16T22:00:00.000+0000' }, true],
    ['visit on Saturday at midnight', { StartDateTime: '2024-05-17T22:00:00.000+0000' }, false],
    [
      'visit on Sunday, a minute before midnight',
      { StartDateTime: '2024-05-19T21:59:00.000Z' },
      false,
    ],
    ['visit on Monday at midnight', { StartDateTime: '2024-05-19T22:00:00.000Z' }, true],
    ['planned next visit on a Monday', { Velmo_fld_fechaProximaVisita__c: '2024-05-27' }, true],
    ['planned next visit on a Sunday', { Velmo_fld_fechaProximaVisita__c: '2024-05-26' }, false],
  ])(
    "allows visits only on weekdays in the tablet's time zone: %s",
    async (_, dates, isAllowed) => {
      contacts.set([{ AccountId: 'sol', Email: 'sol@bar.es' }]);
      expect(await finish(dates)).toBe(isAllowed ? undefined : 'Fecha fuera de horario comercial');
      expect(await org.client.requests()).toEqual([]);
    },
  );

  it.each([
    ['period ends today', '2024-05-01', '2024-05-20', true],
    ['period starts today', '2024-05-20', '2024-05-20', true],
    ['period ended yesterday', '2024-05-01', '2024-05-19', false],
    ['period starts tomorrow', '2024-05-21', '2024-05-31', false],
  ])(
    "requires a contact's email address only in the period that the org defines: %s",
    async (_, from, to, isRequired) => {
      await setPeriod(from, to);
      expect(!!(await finish())).toBe(isRequired);
      expect(!!(await finish({}, pastVisitRules))).toBe(isRequired);
    },
  );

  it.each(Object.entries(failures))(
    "if the org can't be asked whether an email address is required, only requires one if the user has opened the visit from the account's history: %s",
    async (_, answer) => {
      await org.answer('verTodo', answer);
      expect(await finish()).toBeUndefined();
      expect(await finish({}, pastVisitRules)).toContain('crear un contacto');
      expect(org.shownMessages).toEqual([]);
    },
  );

  it.each([
    ['204', false],
    ['500', false],
    // The org accepts the request (code 200), but returns no dates. Nobody knows then whether an email
    // address is required today, so one is required for visits that the user has opened from the account's
    // history.
    ['200', true],
  ])(
    "requires an email address for visits that were opened from the account's history, if the org returns no dates for this rule (code %s): %s",
    async (codigoRespuesta, isRequired) => {
      await org.answer('verTodo', { status: 200, body: { codigoRespuesta, listaRegistros: [] } });
      expect(await finish()).toBeUndefined();
      expect(!!(await finish({}, pastVisitRules))).toBe(isRequired);
    },
  );

  it("finds objectives and results by the visit's ID in the org and by the ID that the tablet has given it, without duplicates", async () => {
    contacts.set([{ AccountId: 'sol', Email: 'sol@bar.es' }]);
    const byLocalId = { Name: 'local_1', Velmo_fld_idVisita__c: 'local_1' };
    const byBoth = { Name: 'v1', Velmo_fld_idVisita__c: 'local_1' };
    goals.objetivos.set([
      { ...byLocalId, Id: 'o1', Velmo_fld_objetivo__c: '59' },
      { ...byBoth, Id: 'o2', Velmo_fld_objetivo__c: '61' },
      { Name: 'v2', Id: 'o3', Velmo_fld_objetivo__c: '58' },
    ]);
    const visit = { Id: 'v1', Velmo_fld_idVelmo__c: 'local_1' };
    expect(goals.objetivos.of(visit).map(({ Id }) => Id)).toEqual(['o2', 'o1']);
    expect(goals.objetivos.of({ Id: 'v2', Velmo_fld_idVelmo__c: '' })).toHaveLength(1);

    const ofObjective = (Velmo_fld_objetivo__c: string, code: string) => ({
      Velmo_fld_objetivo__c,
      Velmo_fld_objetivos__c: code,
    });
    goals.resultados.set([
      { ...byBoth, ...ofObjective('o2', '61'), Id: 'r1' },
      // The objective of this result was deleted, so the result doesn't count.
      { ...byBoth, ...ofObjective('o9', '59'), Id: 'r3' },
    ]);
    expect(await finish()).toContain('Visita al Bar');
    goals.resultados.append([{ ...byLocalId, ...ofObjective('o1', '59'), Id: 'r2' }]);
    expect(await finish()).toBeUndefined();
  });

  it("accepts a result that lacks the objective's code, even if the objective is downloaded later", async () => {
    contacts.set([{ AccountId: 'sol', Email: 'sol@bar.es' }]);
    goals.objetivos.clear();
    goals.resultados.set([{ Id: 'r1', Name: 'v1', Velmo_fld_objetivo__c: 'o1' }]);
    expect(goals.getResultadosByObjetivoId('o1')).toHaveLength(1);
    goals.objetivos.set([{ Id: 'o1', Name: 'v1', Velmo_fld_objetivo__c: '59' }]);
    expect(await finish()).toBeUndefined();
  });

  it('also finds a visit by the ID that the tablet has given it, and does not close a visit that is missing on the tablet', async () => {
    const localId = { Id: 'local_1' };
    expect(closing.findStored(new Event({ ...row, ...localId }))?.Id).toBe('v1');
    expect(await finish({ Id: 'v9', Velmo_fld_idVelmo__c: '' })).toContain('No se encuentra');
  });
});
