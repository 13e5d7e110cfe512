import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { copyOf } from '../../models/record';
import { AccountDataService } from '../data/account-data.service';
import { EventDataService } from '../data/event-data.service';
import { SavingService } from '../saving/saving.service';
import { NotificationsService } from '../screen/notifications.service';
import { ObjetivoResultadoDataService } from './objetivo-resultado-data.service';

const localVisit = { Id: 'v1', Velmo_fld_idVelmo__c: 'local_1' };
const externalVisit = { Id: 'v2', Velmo_fld_idVelmo__c: '' };

describe('Objective and result store', () => {
  const org = useOrg();
  let store: ObjetivoResultadoDataService;
  beforeEach(() => (store = TestBed.inject(ObjetivoResultadoDataService)));

  it('finds the objectives of a visit, even if the visit comes from another system and therefore has no ID from the tablet', () => {
    store.objetivos.set([
      { Id: '1', Name: 'v2', Velmo_fld_objetivo__c: '58' },
      { Id: '2', Name: 'v3', Velmo_fld_objetivo__c: '59' },
      { Id: '3', Name: 'v1', Velmo_fld_idVisita__c: 'local_1', Velmo_fld_objetivo__c: '61' },
    ]);
    expect(store.objetivos.ofVisitByLocalId('')).toEqual([]);
    expect(store.objetivos.ofVisitByLocalId('local_1')).toHaveLength(1);
    expect(store.buscarObjetivoPorVisita('58', externalVisit)?.Id).toBe('1');
    expect(store.buscarObjetivoPorVisita('59', externalVisit)).toBeUndefined();
    expect(store.buscarObjetivoPorVisita('61', localVisit)?.Id).toBe('3');
  });

  it.each([
    ['178', '110', '', true],
    ['178', '', '', true],
    ['178', '111', '', false],
    ['180', '111', '', true],
    ['178', '110', '1', false],
    ['200', '110', '', false],
  ])(
    'finds out whether the visit already has a result with the code %s and the answer "%s", apart from the edited result "%s": %s',
    (code, answer, editedId, hasConflict) => {
      store.objetivos.set([{ Id: 'a10', Name: 'v1' }]);
      const result = {
        Name: 'v1',
        Velmo_fld_idVisita__c: 'local_1',
        Velmo_fld_objetivo__c: 'a10',
      };
      store.resultados.set([
        // The objective of this result was deleted, so the result doesn't count.
        { ...result, Id: '0', Velmo_fld_objetivo__c: 'a9', Velmo_fld_resultado__c: '200' },
        {
          ...result,
          Id: '1',
          Velmo_fld_resultado__c: '178',
          Velmo_fld_respuestaDelResultado__c: '110',
        },
        { ...result, Id: '2', Velmo_fld_resultado__c: '180' },
      ]);
      expect(!!store.buscarRespuestaPorVisita(code, answer, localVisit, editedId)).toBe(
        hasConflict,
      );
    },
  );

  it('deletes an objective with its results. The page "Sincronizar" lists the rejected deletion of an objective, but not of a result', async () => {
    await TestBed.inject(AccountDataService).setAccounts([{ Id: 'sol', Name: 'Bar Sol' }], 'GCA');
    const visit = { Id: 'v1', Velmo_fld_cuenta__c: 'sol' };
    await org.client.steer({ records: { Event: [visit] } });
    TestBed.inject(EventDataService).setEvents([visit]);
    store.objetivos.set([{ Id: 'a10', Name: 'v1', Velmo_fld_idVelmo__c: 'local_7' }]);
    store.resultados.set([
      { Id: '1', Name: 'v1', Velmo_fld_objetivo__c: 'a10' },
      { Id: '2', Name: 'gone', Velmo_fld_objetivo__c: 'a10' },
      { Id: '3', Name: 'v1', Velmo_fld_objetivo__c: 'other' },
    ]);
    const objective = store.getObjetivoById('local_7')!;
    await org.answer('DELETE', { ...failures['refused by status'], times: 1 });
    expect(await store.deleteObjetivo(objective)).toBe(false);
    expect(store.getObjetivos()).toHaveLength(1);
    const pending = { object: 'Objetivo', name: 'Bar Sol', operation: 'Borrar' };
    expect(store.getRecordsToSync()).toMatchObject([pending]);
    // The org rejects the deletion of one result, and the user doesn't want to retry.
    vi.spyOn(TestBed.inject(NotificationsService), 'askForRetry').mockResolvedValue(false);
    await org.client.steer({
      answers: [
        { match: 'resultados__c/2', ...failures['refused by status'] },
        { match: 'DELETE', status: 204 },
      ],
    });
    expect(await org.completed(store.deleteObjetivo(objective))).toBe(true);
    const deleted = (await org.writes('DELETE')).map(({ url }) => url.split('/').at(-1));
    expect(deleted).toEqual(['a10', 'a10', '1', '2']);
    expect(store.getObjetivos()).toEqual([]);
    expect(store.getResultados().map(({ Id }) => Id)).toEqual(['2', '3']);
    expect(store.getRecordsToSync()).toEqual([]);
  });

  it('gives a new result the ID from the org, and sends only those number fields that the user has filled in', async () => {
    const result = store.resultados.create();
    result.Velmo_fld_CajasTramo1__c = 0;
    result.Velmo_fld_idVelmo__c = result.Id;
    expect(await TestBed.inject(SavingService).create(store.resultados, result, '')).toBe(true);
    const stored = await org.client.records('Velmo_obj_resultados__c');
    expect(stored.at(-1)!['Id']).toBe(result.Id);
    const [{ body }] = await org.client.requests();
    expect(Object.entries(body!).filter(([, value]) => typeof value === 'number')).toEqual([
      ['Velmo_fld_CajasTramo1__c', 0],
    ]);
    expect(store.getResultadoByVelmoId(result.Velmo_fld_idVelmo__c)).toBe(result);
  });

  describe('when a result is updated', () => {
    let edited: ReturnType<typeof store.getResultados>[number];
    const changes = {
      Velmo_fld_comentarioResultado__c: 'Hecho',
      Velmo_fld_FechaInicio__c: '2026-07-01',
    };

    beforeEach(async () => {
      const rows = await org.client.records('Velmo_obj_resultados__c');
      store.resultados.set(rows);
      edited = store.getResultados()[0];
    });

    it("keeps a colleague's changes to other fields", async () => {
      const colleagueChanges = {
        Velmo_fld_FechaFinalizacion__c: '2026-08-01',
        Velmo_fld_MarcaPLV__c: 'Vedra',
      };
      await org.client.steer({ changes: { Velmo_obj_resultados__c: colleagueChanges } });
      expect(await store.updateResultado(edited, changes)).toBe(true);
      const row = (await org.client.records('Velmo_obj_resultados__c'))[0];
      expect(row).toMatchObject({ ...changes, ...colleagueChanges });
      expect(edited).toMatchObject(changes);
      expect(store.getRecordsToSync()).toEqual([]);
    });

    it('saves two simultaneous changes, even if one of them was made in a copy of the record', async () => {
      await org.answer('PATCH', { delay: 200 });
      await Promise.all([
        store.updateResultado(copyOf(edited), changes),
        store.updateResultado(edited, { Velmo_fld_MarcaPLV__c: 'Lumaro' }),
      ]);
      const expected = {
        Velmo_fld_comentarioResultado__c: 'Hecho',
        Velmo_fld_MarcaPLV__c: 'Lumaro',
      };
      expect((await org.client.records('Velmo_obj_resultados__c'))[0]).toMatchObject(expected);
      expect(edited).toMatchObject(expected);
      expect(store.getRecordsToSync()).toEqual([]);
    });

    it.each(Object.entries(failures))(
      'lists the change as pending after a failure: %s',
      async (_, failure) => {
        await org.answer('PATCH', failure);
        expect(await store.updateResultado(edited, changes)).toBe(false);
        expect(edited.Velmo_fld_comentarioResultado__c).not.toBe('Hecho');
        expect(store.getRecordsToSync()).toMatchObject([{ operation: 'Modificar' }]);
        expect(org.shownMessages).toHaveLength(1);
      },
    );
  });
});
