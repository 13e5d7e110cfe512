import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import type { Alerta } from '../../../models/alert';
import { copyOf } from '../../../models/record';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import type { Inputs } from '../../../services/screen/notifications.service';
import { SynchronizationService } from '../../../services/session/synchronization.service';
import { AlertaConfigModalComponent } from '../alerta-config-modal/alerta-config-modal.component';
import { AlertAnswersService } from './alert-answers.service';

type DialogInputs = Inputs<AlertaConfigModalComponent>;
const connection = expect.stringContaining('Ha habido un error en la conexión') as string;

describe('AlertAnswersService', () => {
  const org = useOrg();
  /** Values that the simulated user enters in the answer dialog. */
  let enteredValues: Partial<Alerta>;
  let dialogInputs: DialogInputs;

  beforeEach(async () => {
    await org.download();
    await TestBed.inject(PicklistsService).download('Velmo_obj_alertas__c');
    await org.client.clearRequests();
    enteredValues = {};
    org.dialogResults.set(AlertaConfigModalComponent, (inputs: DialogInputs) => {
      dialogInputs = inputs;
      return inputs.save!(Object.assign(copyOf(inputs.alerta!), enteredValues));
    });
  });

  const service = () => TestBed.inject(AlertAnswersService);
  const alertOfType = (type: string) =>
    TestBed.inject(AlertasDataService)
      .getAlertasCampanaSinRespuesta()
      .find((alerta) => alerta.Velmo_fld_tipo__c === type)!;
  const sentRequests = async () =>
    (await org.writes()).map(({ method, url, body }) => [method, url.split('/').at(-1), body]);
  const orgAlert = ({ Id }: Alerta) => org.record('Velmo_obj_alertas__c', Id);

  const comment = { Velmo_fld_comentariosRespuesta__c: 'Lo estudia' };
  const answer = (code: string) => ({ ...comment, Velmo_fld_seleccionarRespuesta__c: code });
  const closingFields = {
    ...comment,
    Velmo_fld_seleccionarRespuesta__c: null,
    Velmo_fld_alertaActiva__c: false,
  };
  const survey = { Velmo_fld_ResultadoNPS__c: 'N1' };

  it.each<[type: string, typed: Partial<Alerta>, body: object, isOpen: boolean]>([
    ['40', answer('25'), answer('25'), false],
    ['50', comment, closingFields, false],
    ['81', { ...comment, ...survey }, { ...closingFields, ...survey }, false],
    ['82', answer('18'), answer('18'), true],
    ['82', answer('20'), answer('20'), false],
  ])('sends the org the answer to an alert of type %s: %j', async (type, entered, body, isOpen) => {
    const alerta = alertOfType(type);
    enteredValues = entered;
    await service().showModal(alerta);
    expect(await sentRequests()).toEqual([['PATCH', alerta.Id, body]]);
    expect(await orgAlert(alerta)).toMatchObject({ ...comment, Velmo_fld_alertaActiva__c: isOpen });
    expect(alerta).toMatchObject({ ...entered, Velmo_fld_alertaActiva__c: isOpen });
    expect(service().doneAlerts().has(alerta)).toBe(!isOpen);
    expect(org.shownMessages).toEqual([]);
  });

  it.each([
    ['40', ['1', '25', '34', '41']],
    // The org's settings hide the answer with the code 33 from alerts of type 50.
    ['50', ['1', '41', '46']],
    ['82', ['1', '17', '18', '19', '20', '21', '22']],
  ])('offers the answers with these codes for an alert of type %s: %j', async (type, codes) => {
    await service().showModal(alertOfType(type));
    expect(dialogInputs.values!.map(({ value }) => value)).toEqual(codes);
    expect(dialogInputs.valor!.map(({ value }) => value)).toEqual(['N1', 'N2', 'N3']);
  });

  it('marks an alert as done as soon as the user taps "Alerta Revisada", and ignores further taps', async () => {
    const alerta = alertOfType('21');
    const first = service().alertaRevisada(alerta);
    expect(service().doneAlerts().has(alerta)).toBe(true);
    await Promise.all([first, service().alertaRevisada(alerta)]);
    await service().alertaRevisada(alerta);
    expect(await sentRequests()).toEqual([
      ['PATCH', alerta.Id, { ...answer('41'), Velmo_fld_comentariosRespuesta__c: null }],
    ]);
    expect(await orgAlert(alerta)).toMatchObject({ Velmo_fld_alertaActiva__c: false });
    expect(TestBed.inject(AlertasDataService).getAlertas()).not.toContain(alerta);
  });

  const actions: [string, string, (alerta: Alerta) => Promise<void>][] = [
    ['answering', '40', (alerta) => service().showModal(alerta)],
    ['reviewing', '21', (alerta) => service().alertaRevisada(alerta)],
    ['postponing', '24', (alerta) => service().posponer(alerta, '2027-05-03')],
  ];
  const failureCases = Object.entries(failures).filter(([name]) => name !== 'unreadable');

  it.each(
    actions.flatMap((action) =>
      failureCases.map((failureCase) => [...action, ...failureCase] as const),
    ),
  )(
    'leaves the alert unchanged and allows a retry if %s an alert of type %s fails: $3',
    async (_, type, act, __, failure) => {
      enteredValues = answer('25');
      const alerta = alertOfType(type);
      const original = copyOf(alerta);
      await org.answer('PATCH', failure);
      await act(alerta);
      expect(org.shownMessages).toEqual([connection]);
      expect(service().doneAlerts().has(alerta)).toBe(false);
      for (const field of Object.keys({
        ...closingFields,
        Velmo_fld_posponerA__c: '',
      }) as (keyof Alerta)[])
        expect(alerta[field]).toBe(original[field]);

      await org.client.steer({ answers: [] });
      await act(alerta);
      expect(org.shownMessages).toHaveLength(1);
      expect(await sentRequests()).toHaveLength(2);
    },
  );

  it('keeps a rejected answer as a draft until the user cancels the answer dialog', async () => {
    const alerta = alertOfType('82');
    const pendingRecords = () => TestBed.inject(SynchronizationService).getPendingRecords();
    enteredValues = answer('20');
    await org.answer('PATCH', { status: 400 });
    await service().showModal(alerta);
    expect(service().isRejected(alerta)).toBe(true);
    expect(pendingRecords()).toMatchObject([{ id: alerta.Id, object: 'Alerta' }]);

    org.dialogResults.set(AlertaConfigModalComponent, (inputs: DialogInputs) => {
      dialogInputs = inputs;
      return { canceled: true };
    });
    await service().showModal(alerta);
    expect(dialogInputs.alerta).toMatchObject(enteredValues);
    expect(pendingRecords()).toEqual([]);
    // The discarded answer doesn't return to the list of pending changes after another change to the alert.
    await org.client.steer({ answers: [] });
    await service().posponer(alerta, '2027-05-03');
    expect(pendingRecords()).toEqual([]);
  });

  it.each([
    ['answered the alert', answer('34'), false],
    ['closed the alert', { Velmo_fld_alertaActiva__c: false }, false],
    ['answered the alert without closing it', answer('18'), true],
  ])(
    'sends no answer if a colleague has already %s, and shows the values that the colleague has saved',
    async (_, changes, isOpen) => {
      const changesByObject = {
        Velmo_obj_alertas__c: { Velmo_fld_alertaActiva__c: isOpen, ...changes },
      };
      await org.client.steer({ changes: changesByObject });
      enteredValues = answer('25');
      for (const [index, [, type, act]] of actions.slice(0, 2).entries()) {
        const alerta = alertOfType(type);
        await act(alerta);
        expect(org.shownMessages).toHaveLength(index + 1);
        expect(org.shownMessages[index]).toContain('ya se había respondido');
        expect(alerta).toMatchObject(changesByObject.Velmo_obj_alertas__c);
        expect(service().doneAlerts().has(alerta)).toBe(!isOpen);
      }
      expect(await sentRequests()).toEqual([]);
    },
  );

  it("sends no answer if the org can't be asked whether the alert is still open", async () => {
    const alerta = alertOfType('21');
    await org.answer('query', failures['cut off']);
    await service().alertaRevisada(alerta);
    expect(org.shownMessages).toEqual([connection]);
    expect(await sentRequests()).toEqual([]);
    expect(service().doneAlerts().has(alerta)).toBe(false);
  });

  it.each(actions)(
    'treats %s an alert as successful if the org accepts the request, but the response is lost',
    async (_, type, act) => {
      enteredValues = answer('25');
      await org.answer('PATCH', lostResponse);
      await act(alertOfType(type));
      expect(org.shownMessages).toEqual([]);
      expect(await sentRequests()).toHaveLength(1);
    },
  );

  it('postpones an alert to a day, and cancels the postponement if the user clears the day', async () => {
    const alerta = alertOfType('24');
    await service().posponer(alerta, '2027-05-03T23:40:00');
    expect(await orgAlert(alerta)).toMatchObject({ Velmo_fld_posponerA__c: '2027-05-03' });
    await service().posponer(alerta, '');
    expect(await orgAlert(alerta)).toMatchObject({
      Velmo_fld_posponerA__c: null,
      Velmo_fld_alertaActiva__c: true,
    });
    expect(await sentRequests()).toEqual(
      ['2027-05-03', null].map((day) => ['PATCH', alerta.Id, { Velmo_fld_posponerA__c: day }]),
    );
  });

  it.each([
    ['first', [400, undefined], '2027-05-04'],
    ['second', [undefined, 400], '2027-05-03'],
  ])(
    'shows the day that the org has accepted if the user postpones an alert twice and the org rejects the %s request',
    async (_, answers, day) => {
      const alerta = alertOfType('24');
      await org.client.steer({
        answers: answers.map((status) => ({ match: 'PATCH', status, delay: 1, times: 1 })),
      });
      await Promise.all(
        ['2027-05-03', '2027-05-04'].map((date) => service().posponer(alerta, date)),
      );
      expect(alerta.Velmo_fld_posponerA__c).toBe(day);
      expect(await orgAlert(alerta)).toMatchObject({ Velmo_fld_posponerA__c: day });
      expect(org.shownMessages).toEqual([connection]);
    },
  );
});
