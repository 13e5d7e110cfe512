/*
 * Checks the tab with free products through its screen: unsaved changes, saving, settling, lost
 * responses, and changes that a colleague makes in the meantime. The `open` helper renders the tab
 * and returns functions that answer its dialogs and read its rows, while the helpers after it read
 * or steer the org. Unsaved changes are kept in a service outside the component, so a test can
 * leave the page, open it again and still find them. Most results are compared in three places:
 * the table, the messages and the stored records.
 */
import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { unsavedInput } from '../../../../testing/pending';
import { render, tap, texts } from '../../../../testing/screen';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DistribuidoresService } from '../distribuidores.service';
import { noFiltros } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { UnidadesRegaladasComponent } from './unidades-regaladas.component';

const unitsObject = 'Lum_obj_unidadesRegaladasRappel__c';
const serviceError = 'Error: Algo ha fallado en el servicio';

describe('Tab with free products', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [DistribuidoresService] }));
  const org = useOrg();

  function open() {
    const fixture = render(UnidadesRegaladasComponent);
    const screen = fixture.nativeElement as HTMLElement;
    const notifications = TestBed.inject(NotificationsService);
    const find = (selector: string) => {
      // Renders before each query, so that helpers built on `find` can poll for new data.
      fixture.detectChanges();
      return [...screen.querySelectorAll<HTMLElement>(selector)];
    };
    /**
     * Calls `openDialog`, and simulates a dialog that closes with `result`. Returns the mock that has
     * recorded the dialog's inputs.
     */
    const answerDialog = (result: unknown, openDialog: () => void) => {
      // The answer has to be in place before `openDialog` runs, or the real dialog would open.
      const openModal = vi.spyOn(notifications, 'openModal').mockResolvedValue(result as never);
      openDialog();
      return openModal;
    };
    return {
      screen,
      units: () => find('tbody .units').map(({ textContent }) => textContent.trim()),
      text: () =>
        find('table, footer')
          .map(({ textContent }) => textContent)
          .join(' '),
      async selectDistributor(id: string, rowCount: number) {
        notifications.showChoice = () => Promise.resolve(id);
        tap(screen, 'Distribuidor');
        // The number of rows tells that the download has arrived. If the table already had this
        // many rows before, the caller has to wait for something else as well.
        await vi.waitFor(() => expect(find('tbody .units')).toHaveLength(rowCount));
      },
      // The row is an index into the visible rows. An undefined result stands for a dialog that
      // was closed without a choice.
      setUnits: (row: number, result: unknown) =>
        answerDialog(result, () => find('tbody .units button')[row].click()),
      filter: (filtros: object) =>
        answerDialog({ ...noFiltros, ...filtros }, () => tap(screen, 'Filtrar')),
      leave: () => fixture.destroy(),
    };
  }
  const storedUnits = () => org.client.records(unitsObject);
  // Sets the fields on every record of the object, as a colleague's change to all rows would.
  const changeInOrg = (fields: Record<string, unknown>) =>
    org.client.steer({ changes: { [unitsObject]: fields } });
  /**
   * Lets the org process the next save, but loses the response. The request that checks the result of the
   * save fails, too.
   */
  const loseResponse = () =>
    org.client.steer({
      answers: [
        { match: 'post', ...lostResponse, times: 1 },
        { match: 'getUnidades', delay: 1, times: 1 },
        { match: 'getUnidades', ...failures['cut off'], times: 1 },
      ],
    });
  // Downloads match this text too, so the body is that of a save only if no download has followed
  // it.
  const lastRequestBody = async () =>
    (await org.client.requests()).filter(({ url }) => url.includes('UnidadesRegaladas')).at(-1)!
      .body as { unidadesRegaladas: object[] };

  it('has a single filled button: "Distribuidor" until the user selects a distributor, then "Guardar y liquidar"', async () => {
    const page = open();
    // A button counts as filled if it lacks the outline attribute. Comparing the complete list
    // also catches a second filled button.
    const waitForFilled = (...names: string[]) =>
      vi.waitFor(() => expect(texts(page.screen, 'ion-button:not([fill=outline])')).toEqual(names));
    await waitForFilled('Distribuidor');
    await page.selectDistributor('', 45);
    await waitForFilled('Guardar y liquidar');
  });

  it('keeps unsaved changes if a save fails, or if the user selects another distributor or leaves the page', async () => {
    const initialUnits = await storedUnits();
    const [{ Lum_fld_distribuidor__c, Id }] = initialUnits;
    const distributor = Lum_fld_distribuidor__c as string;
    let page = open();
    expect(page.text()).toContain('Elija un distribuidor');
    await page.selectDistributor(distributor, 24);
    expect(page.setUnits(0, '0').mock.lastCall![1]).toMatchObject({ clave: true, udOrg: 6 });
    await vi.waitFor(() => expect(page.units()[0]).toBe('0'));
    // This dialog is cancelled, so only rows 0 and 2 count as unsaved below.
    page.setUnits(1, undefined);
    page.setUnits(2, '1');
    await vi.waitFor(() => expect(unsavedInput()).toHaveLength(2));
    // Puts row 2 back to the value that the org has. There is nothing left to save for it, so its
    // change is discarded and the count drops from 2 to 1.
    page.setUnits(2, `${initialUnits[2]['Lum_fld_unidades__c'] as number}`);
    await vi.waitFor(() => expect(unsavedInput()).toHaveLength(1));
    await page.selectDistributor('', 45);
    page.leave();

    page = open();
    await page.selectDistributor(distributor, 24);
    // Row 0 shows the change that survived leaving the page, and row 1 the value of the org.
    expect(page.units().slice(0, 2)).toEqual(['0', '12']);
    // Only the save itself is cut off. The download that precedes it still succeeds.
    await org.answer('postGuardar', failures['cut off']);
    tap(page.screen, 'Guardar');
    await vi.waitFor(() =>
      expect(org.shownMessages.join()).toContain(`${serviceError} postGuardarUnidadesRegaladas`),
    );
    expect(page.text()).toContain('Sin guardar');

    await org.client.steer({ answers: [] });
    // Hides all rows before saving, because the filter must affect only the view: the request
    // below still contains all 24 rows.
    page.filter({ pdv: 'other' });
    await vi.waitFor(() => expect(page.text()).toContain('No hay resultados'));
    expect(page.text()).toContain('24 líneas: 0 a la vista y 24 ocultas por el filtro');
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toContain('Se ha guardado correctamente'));
    expect(page.text()).not.toContain('Sin guardar');
    expect((await storedUnits()).find((row) => row['Id'] === Id)).toMatchObject({
      Lum_fld_unidades__c: 0,
    });
    const { unidadesRegaladas } = await lastRequestBody();
    expect(unidadesRegaladas).toHaveLength(24);
    // The original number stays at 6 and the change travels in its own field, so the org receives
    // both.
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
    'sends nothing after a tap on "%s" if no distributor is selected or there is nothing to settle',
    async (button, verb) => {
      await org.client.steer({ records: { [unitsObject]: [] } });
      const page = open();
      // The first tap comes before any selection, the second one after a selection without rows.
      // Each has its own message.
      tap(page.screen, button);
      await org.waitForMessages(`Elija el distribuidor cuyas unidades quiere ${verb}.`);
      await page.selectDistributor('', 0);
      await vi.waitFor(() => expect(page.text()).toContain('No hay unidades regaladas'));
      tap(page.screen, button);
      await vi.waitFor(() =>
        expect(org.shownMessages.at(-1)).toBe(`No hay unidades regaladas que ${verb}.`),
      );
      // Saving and settling use POST, so nothing but GET requests means that nothing was sent.
      expect((await org.client.requests()).every(({ method }) => method === 'GET')).toBe(true);
    },
  );

  it("keeps the user's changes if a colleague changes the same rows, and settles rows that a colleague has changed only after the user could check them", async () => {
    await org.client.steer({ records: { [unitsObject]: (await storedUnits()).slice(0, 2) } });
    const page = open();
    await page.selectDistributor('', 2);
    page.setUnits(0, '5');
    await vi.waitFor(() => expect(page.units()).toEqual(['5', '12']));
    // The user has changed only the units of row 0. The save therefore combines the user's 5 units
    // with the colleague's concept in that row, and row 1 takes over both new values.
    await changeInOrg({ Lum_fld_unidades__c: 3, Lum_fld_concepto__c: '3' });
    tap(page.screen, 'Guardar');
    await org.waitForMessages('Se ha guardado correctamente');
    expect(page.units()).toEqual(['5', '3']);
    const expectedFields = { Lum_fld_concepto__c: '3', Lum_fld_liquidada__c: false };
    expect(await storedUnits()).toMatchObject([
      { ...expectedFields, Lum_fld_unidades__c: 5 },
      { ...expectedFields, Lum_fld_unidades__c: 3 },
    ]);

    // The user has seen 5 and 3 units, but the org now has 2 in both rows. Settling compares the
    // two states and stops before sending.
    await changeInOrg({ Lum_fld_unidades__c: 2 });
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() =>
      expect(org.shownMessages[1]).toContain('han cambiado desde que las abrió'),
    );
    expect(await storedUnits()).toMatchObject([expectedFields, expectedFields]);
    // The table already shows the new values, so a second tap would settle what the user can now
    // see.
    await vi.waitFor(() => expect(page.units()).toEqual(['2', '2']));
    // Settled rows are missing from the next download. Nothing is left to send, and no response
    // was lost before, so the user gets a notice instead of a success message.
    await changeInOrg({ Lum_fld_liquidada__c: true });
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() => expect(org.shownMessages[2]).toContain('ya estaban liquidadas'));
    expect(org.shownMessages).toHaveLength(3);
  });

  it('settles free products only once after a lost response, and leaves out those that the user has not seen', async () => {
    const [first, second] = await storedUnits();
    await org.client.steer({ records: { [unitsObject]: [first] } });
    const page = open();
    await page.selectDistributor('', 1);
    // The download before the settlement uses up the delayed answer, and the check after the lost
    // response gets the one that is cut off. The tab therefore cannot know that the org has
    // settled the row.
    await loseResponse();
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain(serviceError));
    // The row stays in the table as long as the result is unknown.
    expect(page.units()).toEqual(['6']);

    const settledUnits = await storedUnits();
    expect(settledUnits).toMatchObject([{ Lum_fld_liquidada__c: true }]);
    // The org now has the settled row and a new one that the user has not seen.
    await org.client.steer({ answers: [], records: { [unitsObject]: [...settledUnits, second] } });
    // The refreshed list is empty because the new row is left out. After a lost response this
    // counts as success, and no second settlement is sent. The second tap must not change that.
    tap(page.screen, 'Guardar y liquidar');
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() =>
      expect(org.shownMessages).toContain('Se ha guardado y liquidado correctamente'),
    );
    expect(page.text()).toContain('No hay unidades regaladas que liquidar');
    expect((await storedUnits()).map((row) => row['Lum_fld_liquidada__c'])).toEqual([true, false]);
    // The new row appears only after the distributor is selected again.
    await page.selectDistributor('', 1);
  });

  it('tells the user if changes come too late because the free products were already settled', async () => {
    await org.client.steer({ records: { [unitsObject]: (await storedUnits()).slice(0, 2) } });
    const page = open();
    await page.selectDistributor('', 2);
    page.setUnits(0, '4');
    await loseResponse();
    tap(page.screen, 'Guardar y liquidar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain(serviceError));
    await org.client.steer({ answers: [] });
    // This change comes after the org has settled both rows with 4 and 12 units, so it can no
    // longer be saved.
    page.setUnits(1, '5');
    await vi.waitFor(() => expect(page.units()).toEqual(['4', '5']));
    // Empties the list, so that the count below covers only the next tap.
    org.shownMessages.length = 0;
    tap(page.screen, 'Guardar');
    // The change to 4 units was part of the lost request and is dropped silently. The change to 5
    // differs from the 12 units that were sent, so the user has to be told.
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain('ya estaban liquidadas'));
    expect(org.shownMessages).toHaveLength(1);
    expect(!!unsavedInput().length).toBe(false);
  });

  it.each(['Guardar', 'Guardar y liquidar'])(
    'lists a change as unsaved after a lost response to "%s", until a download shows that the org has the change',
    async (button) => {
      await org.client.steer({ records: { [unitsObject]: (await storedUnits()).slice(0, 1) } });
      const page = open();
      await page.selectDistributor('', 1);
      page.setUnits(0, '4');
      await loseResponse();
      tap(page.screen, button);
      await vi.waitFor(() => expect(org.shownMessages.join()).toContain(serviceError));
      // The org has processed the change, but without a response it stays listed as unsaved.
      expect(unsavedInput()).toMatchObject([
        { object: 'Unidad regalada', name: 'Bar Madroño, Korvane Clásica barril 30 L' },
      ]);
      // A saved row is still open and is downloaded again, whereas a settled one is gone.
      await page.selectDistributor('', button === 'Guardar' ? 1 : 0);
      await vi.waitFor(() =>
        expect([page.text(), !!unsavedInput().length]).toEqual([
          expect.not.stringContaining('Sin guardar'),
          false,
        ]),
      );
      // The only message is the error from before. The change matches what was sent, so it
      // disappears without a notice.
      expect(org.shownMessages).toHaveLength(1);
    },
  );

  it.each([
    ['Guardar', 'postGuardarUnidadesRegaladas'],
    ['Guardar y liquidar', 'postEnviarUnidadesRegaladas'],
  ])(
    'downloads the free products again before each save, and reports a failure of this download as a failed save: button "%s"',
    async (button, service) => {
      const page = open();
      await page.selectDistributor('', 45);
      // Fails the download that precedes the save. The message must still name the service behind
      // the button, because the user asked for a save and not for a download.
      await org.answer('getUnidades', failures['cut off']);
      tap(page.screen, button);
      await org.waitForMessages(expect.stringContaining(`${serviceError} ${service}:`) as string);
    },
  );

  it.each([
    ['Guardar', 'postGuardarUnidadesRegaladas'],
    ['Guardar y liquidar', 'postEnviarUnidadesRegaladas'],
  ])(
    'keeps unsaved changes if a response has no list of free products. The table is then empty, and "%s" shows an error and sends nothing',
    async (button, service) => {
      const page = open();
      await page.selectDistributor('', 45);
      page.setUnits(0, '4');
      await vi.waitFor(() => expect(unsavedInput()).toHaveLength(1));
      // The answer reports success but has no list. The refresh then stops before it touches the
      // table or the unsaved changes.
      await org.answer('getUnidades', { body: { wpCod: { codigoRespuesta: '200' } } });
      tap(page.screen, button);
      await org.waitForMessages(`Error: El servicio ${service} no ha devuelvo ningun dato`);
      expect((await org.client.requests()).every(({ method }) => method === 'GET')).toBe(true);
      // When a distributor is selected, a missing list becomes an empty table. The comparison with
      // earlier rows is skipped, or the rows would count as settled and their changes would be
      // lost.
      await page.selectDistributor('', 0);
      await vi.waitFor(() => expect(page.text()).toContain('No hay unidades regaladas'));
      expect(org.shownMessages).toHaveLength(1);

      await org.client.steer({ answers: [] });
      await page.selectDistributor('', 45);
      expect(page.units()[0]).toBe('4');
      expect(unsavedInput()).toHaveLength(1);
    },
  );

  it('keeps unsaved changes if the point of sale gets another name', async () => {
    const page = open();
    await page.selectDistributor('', 45);
    page.setUnits(0, '4');
    await vi.waitFor(() => expect(unsavedInput()).toHaveLength(1));
    // The refreshed rows carry the new name, and the unsaved change must still find its row.
    await org.client.steer({ changes: { Account: { Name: 'Bar Nuevo' } } });
    tap(page.screen, 'Guardar');
    await org.waitForMessages('Se ha guardado correctamente');
    expect((await storedUnits())[0]).toMatchObject({ Lum_fld_unidades__c: 4 });
    expect(page.units()[0]).toBe('4');
  });

  it('completes a save even if the user leaves the page', async () => {
    const page = open();
    await page.selectDistributor('', 45);
    page.setUnits(0, '4');
    await org.answer('postGuardar', failures['refused by status']);
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages.join()).toContain(serviceError));
    // The delay holds the save at its first download, so the page is left before anything has been
    // posted.
    await org.answer('getUnidades', { delay: 100 });
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    page.leave();
    await vi.waitFor(() => expect(org.shownMessages).toContain('Se ha guardado correctamente'));
    expect((await storedUnits())[0]).toMatchObject({ Lum_fld_unidades__c: 4 });
  });

  it('shows a dash instead of the name of a deleted product, and lists unsaved changes to it under the name of the point of sale', async () => {
    await org.client.steer({ records: { Product2: [] } });
    const page = open();
    await page.selectDistributor('', 45);
    expect(page.text()).toContain('Bar Madroño 500001Distribuciones Norte D0001 – –');
    // Without a product name, the list of unsaved changes uses the name of the point of sale
    // alone, with no trailing comma.
    page.setUnits(0, '4');
    await vi.waitFor(() => expect(unsavedInput()).toMatchObject([{ name: 'Bar Madroño' }]));
  });

  it('distinguishes identical free products without IDs, and sends all their fields back as the org has sent them', async () => {
    const row = { codigoPdv: '1', tarifaxUnidad: 9, unidadesRegaloOriginal: 6, concepto: '1' };
    // The first two rows are identical, and the third differs only in its month. None has an ID,
    // so the tab has to tell the first two apart by itself.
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
    await page.selectDistributor('', 3);
    // Changes the second of the identical rows. The first one must stay at 6, even after the page
    // is opened again.
    page.setUnits(1, '2');
    await vi.waitFor(() => expect(page.units()).toEqual(['6', '2', '6']));
    page.leave();

    page = open();
    await page.selectDistributor('', 3);
    expect(page.units()).toEqual(['6', '2', '6']);
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toContain('Se ha guardado correctamente'));
    // The expected body is the org's own data with this one value changed. An additional or
    // missing field in the request would make the comparison fail.
    rows[1].unidadesRegaloModif = 2;
    expect((await lastRequestBody()).unidadesRegaladas).toEqual(rows);
  });

  it('only retries the download, without a message about a successful save, if the user taps "Guardar" before the free products were downloaded', async () => {
    await org.answer('getUnidades', failures['refused by status']);
    const page = open();
    await page.selectDistributor('', 0);
    await vi.waitFor(() => expect(page.text()).toContain('No se han podido descargar'));
    await org.client.steer({ answers: [] });
    // There are no rows to save yet, so the tap only repeats the download.
    tap(page.screen, 'Guardar');
    await vi.waitFor(() => expect(page.units()).toHaveLength(45));
    // The only message is the one about the first failed download.
    expect(org.shownMessages).toHaveLength(1);
  });
});
