import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import { setInputs, tap, texts } from '../../../../testing/screen';
import { Event } from '../../../models/event';
import type { PuntosDia } from '../../../models/meeting';
import type { DataModalProvider } from '../../../models/modal-field';
import type { EventResult, ValoracionVisita } from '../../../models/visit-outcome';
import { ActivityValoracionDataService } from '../../../services/data/activity-valoracion-data.service';
import { EventResultDataService } from '../../../services/data/event-result-data.service';
import { PuntosDiaDataService } from '../../../services/data/puntos-dia-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { HttpService } from '../../../services/org/http.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import type { RecordColumn, RecordForm } from './record-columns';
import { VisitRecordsComponent } from './visit-records.component';

const wording = {
  addLabel: 'Añadir',
  titles: ['Nuevo', 'Editar'],
  buttons: ['Añadir', 'Modificar'],
  question: '¿Seguro?',
  confirmLabel: 'Borrar',
} satisfies Partial<RecordForm<EventResult>>;
const columns: RecordColumn<EventResult>[] = [
  { field: 'Desviacion__c', title: 'Desviación' },
  { field: 'Causa__c', title: 'Causa' },
];
const form: RecordForm<EventResult> = { ...wording, fields: columns };
const visit = (Id: string, Velmo_fld_estado__c = '1') => new Event({ Id, Velmo_fld_estado__c });

