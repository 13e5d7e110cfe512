import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { lostResponse, useOrg } from '../../../testing/org';
import { copyOf } from '../../models/record';
import { SavingService } from '../saving/saving.service';
import { AccountActionPlansService } from './account-action-plans.service';
import { ActivityLongTextDataService } from './activity-long-text-data.service';
import { ActivityValoracionDataService } from './activity-valoracion-data.service';
import { AlertasDataService } from './alertas-data.service';
import { AutoevaluacionGccDataService } from './autoevaluacion-gcc-data.service';
import { ComosEvidenciasDataService } from './comos-evidencias-data.service';
import { ContactDataService } from './contact-data.service';
import { EventDataService } from './event-data.service';
import { EventResultDataService } from './event-result-data.service';
import { ObjetivoStore, ResultadoStore } from './goal-stores';
import { PlanMesDataService } from './plan-mes-data.service';
import { PuntosDiaDataService } from './puntos-dia-data.service';
import { PuntosEspecificosDataService } from './puntos-especificos-data.service';
import type { RecordStore, StoredRecord } from './record-store';
import { SeguimientoPlanAccionesService } from './seguimiento-plan-acciones.service';
import { TradeConditionDataService } from './trade-condition-data.service';
import { UserDataService } from './user-data.service';

type Store = RecordStore<StoredRecord & Record<string, unknown>>;

/**
 * Stores of the records that users create on the tablet, each with a field in which the test enters a value.
 */
const storesAndFields: [Type<unknown>, field: string][] = [
  [AccountActionPlansService, 'Velmo_fld_descripcion__c'],
  [SeguimientoPlanAccionesService, 'Resultado__c'],
  [PuntosDiaDataService, 'Punto_del_dia__c'],
  [AlertasDataService, 'Velmo_fld_comentario__c'],
  [ContactDataService, 'LastName'],
  [EventDataService, 'Subject'],
  [EventResultDataService, 'Causa__c'],
  [ComosEvidenciasDataService, 'Respuesta__c'],
  [PlanMesDataService, 'Descripcion_del_plan__c'],
  [ObjetivoStore, 'Velmo_fld_comentarioObjetivo__c'],
  [ResultadoStore, 'Velmo_fld_comentarioResultado__c'],
  [ActivityLongTextDataService, 'Otros_Temas_a_Tratar__c'],
  [ActivityValoracionDataService, 'Punto_fuerte_pasos_de_la_visita__c'],
  [AutoevaluacionGccDataService, 'Velmo_fld_respuestatexto__c'],
  [PuntosEspecificosDataService, 'Cuestion__c'],
  [TradeConditionDataService, 'Nota_Bonificacion__c'],
];

describe('Stores of records that users create', () => {
  const org = useOrg();

  it.each(storesAndFields.map(([store, field]) => ({ store, field })))(
    'create, update and delete a record exactly once if responses are lost: $store.name',
    async ({ store: token, field }) => {
      const store = TestBed.inject(token) as Store;
      const saving = TestBed.inject(SavingService);
      const rows = () => org.client.records(store.apiName);
      const latestRow = async () => (await rows()).at(-1);
      const previousCount = (await rows()).length;

      await org.loseNextCreation();
      const record = Object.assign(store.create(), { [field]: '1' });
      expect(await saving.create(store, record, '')).toBe(false);
      expect(await saving.create(store, record, '')).toBe(true);
      expect(await rows()).toHaveLength(previousCount + 1);
      expect((await latestRow())?.['Id']).toBe(record.Id);
      expect(String((await latestRow())?.[field])).toBe('1');

      await org.answer('PATCH', { ...lostResponse, times: 1 });
      expect(await saving.update(store, record, { [field]: '2' }, '')).toBe(true);
      expect(String((await latestRow())?.[field])).toBe('2');

      expect(await saving.delete(store, record, '')).toBe(true);
      expect((await latestRow())?.['Id']).not.toBe(record.Id);
    },
  );
});

describe('Saving an action plan', () => {
  const org = useOrg();
  let store: AccountActionPlansService;
  let saving: SavingService;
  const object = 'Velmo_obj_planDeAccion__c';
  const textField = 'Velmo_fld_descripcion__c';
  const plans = () => org.client.records(object);
  const sentBodies = async () => (await org.writes('PATCH')).map(({ body }) => body);

  beforeEach(async () => {
    store = TestBed.inject(AccountActionPlansService);
    saving = TestBed.inject(SavingService);
    const plan = { Id: 'a1f', [textField]: 'Grifos', Velmo_fld_estado__c: '1' };
    await org.client.steer({ records: { [object]: [plan] } });
    store.set([plan]);
  });

  it('sends only changed fields, and sends a field again if the response to its previous save was lost', async () => {
    const copy = copyOf(store.find('a1f')!);
    await org.client.steer({
      changes: { [object]: { Velmo_fld_estado__c: '2', Velmo_fld_comentario__c: 'Visto' } },
    });
    copy.Velmo_fld_descripcion__c = 'Grifos nuevos';
    await org.answer('a1f', { drop: true });
    expect(await saving.update(store, copy, copy, '')).toBe(false);
    expect(store.getRecordsToSync()).toHaveLength(1);

    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    copy.Velmo_fld_descripcion__c = 'Grifos';
    expect(await saving.update(store, copy, { [textField]: copy[textField] }, '')).toBe(true);
    expect(await saving.update(store, copy, { [textField]: copy[textField] }, '')).toBe(true);
    expect(await sentBodies()).toEqual([{ [textField]: 'Grifos' }]);
    expect(await plans()).toMatchObject([
      { [textField]: 'Grifos', Velmo_fld_estado__c: '2', Velmo_fld_comentario__c: 'Visto' },
    ]);
    expect(store.getRecordsToSync()).toEqual([]);
  });

  it.each([
    ['deletes a duplicate that the same request has created', 0, 1],
    ['keeps an identical plan that the user has created on another tablet', 60, 2],
  ])('if the org already has an identical plan, %s', async (_, minutesAgo, expectedCount) => {
    const { userId } = TestBed.inject(UserDataService);
    const fields = { [textField]: 'Carta', OwnerId: userId };
    const CreatedDate = new Date(Date.now() - minutesAgo * 60_000).toISOString();
    const identicalPlan = { ...fields, Velmo_fld_estado__c: '1', CreatedById: userId, CreatedDate };
    await org.client.steer({ records: { [object]: [identicalPlan] } });
    // The application recognizes duplicates by their creation time, so it has to know the org's time. It
    // reads this time from any response.
    await store.getPlansFromSf();
    store.clear();
    const plan = Object.assign(store.create(), fields, { Velmo_fld_estado__c: '1' });
    expect(await saving.create(store, plan, '')).toBe(true);
    await vi.waitFor(async () => expect(await plans()).toHaveLength(expectedCount));
    await org.waitForResponses();
    expect(await plans()).toHaveLength(expectedCount);
    expect((await plans()).at(-1)!['Id']).toBe(plan.Id);
  });
});
