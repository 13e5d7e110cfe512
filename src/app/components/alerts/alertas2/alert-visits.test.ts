import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import type { Alerta } from '../../../models/alert';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { ConnectionStatusEnum, NetworkService } from '../../../services/screen/network.service';
import { NotificationsService, type Inputs } from '../../../services/screen/notifications.service';
import { SynchronizationService } from '../../../services/session/synchronization.service';
import { AddActivityModalComponent } from '../../visits/add-activity-modal/add-activity-modal.component';
import { AlertAnswersService } from './alert-answers.service';

type WizardInputs = Inputs<AddActivityModalComponent>;

describe('Visit planned from an alert', () => {
  const org = useOrg();
  let visit: Event;
  let alerta: Alerta;
  let wizardInputs: WizardInputs | undefined;

  beforeEach(async () => {
    await org.download();
    wizardInputs = undefined;
    selectAlert('40');
    visit = Object.assign(TestBed.inject(EventDataService).createEventObject(), {
      StartDateTime: '2027-03-01T09:00:00.000Z',
      EndDateTime: '2027-03-01T09:40:00.000Z',
      Velmo_fld_estado__c: '1',
      OwnerId: TestBed.inject(UserDataService).userId,
    });
    setType('Velmo_rt_visitaPdv');
    org.dialogResults.set(AddActivityModalComponent, async (inputs: WizardInputs) => {
      wizardInputs = inputs;
      visit.Velmo_fld_cuenta__c ||= inputs.accountId!;
      visit.Velmo_fld_distribuidor__c = visit.Velmo_fld_cuenta__c;
      await inputs.save!(visit, []);
    });
  });

  function setType(developerName: string): void {
    const types = TestBed.inject(RecordTypeDataService);
    const type = types.getRecordTypeByDeveloperName(developerName, 'Event')!;
    Object.assign(visit, { RecordTypeId: type.Id, Subject: type.Name });
  }
  function selectAlert(type: string): void {
    alerta = TestBed.inject(AlertasDataService)
      .getAlertasCampanaSinRespuesta()
      .find((candidate) => candidate.Velmo_fld_tipo__c === type)!;
  }
  const service = () => TestBed.inject(AlertAnswersService);
  const account = () => TestBed.inject(AccountDataService).getAccountById(alerta.Velmo_fld_pdv__c);
  const plan = (pdv = account()) => service().createVisit({ alerta, pdv, objetivo: '' });
  const sentRequests = async () =>
    (await org.writes()).map(({ method, url, body }) => [method, url.split('/sobjects/')[1], body]);
  const savedRecords = async (object: string) => {
    const rows = await org.client.records(object);
    return rows.filter((row) => row['Velmo_fld_idVelmo__c'] === visit.Velmo_fld_idVelmo__c);
  };
  const unchangedFields = {
    Velmo_fld_alertaActiva__c: true,
    Velmo_fld_seleccionarRespuesta__c: '',
    Velmo_fld_idVisita__c: '',
  };

  it.each([
    ['40', true, 'Velmo_rt_visitaPdv'],
    ['82', false, 'Velmo_rt_visitaPromotorBH'],
  ])(
    'is saved before its objective and the answer to the alert (type of alert: %s)',
    async (type, isCritical, visitType) => {
      selectAlert(type);
      setType(visitType);
      alerta.Velmo_fld_comentariosRespuesta__c = 'Quiere hablar';
      alerta.Velmo_fld_objetivo__c = '59';
      await plan();
      expect(wizardInputs).toMatchObject({
        page: 'select-data',
        accountId: account()!.Id,
        alerta: true,
      });

      const {
        RecordTypeId,
        Subject,
        StartDateTime,
        EndDateTime,
        OwnerId,
        Velmo_fld_cuenta__c,
        Velmo_fld_distribuidor__c,
        Velmo_fld_idVelmo__c,
      } = visit;
      const Velmo_fld_visitaCritica__c = isCritical;
      const segmentations = TestBed.inject(SegmentacionDataService);
      expect(await sentRequests()).toEqual([
        [
          'POST',
          'Event',
          {
            RecordTypeId,
            Subject,
            StartDateTime,
            EndDateTime,
            Velmo_fld_estado__c: '1',
            OwnerId,
            Velmo_fld_cuenta__c,
            Velmo_fld_distribuidor__c,
            Velmo_fld_idVelmo__c,
            Velmo_fld_visitaCritica__c,
          },
        ],
        [
          'POST',
          'Velmo_obj_objetivos__c',
          expect.objectContaining({
            Name: visit.Id,
            Velmo_fld_idVisita__c: Velmo_fld_idVelmo__c,
            Velmo_fld_tipoDeVisita__c: 'Velmo_rt_visitaPdv',
            Velmo_fld_frente__c:
              segmentations.getSegmentacionByPdv(Velmo_fld_cuenta__c).KX_fld_frente__c,
            Velmo_fld_estado__c: '1',
            Velmo_fld_fechaDeCreacion__c: StartDateTime,
            Velmo_fld_account__c: Velmo_fld_cuenta__c,
            Velmo_fld_objetivo__c: '59',
            Velmo_fld_visitaCritica__c,
          }),
        ],
        [
          'PATCH',
          `Velmo_obj_alertas__c/${alerta.Id}`,
          {
            Velmo_fld_comentariosRespuesta__c: 'Quiere hablar',
            Velmo_fld_seleccionarRespuesta__c: '1',
            Velmo_fld_alertaActiva__c: false,
            Velmo_fld_idVisita__c: Velmo_fld_idVelmo__c,
          },
        ],
      ]);
      expect(TestBed.inject(EventDataService).getEventById(visit.Id)).toBe(visit);
      expect(service().doneAlerts().has(alerta)).toBe(true);
      expect(org.shownMessages).toEqual(['Visita creada correctamente']);
    },
  );

  it('starts with the type of visit if the alert is about a distributor', async () => {
    alerta.Velmo_fld_pdv__c = TestBed.inject(AccountDataService).getAccountsDis()[0].Id;
    await plan();
    expect(wizardInputs).toMatchObject({ page: 'select-activity' });
  });

  it.each(Object.entries(failures))(
    "leaves the alert open and allows a retry if the visit can't be saved: %s",
    async (_, failure) => {
      await org.answer('POST', { ...failure, times: 1 });
      await plan();
      expect(org.shownMessages).toEqual([
        'Aviso: Algo ha salido mal cuando se intentaba crear la visita',
      ]);
      expect(alerta).toMatchObject(unchangedFields);
      expect(service().doneAlerts().has(alerta)).toBe(false);
      expect((await sentRequests()).map(([method]) => method)).toEqual(['POST']);

      await plan();
      expect(await savedRecords('Event')).toHaveLength(1);
      expect(service().doneAlerts().has(alerta)).toBe(true);
    },
  );

  it.each([
    ['is rejected once', { status: 400, times: 1 }, 1],
    ['is accepted, but the response is lost', lostResponse, 0],
  ])('is created only once if the answer to the alert %s', async (_, rule, questions) => {
    await org.answer('PATCH', rule);
    await plan();
    expect(org.shownMessages.filter((text) => text.includes('las alertas'))).toHaveLength(
      questions,
    );
    expect(await savedRecords('Event')).toHaveLength(1);
    expect(alerta).toMatchObject({
      Velmo_fld_alertaActiva__c: false,
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
    });
  });

  it('lets the user save its objective and close the alert later if the org rejects the objective at first', async () => {
    const pendingRecords = () => TestBed.inject(SynchronizationService).getPendingRecords();
    const askForRetry = vi.spyOn(TestBed.inject(NotificationsService), 'askForRetry');
    askForRetry.mockResolvedValue(false);
    alerta.Velmo_fld_objetivo__c = '59';
    await org.answer('POST /services/data/v53.0/sobjects/Velmo_obj_objetivos__c', { status: 400 });
    await plan();
    expect(service().hasVisit(alerta)).toBe(true);
    expect(pendingRecords()).toEqual([
      expect.objectContaining({ object: 'Alerta', name: account()!.Name }),
    ]);
    await plan();
    expect(pendingRecords()).toHaveLength(1);

    await org.client.steer({ answers: [] });
    await plan();
    expect(await savedRecords('Event')).toHaveLength(1);
    const objectives = await org.client.records('Velmo_obj_objetivos__c');
    expect(objectives.filter(({ Name }) => Name === visit.Id)).toHaveLength(1);
    expect(service().doneAlerts().has(alerta)).toBe(true);
    expect(pendingRecords()).toEqual([]);
  });

  it("can't be created if a colleague has already closed the alert", async () => {
    const closed = { Velmo_fld_alertaActiva__c: false };
    await org.client.steer({ changes: { Velmo_obj_alertas__c: closed } });
    await plan();
    expect(await savedRecords('Event')).toEqual([]);
    expect(org.shownMessages).toEqual([expect.stringContaining('ya se había respondido')]);
    expect(service().doneAlerts().has(alerta)).toBe(true);
  });

  it('does not overwrite the answer that a colleague gives while the user is planning the visit', async () => {
    const answered = { Velmo_fld_seleccionarRespuesta__c: '34', Velmo_fld_alertaActiva__c: false };
    const planVisit = org.dialogResults.get(AddActivityModalComponent) as (
      inputs: WizardInputs,
    ) => unknown;
    org.dialogResults.set(AddActivityModalComponent, async (inputs: WizardInputs) => {
      await org.client.steer({ changes: { Velmo_obj_alertas__c: answered } });
      await planVisit(inputs);
    });
    await plan();
    expect(await savedRecords('Event')).toHaveLength(1);
    expect(alerta).toMatchObject(answered);
    expect(org.shownMessages.at(-1)).toContain('ya se había respondido');
    expect((await sentRequests()).map(([method]) => method)).not.toContain('PATCH');
  });

  it.each<[what: string, prepare: () => unknown, told: string[], isAsked: boolean]>([
    [
      'if the point of sale is not assigned to the user',
      () => Object.assign(alerta, { Velmo_fld_pdv__c: '001X' }),
      ['Fallo al crear la visita: No se pueden crear visitas si no tienes asignado el PdV'],
      false,
    ],
    [
      'if the point of sale is marked for closing',
      () => Object.assign(account()!, { KX_fld_bloqueado__c: true }),
      ['No puedes agendar una visita para este pdv ya que se encuentra marcado para baja'],
      false,
    ],
    [
      'if the point of sale is assigned to another user while the user is planning the visit',
      () => Object.assign(visit, { Velmo_fld_cuenta__c: '001X' }),
      ['No se puede crear una visita para un punto de venta no asignado'],
      true,
    ],
    [
      'if the tablet is offline',
      () =>
        Object.assign(TestBed.inject(NetworkService), {
          networkStatus: ConnectionStatusEnum.Offline,
        }),
      [
        expect.stringContaining('No tiene conexión online') as string,
        'Aviso: Debes tener conexión para poder crear una nueva visita.',
      ],
      true,
    ],
  ])('is not created %s', async (_, prepare, messages, isWizardOpened) => {
    prepare();
    await plan();
    expect(org.shownMessages.slice(0, messages.length)).toEqual(messages);
    expect(!!wizardInputs).toBe(isWizardOpened);
    expect(alerta).toMatchObject(unchangedFields);
    expect(service().doneAlerts().has(alerta)).toBe(false);
    expect(await sentRequests()).toEqual([]);
  });
});