describe('Results and other records of a visit', () => {
  const org = useOrg();
  /**
   * Values that the simulated user enters in the form for a record. Each time the form opens, the next entry
   * is used. When there are no more entries, the simulated user closes the form.
   */
  let nextInputs: Record<string, string>[];
  /** Values that the form for a record contained each time it opened. */
  let openedValues: unknown[][];

  beforeEach(() => {
    nextInputs = [];
    openedValues = [];
    Object.assign(TestBed.inject(NotificationsService), {
      confirmLoss: () => Promise.resolve(true),
      openModal: (_: unknown, { fields }: { fields: DataModalProvider[] }) => {
        openedValues.push(fields.map(({ data }) => data));
        const values = nextInputs.shift();
        for (const field of fields) field.data = values?.[field.name] ?? field.data;
        return Promise.resolve(values && fields);
      },
    });
  });

  function show(inputs: object) {
    const fixture = TestBed.createComponent(VisitRecordsComponent);
    const set = (values: object) => {
      setInputs(fixture, values);
      fixture.detectChanges();
    };
    set({
      visit: visit('desk'),
      title: '',
      noun: 'el resultado',
      empty: 'Nada.',
      ...inputs,
    });
    const screen = fixture.nativeElement as HTMLElement;
    const component = fixture.componentInstance as unknown as Record<string, () => Promise<void>>;
    const actionSpies = ['add', 'edit', 'delete', 'choose'].map((name) =>
      vi.spyOn(component, name),
    );
    return {
      set,
      screen,
      get rows() {
        fixture.detectChanges();
        return [...screen.querySelectorAll('tbody tr')].map((row) =>
          texts(row, 'td:not(.actions)'),
        );
      },
      /** Taps a button by its text or accessible name, and waits until the resulting saves are complete. */
      async tap(name: string, times = 1) {
        tap(screen, name, times);
        await fixture.whenStable();
        await Promise.all(
          actionSpies.flatMap(({ mock }) => mock.results.map(({ value }) => value)),
        );
        fixture.detectChanges();
      },
    };
  }

  async function showResults() {
    await org.client.steer({
      records: {
        Resultado_visita__c: [
          { Name: 'desk', Desviacion__c: 'Menos barril', Causa__c: 'Obras' },
          { Name: 'other', Desviacion__c: 'Sin carta' },
        ],
      },
    });
    const store = TestBed.inject(EventResultDataService);
    store.set(await readRecords());
    return show({ store, columns, form });
  }
  const readRecords = () => org.client.records('Resultado_visita__c');
  const readStoredTexts = async () =>
    (await readRecords())
      .filter(({ Name }) => Name === 'desk')
      .map((row) => [row['Desviacion__c'], row['Causa__c']]);

  it('are created, updated and deleted in the org', async () => {
    const list = await showResults();
    expect(list.rows).toEqual([['Menos barril', 'Obras']]);

    nextInputs = [{ Desviacion__c: 'Rotura' }, { Causa__c: 'Huelga' }];
    await list.tap('Añadir');
    expect(list.rows).toEqual([
      ['Menos barril', 'Obras'],
      ['Rotura', '–'],
    ]);
    await list.tap('Editar Rotura');
    await list.tap('Eliminar Menos barril', 2);
    expect(list.rows).toEqual([['Rotura', 'Huelga']]);
    expect(await readStoredTexts()).toEqual(list.rows);
    expect(openedValues).toEqual([
      ['', ''],
      ['Rotura', ''],
    ]);

    list.set({ visit: visit('other') });
    expect(list.rows).toEqual([['Sin carta', '–']]);
    await list.tap('Eliminar Sin carta');
    expect(list.screen.querySelector('.empty')?.textContent).toMatch(
      /Nada\.\s+Añádalos con «Añadir»/,
    );
    expect(org.shownMessages).toEqual([]);
  });

  it('are added even if the user has created a record with some of the same values on another device', async () => {
    const list = await showResults();
    const otherRecord = { Name: 'desk', Desviacion__c: 'Sin terraza', Causa__c: 'Lluvia' };
    await TestBed.inject(HttpService).createRecord('Resultado_visita__c', otherRecord);

    nextInputs = [{ Causa__c: 'Lluvia' }];
    await list.tap('Añadir');
    expect(await readStoredTexts()).toEqual([
      ['Menos barril', 'Obras'],
      ['Sin terraza', 'Lluvia'],
      [null, 'Lluvia'],
    ]);
  });

  it.each(Object.entries(failures))(
    "keep the typed values if the org doesn't accept them, and are created only once: %s",
    async (_, failure) => {
      const list = await showResults();
      await org.answer('sobjects/Resultado_visita__c', { ...failure, times: 2 });

      nextInputs = [{ Desviacion__c: 'Rotura' }, {}, { Causa__c: 'Huelga' }];
      await list.tap('Añadir');
      expect(openedValues).toEqual([
        ['', ''],
        ['Rotura', ''],
        ['Rotura', ''],
      ]);
      expect(org.shownMessages).toEqual([
        failedRequestMessage('guardar el resultado'),
        failedRequestMessage('guardar el resultado'),
      ]);
      expect(await readStoredTexts()).toEqual([
        ['Menos barril', 'Obras'],
        ['Rotura', 'Huelga'],
      ]);

      await org.answer('sobjects/Resultado_visita__c', failure);
      nextInputs = [{ Causa__c: 'Calor' }];
      await list.tap('Editar Rotura');
      expect(openedValues.at(-1)).toEqual(['Rotura', 'Calor']);
      // The rejected change is no longer listed as pending, because the user has closed the form.
      expect(pending()).toEqual([]);
      await list.tap('Eliminar Rotura');
      expect(org.shownMessages.at(-1)).toBe(failedRequestMessage('eliminar el resultado'));
      expect(list.rows).toEqual([
        ['Menos barril', 'Obras'],
        ['Rotura', 'Huelga'],
      ]);
    },
  );

  it('are not duplicated after a lost response', async () => {
    const list = await showResults();
    // Simulate a lost response: the request fails, but the org has the record before the retry.
    await org.answer('POST', { ...failures.unreadable, times: 1 });
    const { openModal } = TestBed.inject(NotificationsService);
    TestBed.inject(NotificationsService).openModal = async (...modal) => {
      if (openedValues.length === 1)
        await org.client.send('POST', '/services/data/v53.0/sobjects/Resultado_visita__c', {
          body: { Name: 'desk', Desviacion__c: 'Rotura' },
        });
      return openModal(...modal);
    };
    nextInputs = [{ Desviacion__c: 'Rotura ' }, { Causa__c: 'Huelga' }];
    await list.tap('Añadir');
    expect(list.rows).toEqual([
      ['Menos barril', 'Obras'],
      ['Rotura', 'Huelga'],
    ]);
    expect(await readStoredTexts()).toEqual(list.rows);

    const { Id } = (await readRecords()).at(-1)!;
    await org.client.send(
      'DELETE',
      `/services/data/v53.0/sobjects/Resultado_visita__c/${Id as string}`,
    );
    await list.tap('Eliminar Rotura');
    expect(list.rows).toEqual([['Menos barril', 'Obras']]);

    await org.answer('DELETE', lostResponse);
    await list.tap('Eliminar Menos barril');
    expect(list.rows).toEqual([]);
    expect(await readStoredTexts()).toEqual([]);
    expect(org.shownMessages).toHaveLength(1);
  });

  it('appear only in the list for their record type, even if they are new', async () => {
    await org.download();
    const store = TestBed.inject(ActivityValoracionDataService);
    const [{ Name }] = store.list();
    const lists = (['Puntos_fuertes', 'Puntos_a_trabajar'] as const).map((type) => {
      const field =
        type === 'Puntos_fuertes'
          ? 'Punto_fuerte_pasos_de_la_visita__c'
          : 'Punto_a_trabajar_pasos_de_la_visita__c';
      const fields: RecordColumn<ValoracionVisita>[] = [{ field }];
      const RecordTypeId = TestBed.inject(RecordTypeDataService).getRecordTypeByDeveloperName(
        type,
        store.apiName,
      )!.Id;
      return show({
        store,
        visit: visit(Name),
        kind: { RecordTypeId },
        columns: fields,
        form: { ...wording, fields },
      });
    });
    nextInputs = [{ Punto_a_trabajar_pasos_de_la_visita__c: 'Escuchar' }];
    await lists[1].tap('Añadir');
    expect(lists.map(({ rows }) => rows)).toEqual([
      [['Prepara bien cada visita']],
      [['Cerrar con una fecha concreta'], ['Escuchar']],
    ]);
    expect(await org.client.records(store.apiName)).toHaveLength(3);
  });

  it('show a newly chosen value at once, and the previous value again if the org rejects the change', async () => {
    await org.download();
    const store = TestBed.inject(PuntosDiaDataService);
    const [point] = store.list();
    await TestBed.inject(PicklistsService).download(store.apiName);
    const options = TestBed.inject(PicklistsService).of(store.apiName, 'Evaluacion__c');
    const fields: RecordColumn<PuntosDia>[] = [
      { field: 'Punto_del_dia__c', title: 'Punto del día' },
      { field: 'Evaluacion__c', title: 'Evaluación', options, isEditableInRow: true },
    ];
    const list = show({ store, visit: visit(point.Name), columns: fields });
    const choose = (value: string) => {
      Object.assign(TestBed.inject(NotificationsService), {
        openPopover: () => Promise.resolve({ value }),
      });
      return list.tap('Evaluación Resultados del mes En curso');
    };
    await org.answer('PATCH', { ...failures['refused by status'], delay: 50 });
    const choosing = choose('3');
    await vi.waitFor(() => expect(list.rows[0][1]).toBe('No cumplido'));
    await choosing;
    await vi.waitFor(() => expect(list.rows[0][1]).toBe('En curso'));
    expect(org.shownMessages).toEqual([failedRequestMessage('guardar el resultado')]);

    await org.client.steer({ answers: [] });
    await choose('1');
    await vi.waitFor(() => expect(point.Evaluacion__c).toBe('1'));
    expect(list.rows[0][1]).toBe('Cumplido');
  });

  describe('that every new visit gets by default', () => {
    const columns: RecordColumn<PuntosDia>[] = [{ field: 'Punto_del_dia__c' }];
    const proposals = ['Ventas', 'Novedades'].map((Punto_del_dia__c) => ({ Punto_del_dia__c }));
    const showPoints = (state?: string) =>
      show({
        store: TestBed.inject(PuntosDiaDataService),
        visit: visit('new', state),
        columns,
        proposals,
      });
    const points = async () =>
      (await org.client.records('Punto_del_dia_propuesto_visita__c'))
        .filter(({ Name }) => Name === 'new')
        .map(({ Punto_del_dia__c }) => Punto_del_dia__c);
    const rows = proposals.map(({ Punto_del_dia__c }) => [Punto_del_dia__c]);

    it('are saved once, and only if the user can edit the visit', async () => {
      expect(showPoints('3').rows).toEqual(rows);
      expect(await org.client.requests()).toEqual([]);

      await org.answer('composite', lostResponse);
      const lists = [showPoints(), showPoints()];
      expect(lists[0].screen.textContent).toContain('Preparando el resultado…');
      const store = TestBed.inject(PuntosDiaDataService);
      await vi.waitFor(() => expect(store.getPuntosDiaByEvent('new')).toHaveLength(2));
      for (const list of lists) expect(list.rows).toEqual(rows);
      expect(await points()).toEqual(rows.flat());
      expect(lists[0].screen.textContent).not.toContain('Preparando');

      // Empty the in-memory store, as if another user had saved the default records after this user's
      // sign-in.
      store.clear();
      showPoints();
      await vi.waitFor(() => expect(store.getPuntosDiaByEvent('new')).toHaveLength(2));
      expect(await points()).toEqual(rows.flat());
    });

    it('are not duplicated if the browser repeats the request', async () => {
      const http = TestBed.inject(HttpService);
      const create = http.createRecords.bind(http);
      vi.spyOn(http, 'createRecords').mockImplementation(async (...sent) => {
        await create(...sent);
        return create(...sent);
      });
      const list = showPoints();
      const store = TestBed.inject(PuntosDiaDataService);
      await vi.waitFor(() => expect(store.getPuntosDiaByEvent('new')).toHaveLength(2));
      expect(list.rows).toEqual(rows);
      expect(await points()).toEqual(rows.flat());
    });

    it.each(Object.entries(failures))(
      'are never saved only in part if the request fails: %s',
      async (_, failure) => {
        await org.answer('composite', failure);
        const list = showPoints();
        await org.waitForMessages(expect.stringMatching(/^Error en la peticion para preparar/));
        expect(list.rows).toEqual(rows);
        await org.client.steer({ answers: [] });
        await list.tap('Volver a intentarlo');
        await vi.waitFor(() => expect(list.screen.textContent).toContain('Ventas'));
        await vi.waitFor(async () => expect(await points()).toEqual(rows.flat()));
      },
    );
  });

  it('are read-only if the visit is closed', async () => {
    const list = await showResults();
    list.set({ visit: visit('desk', '3') });
    expect(list.screen.querySelectorAll('button, ion-button')).toHaveLength(0);
    expect(list.rows).toHaveLength(1);
  });
});
