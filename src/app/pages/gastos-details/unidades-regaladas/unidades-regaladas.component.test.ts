import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { waiting } from '../../../../testing/pending';
import { render, tap } from '../../../../testing/screen';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DistribuidoresService } from '../distribuidores.service';
import { noFiltros } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { UnidadesRegaladasComponent } from './unidades-regaladas.component';

const units = 'Lum_obj_unidadesRegaladasRappel__c';
const failed = 'Error: Algo ha fallado en el servicio';

describe('Free units tab', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [DistribuidoresService] }));
  const org = useOrg();

  function open() {
    const part = render(UnidadesRegaladasComponent);
    const screen = part.nativeElement as HTMLElement;
    const notifications = TestBed.inject(NotificationsService);
    const find = (selector: string) => {
      part.detectChanges();
      return [...screen.querySelectorAll<HTMLElement>(selector)];
    };
    /** Opens a dialog that closes with this result. Returns the mock that records the dialog's inputs. */
    const answer = (result: unknown, openDialog: () => void) => {
      const modal = vi.spyOn(notifications, 'openModal').mockResolvedValue(result as never);
      openDialog();
      return modal;
    };
    return {
      screen,
      units: () => find('tbody .units').map(({ textContent }) => textContent.trim()),
      text: () =>
        find('table, footer')
          .map(({ textContent }) => textContent)
          .join(' '),
      async choose(id: string, rows: number) {
        notifications.showChoice = () => Promise.resolve(id);
        tap(screen, 'Distribuidor');
        await vi.waitFor(() => expect(find('tbody .units')).toHaveLength(rows));
      },
      setUnits: (row: number, result: unknown) =>
        answer(result, () => find('tbody .units button')[row].click()),
      filter: (filtros: object) =>
        answer({ ...noFiltros, ...filtros }, () => tap(screen, 'Filtrar')),
      leave: () => part.destroy(),
    };
  }
  const held = () => org.client.records(units);
  const change = (fields: Record<string, unknown>) =>
    org.client.steer({ changes: { [units]: fields } });
  /** Lets the org process the next save, but loses its response and cuts off the check that follows. */
  const loseAnswer = () =>
    org.client.steer({
      answers: [
        { match: 'post', ...lostResponse, times: 1 },
        { match: 'getUnidades', delay: 1, times: 1 },
        { match: 'getUnidades', ...failures['cut off'], times: 1 },
      ],
    });
  const sent = async () =>
    (await org.client.requests()).filter(({ url }) => url.includes('UnidadesRegaladas')).at(-1)!
      .body as { unidadesRegaladas: object[] };

  it('keeps unsaved changes if the user selects another distributor, leaves the page, or a save fails', async () => {
    const first = await held();
    const [{ Lum_fld_distribuidor__c, Id }] = first;
    const distributor = Lum_fld_distribuidor__c as string;
    let page = open();
    expect(page.text()).toContain('Elija un distribuidor');
    await page.choose(distributor, 24);
    expect(page.setUnits(0, '0').mock.lastCall![1]).toMatchObject({ clave: true, udOrg: 6 });
    await vi.waitFor(() => expect(page.units()[0]).toBe('0'));
    page.setUnits(1, undefined);
    page.setUnits(2, '1');
    await vi.waitFor(() => expect(waiting()).toHaveLength(2));
    page.setUnits(2, `${first[2]['Lum_fld_unidades__c'] as number}`);
    await vi.waitFor(() => expect(waiting()).toHaveLength(1));
    await page.choose('', 45);
    page.leave();

    page = open();
    await page.choose(distributor, 24);
    expect(page.units().slice(0, 2)).toEqual(['0', '12']);
    await org.answer('postGuardar', failures['cut off']);
    tap(page.screen, 'Guardar');
    await vi.waitFor(() =>
      expect(org.shownMessages.join()).toContain(`${failed} postGuardarUnidadesRegaladas`),
    );
    expect(page.text()).toContain('Sin guardar');

    await org.client.steer({ answers: [] });
    page.filter({ pdv: 'other' });
    await vi.waitFor(() => expect(page.text()).toContain('No hay resultados'));
    expect(page.text()).toContain('24 líneas: 0 a la vista y 24 ocultas por el filtro');
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toContain('Se ha guardado correctamente'));
    expect(page.text()).not.toContain('Sin guardar');
    expect((await held()).find((row) => row['Id'] === Id)).toMatchObject({
      Lum_fld_unidades__c: 0,
    });
    const { unidadesRegaladas } = await sent();
    expect(unidadesRegaladas).toHaveLength(24);
    expect(unidadesRegaladas[0]).toMatchObject({
      id: Id,
      unidadesRegaloOriginal: 6,
      unidadesRegaloModif: 0,
      mesTrasmision: expect.any(String),
    });
    page.filter({});
    await vi.waitFor(() => expect(page.units()[0]).toBe('0'));
  });

  it.each([
    ['Guardar', 'guardar'],
    ['Guardar y liquidar', 'liquidar'],
  ])(
    'sends nothing after a tap on "%s" if no distributor is selected or there are no free units',
    async (button, verb) => {
      await org.client.steer({ records: { [units]: [] } });
      const page = open();
      tap(page.screen, button);
      await org.waitForMessages(`Elija el distribuidor cuyas unidades quiere ${verb}.`);
      await page.choose('', 0);
      await vi.waitFor(() => expect(page.text()).toContain('No hay unidades regaladas'));
      tap(page.screen, button);
      await vi.waitFor(() =>
        expect(org.shownMessages.at(-1)).toBe(`No hay unidades regaladas que ${verb}.`),
      );
      expect((await org.client.requests()).every(({ method }) => method === 'GET')).toBe(true);
    },
  );

  it("keeps the user's changes if a colleague changes units too, and asks to check these before settling", async () => {
    await org.client.steer({ records: { [units]: (await held()).slice(0, 2) } });
    const page = open();
    await page.choose('', 2);
    page.setUnits(0, '5');
    await vi.waitFor(() => expect(page.units()).toEqual(['5', '12']));
    await change({ Lum_fld_unidades__c: 3, Lum_fld_concepto__c: '3' });
    tap(page.screen, 'Guardar');
    await org.waitForMessages('Se ha guardado correctamente');
    expect(page.units()).toEqual(['5', '3']);
    const now = { Lum_fld_concepto__c: '3', Lum_fld_liquidada__c: false };
    expect(await held()).toMatchObject([
      { ...now, Lum_fld_unidades__c: 5 },
      { ...now, Lum_fld_unidades__c: 3 },
    ]);

    await change({ Lum_fld_unidades__c: 2 });
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() =>
      expect(org.shownMessages[1]).toContain('han cambiado desde que las abrió'),
    );
    expect(await held()).toMatchObject([now, now]);
    await vi.waitFor(() => expect(page.units()).toEqual(['2', '2']));
    await change({ Lum_fld_liquidada__c: true });
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() => expect(org.shownMessages[2]).toContain('ya estaban liquidadas'));
    expect(org.shownMessages).toHaveLength(3);
  });

  it('settles rows only once after a lost response, and leaves out rows that the user has not seen', async () => {
    const [first, second] = await held();
    await org.client.steer({ records: { [units]: [first] } });
    const page = open();
    await page.choose('', 1);
    await loseAnswer();
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain(failed));
    expect(page.units()).toEqual(['6']);

    const settled = await held();
    expect(settled).toMatchObject([{ Lum_fld_liquidada__c: true }]);
    await org.client.steer({ answers: [], records: { [units]: [...settled, second] } });
    tap(page.screen, 'Guardar y liquidar');
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() =>
      expect(org.shownMessages).toContain('Se ha guardado y liquidado correctamente'),
    );
    expect(page.text()).toContain('No hay unidades regaladas que liquidar');
    expect((await held()).map((row) => row['Lum_fld_liquidada__c'])).toEqual([true, false]);
    await page.choose('', 1);
  });

  it('tells the user if changes are too late because the units were already settled', async () => {
    await org.client.steer({ records: { [units]: (await held()).slice(0, 2) } });
    const page = open();
    await page.choose('', 2);
    page.setUnits(0, '4');
    await loseAnswer();
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain(failed));
    await org.client.steer({ answers: [] });
    page.setUnits(1, '5');
    await vi.waitFor(() => expect(page.units()).toEqual(['4', '5']));
    org.shownMessages.length = 0;
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain('ya estaban liquidadas'));
    expect(org.shownMessages).toHaveLength(1);
    expect(!!waiting().length).toBe(false);
  });

  it.each(['Guardar', 'Guardar y liquidar'])(
    'lists a change as pending after a lost response to "%s", until a download shows it was saved',
    async (button) => {
      await org.client.steer({ records: { [units]: (await held()).slice(0, 1) } });
      const page = open();
      await page.choose('', 1);
      page.setUnits(0, '4');
      await loseAnswer();
      tap(page.screen, button);
      await vi.waitFor(() => expect(org.shownMessages.join()).toContain(failed));
      expect(waiting()).toMatchObject([
        { object: 'Unidad regalada', name: 'Bar Madroño, Korvane Clásica barril 30 L' },
      ]);
      await page.choose('', button === 'Guardar' ? 1 : 0);
      await vi.waitFor(() =>
        expect([page.text(), !!waiting().length]).toEqual([
          expect.not.stringContaining('Sin guardar'),
          false,
        ]),
      );
      expect(org.shownMessages).toHaveLength(1);
    },
  );

  it.each([
    ['Guardar', 'postGuardarUnidadesRegaladas'],
    ['Guardar y liquidar', 'postEnviarUnidadesRegaladas'],
  ])(
    'names the save in the error message if the download before it fails: "%s"',
    async (button, service) => {
      const page = open();
      await page.choose('', 45);
      await org.answer('getUnidades', failures['cut off']);
      tap(page.screen, button);
      await org.waitForMessages(expect.stringContaining(`${failed} ${service}:`) as string);
    },
  );

  it('finishes a save with the shown units even if the user leaves the page', async () => {
    const page = open();
    await page.choose('', 45);
    page.setUnits(0, '4');
    await org.answer('postGuardar', failures['refused by status']);
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain(failed));
    await org.answer('getUnidades', { delay: 100 });
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    page.leave();
    await vi.waitFor(() => expect(org.shownMessages).toContain('Se ha guardado correctamente'));
    expect((await held())[0]).toMatchObject({ Lum_fld_unidades__c: 4 });
  });

  it('shows a dash for a deleted product, and lists its pending change by point of sale', async () => {
    await org.client.steer({ records: { Product2: [] } });
    const page = open();
    await page.choose('', 45);
    expect(page.text()).toContain('Bar Madroño 500001Distribuciones Norte D0001 – –');
    page.setUnits(0, '4');
    await vi.waitFor(() => expect(waiting()).toMatchObject([{ name: 'Bar Madroño' }]));
  });

  it('distinguishes identical rows without IDs, and returns them to the org in their original format', async () => {
    const row = { codigoPdv: '1', tarifaxUnidad: 9, unidadesRegaloOriginal: 6, concepto: '1' };
    const rows = ['02', '02', '03'].map((mesLiquidacion) => ({
      ...{ ...row, mesLiquidacion },
      unidadesRegaloModif: 6,
    }));
    const wpCod = { codigoRespuesta: '200' };
    await org.client.steer({
      answers: [
        { match: 'getUnidades', body: { wpCod, unidadesRegaladas: rows } },
        { match: 'postGuardar', body: wpCod },
      ],
    });
    let page = open();
    await page.choose('', 3);
    page.setUnits(1, '2');
    await vi.waitFor(() => expect(page.units()).toEqual(['6', '2', '6']));
    page.leave();

    page = open();
    await page.choose('', 3);
    expect(page.units()).toEqual(['6', '2', '6']);
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toContain('Se ha guardado correctamente'));
    rows[1].unidadesRegaloModif = 2;
    expect((await sent()).unidadesRegaladas).toEqual(rows);
  });

  it('does not report a successful save if the units could not be downloaded', async () => {
    await org.answer('getUnidades', failures['refused by status']);
    const page = open();
    await page.choose('', 0);
    await vi.waitFor(() => expect(page.text()).toContain('No se han podido descargar'));
    await org.client.steer({ answers: [] });
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(page.units()).toHaveLength(45));
    expect(org.shownMessages).toHaveLength(1);
  });
});
