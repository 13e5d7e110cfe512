import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import type { Event } from '../../../../models/event';
import { Stores } from '../../../../services/screen/stores';
import { failedRequest } from '../../../../services/utils/messages';
import { VisitChecklistService } from './visit-checklist.service';

const load = 'getCompVisita';
const saved = 'Datos: Los datos se han guardado correctamente.';
const notSaved = `Error: ${failedRequest('guardar los datos')}`;

describe('Checklist answers', () => {
  const org = useOrg();
  let form: VisitChecklistService;
  let visit: Event;

  beforeEach(async () => {
    form = TestBed.inject(VisitChecklistService);
    visit = (await org.client.records('Event'))[0] as unknown as Event;
  });

  const answers = () => form.answersOf(visit.Id);
  const posted = async () =>
    (await org.writes('POST')).map(({ body }) => body as Record<string, unknown>);
  /** Saves answers as if from another tablet. */
  const hold = (values: object) =>
    org.client.send('POST', '/services/apexrest/postCheck', {
      body: { idVisita: visit.Id, ...values },
    });
  const held = async () =>
    (await org.client.records('Velmo_obj_complementarioVisitas__c')).find(
      ({ Name }) => Name === visit.Id,
    );

  it('are sent all together, and read back unchanged', async () => {
    await form.load(visit.Id);
    expect([form.isSaved(visit.Id), answers().vn]).toEqual([false, null]);
    form.type(visit.Id, { vn: true, numerica: false, comentNumerica: 'Dos bajas' });
    expect(await form.save(visit)).toBe(true);
    expect(org.shownMessages).toEqual([saved]);
    expect(form.isUpToDate(visit.Id)).toBe(true);
    // The org's service depends on the order of the fields.
    expect(JSON.stringify((await posted())[0])).toBe(
      `{"idVisita":"${visit.Id}","vn":"true","numerica":"false","comentVn":null,"comentNumerica":"Dos bajas",` +
        '"rotacion":"null","comentRotacion":null,"picos":"null","comentPicos":null,"fluctuaciones":"null",' +
        '"comentFluctu":null,"otrosCierreDistr":null,"volumenMix":"null","comentVolumMix":null,' +
        '"ventaDescuentos":"null","comentVentaDescuent":null,"incidencias":"null","comentIncidencia":null,' +
        '"seguimientoIncentivos":"null","comentSeguiIncentiv":null,"actividades":"null","comentActividades":null,' +
        '"revisarPlanCurso":"null","comentRevisPlan":null,"otrosMoviliza":null,"comentarios":null}',
    );

    TestBed.inject(Stores).clearAll();
    expect(answers()).toEqual({});
    await form.load(visit.Id);
    expect(answers()).toMatchObject({
      vn: true,
      numerica: false,
      comentNumerica: 'Dos bajas',
      rotacion: null,
    });
    expect(form.isSaved(visit.Id)).toBe(true);
  });

  it('are sent as "undefined" if they are missing, and missing comments are omitted', async () => {
    await org.answer(load, { status: 200, body: '' });
    await form.load(visit.Id);
    form.type(visit.Id, { comentarios: 'Todo bien' });
    await form.save(visit);
    const [{ idVisita, vn, comentarios, ...others }] = await posted();
    expect([idVisita, vn, comentarios]).toEqual([visit.Id, 'undefined', 'Todo bien']);
    expect(Object.values(others)).toEqual(Array(10).fill('undefined'));
  });

  it.each(Object.entries(failures))(
    "do not overwrite saved answers that can't be read: %s",
    async (_, failure) => {
      await hold({ vn: 'true', otrosMoviliza: 'Ruta nueva' });
      await org.client.clearRequests();
      await org.answer(load, failure);
      await form.load(visit.Id);
      expect([form.hasLoadingFailed(visit.Id), org.shownMessages]).toEqual([true, []]);

      form.type(visit.Id, { picos: false });
      expect(await form.save(visit)).toBe(false);
      expect([org.shownMessages, await posted()]).toEqual([[notSaved], []]);

      await org.client.steer({ answers: [] });
      expect(await form.save(visit)).toBe(true);
      expect(await held()).toMatchObject({
        Velmo_fld_vn__c: true,
        Velmo_fld_picos__c: false,
        Velmo_fld_rotacion__c: null,
        Velmo_fld_otrosMoviliza__c: 'Ruta nueva',
      });
    },
  );

  it('stay as typed if the saved answers arrive late', async () => {
    await hold({ vn: 'true', picos: 'true' });
    await org.answer(load, { delay: 100 });
    const loaded = form.load(visit.Id);
    form.type(visit.Id, { vn: false, comentVn: 'Sin bolsa' });
    // The save waits until the saved answers have arrived.
    await form.save(visit);
    await loaded;
    expect(answers()).toMatchObject({ vn: false, comentVn: 'Sin bolsa', picos: true });
    expect(await held()).toMatchObject({ Velmo_fld_vn__c: false, Velmo_fld_picos__c: true });
  });

  it('are not replaced by an older response that arrives after a save', async () => {
    await form.load(visit.Id);
    const older = await org.client.send('GET', `/services/apexrest/${load}?idVisita=${visit.Id}`);
    await org.client.steer({
      answers: [
        { match: load, status: 200, body: JSON.stringify(older.body), delay: 200 },
        { match: 'postCheck', delay: 50 },
      ],
    });
    form.type(visit.Id, { vn: true });
    const saving = form.save(visit);
    await vi.waitFor(() => expect(org.loading).toHaveLength(1));
    await Promise.all([saving, form.load(visit.Id)]);
    expect(answers().vn).toBe(true);
  });

  it.each([
    ['404', 'Error en servicio: No'],
    ['500', 'Aviso: No'],
  ])('stay unsaved if the service responds with code %s', async (codigoRespuesta, told) => {
    await org.answer('postCheck', {
      status: 200,
      body: { codigoRespuesta, mensajeRespuesta: 'No' },
    });
    form.type(visit.Id, { vn: true });
    expect(await form.saveTyped(visit)).toBe(false);
    expect(org.shownMessages).toEqual([told]);
    expect([answers().vn, form.isSaved(visit.Id)]).toEqual([true, false]);

    await org.client.steer({ answers: [] });
    expect(await form.saveTyped(visit)).toBe(true);
    expect(await form.saveTyped(visit)).toBe(true);
    expect(await posted()).toHaveLength(2);
    expect(org.shownMessages).toHaveLength(1);
    expect(form.isUpToDate(visit.Id)).toBe(true);
  });
});
