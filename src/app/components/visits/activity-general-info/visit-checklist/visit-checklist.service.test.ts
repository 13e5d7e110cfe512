import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import type { Event } from '../../../../models/event';
import { Stores } from '../../../../services/screen/stores';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { VisitChecklistService } from './visit-checklist.service';

const loadRoute = 'getCompVisita';
const savedMessage = 'Datos: Los datos se han guardado correctamente.';
const errorMessage = `Error: ${failedRequestMessage('guardar los datos')}`;

describe('Checklist answers', () => {
  const org = useOrg();
  let form: VisitChecklistService;
  let visit: Event;

  beforeEach(async () => {
    form = TestBed.inject(VisitChecklistService);
    visit = (await org.client.records('Event'))[0] as unknown as Event;
  });

  const answers = () => form.answersOf(visit.Id);
  const postedAnswers = async () =>
    (await org.writes('POST')).map(({ body }) => body as Record<string, unknown>);
  /** Saves checklist answers as if the user had entered them on another tablet. */
  const saveElsewhere = (values: object) =>
    org.client.send('POST', '/services/apexrest/postCheck', {
      body: { idVisita: visit.Id, ...values },
    });
  const readStoredRecord = async () =>
    (await org.client.records('Velmo_obj_complementarioVisitas__c')).find(
      ({ Name }) => Name === visit.Id,
    );

  it('are sent in a single request, and are the same when they are downloaded again', async () => {
    await form.load(visit.Id);
    expect([form.isSaved(visit.Id), answers().vn]).toEqual([false, null]);
    form.updateDraft(visit.Id, { vn: true, numerica: false, comentNumerica: 'Dos bajas' });
    expect(await form.save(visit)).toBe(true);
    expect(org.shownMessages).toEqual([savedMessage]);
    expect(form.isUpToDate(visit.Id)).toBe(true);
    // The org's service for saving a checklist depends on the order of the fields.
    expect(JSON.stringify((await postedAnswers())[0])).toBe(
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

  it('are sent as the text "undefined" for unanswered questions if the org has no checklist for the visit yet', async () => {
    await org.answer(loadRoute, { status: 200, body: '' });
    await form.load(visit.Id);
    form.updateDraft(visit.Id, { comentarios: 'Todo bien' });
    await form.save(visit);
    const [{ idVisita, vn, comentarios, ...others }] = await postedAnswers();
    expect([idVisita, vn, comentarios]).toEqual([visit.Id, 'undefined', 'Todo bien']);
    expect(Object.values(others)).toEqual(Array(10).fill('undefined'));
  });

  it.each(Object.entries(failures))(
    "don't overwrite earlier answers in the org if those can't be downloaded: %s",
    async (_, failure) => {
      await saveElsewhere({ vn: 'true', otrosMoviliza: 'Ruta nueva' });
      await org.client.clearRequests();
      await org.answer(loadRoute, failure);
      await form.load(visit.Id);
      expect([form.hasLoadingFailed(visit.Id), org.shownMessages]).toEqual([true, []]);

      form.updateDraft(visit.Id, { picos: false });
      expect(await form.save(visit)).toBe(false);
      expect([org.shownMessages, await postedAnswers()]).toEqual([[errorMessage], []]);

      await org.client.steer({ answers: [] });
      expect(await form.save(visit)).toBe(true);
      expect(await readStoredRecord()).toMatchObject({
        Velmo_fld_vn__c: true,
        Velmo_fld_picos__c: false,
        Velmo_fld_rotacion__c: null,
        Velmo_fld_otrosMoviliza__c: 'Ruta nueva',
      });
    },
  );

  it("are not replaced if the org's earlier answers arrive while the user is typing", async () => {
    await saveElsewhere({ vn: 'true', picos: 'true' });
    await org.answer(loadRoute, { delay: 100 });
    const loaded = form.load(visit.Id);
    form.updateDraft(visit.Id, { vn: false, comentVn: 'Sin bolsa' });
    // `save` waits until the org's earlier answers have arrived.
    await form.save(visit);
    await loaded;
    expect(answers()).toMatchObject({ vn: false, comentVn: 'Sin bolsa', picos: true });
    expect(await readStoredRecord()).toMatchObject({
      Velmo_fld_vn__c: false,
      Velmo_fld_picos__c: true,
    });
  });

  it('are not replaced by older answers if a slow response arrives after a save', async () => {
    await form.load(visit.Id);
    const olderResponse = await org.client.send(
      'GET',
      `/services/apexrest/${loadRoute}?idVisita=${visit.Id}`,
    );
    await org.client.steer({
      answers: [
        { match: loadRoute, status: 200, body: JSON.stringify(olderResponse.body), delay: 200 },
        { match: 'postCheck', delay: 50 },
      ],
    });
    form.updateDraft(visit.Id, { vn: true });
    const saving = form.save(visit);
    await vi.waitFor(() => expect(org.loadingTexts).toHaveLength(1));
    await Promise.all([saving, form.load(visit.Id)]);
    expect(answers().vn).toBe(true);
  });

  it.each([
    ['404', 'Error en servicio: No'],
    ['500', 'Aviso: No'],
  ])(
    "stay unsaved if the org's service responds with the error code %s",
    async (codigoRespuesta, message) => {
      await org.answer('postCheck', {
        status: 200,
        body: { codigoRespuesta, mensajeRespuesta: 'No' },
      });
      form.updateDraft(visit.Id, { vn: true });
      expect(await form.saveUnsavedInput(visit, '3')).toBe(false);
      expect(org.shownMessages).toEqual([message]);
      expect([answers().vn, form.isSaved(visit.Id)]).toEqual([true, false]);

      await org.client.steer({ answers: [] });
      expect(await form.saveUnsavedInput(visit, '3')).toBe(true);
      expect(await form.saveUnsavedInput(visit, '3')).toBe(true);
      expect(await postedAnswers()).toHaveLength(2);
      expect(org.shownMessages).toHaveLength(1);
      expect(form.isUpToDate(visit.Id)).toBe(true);
    },
  );
});
