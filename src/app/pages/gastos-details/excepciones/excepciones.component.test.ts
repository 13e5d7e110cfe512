/*
 * Drives the exceptions tab through its rendered page and checks the result in the records,
 * requests and messages of a test org. open() creates the component and returns a page object
 * whose methods tap buttons, set dialog results and read rows. openList() also chooses a
 * distributor and waits until the products are shown. Tests then select rows and call
 * tapAndWait(), which clears the message and request logs first, so that later checks cover that
 * one tap. Root services live as long as a test, so a second openList() in the same test acts as a
 * return to the tab.
 */
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { unsavedInput } from '../../../../testing/pending';
import { tap, texts } from '../../../../testing/screen';
import { EditarPoliticaModalComponent } from '../../../components/programme/editar-politica-modal/editar-politica-modal.component';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DistribuidoresService } from '../distribuidores.service';
import {
  FiltrarGastosDetailsModalComponent,
  noFiltros,
} from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { ExcepcionesComponent } from './excepciones.component';

const policies = 'Lum_obj_politicacomercial__c';

describe('Tab with exceptions to the commercial policy', () => {
  // TestBed refuses further configuration once its injector exists, so this hook is registered
  // before the hooks that prepare the org.
  beforeEach(() => TestBed.configureTestingModule({ providers: [DistribuidoresService] }));
  const org = useOrg();
  beforeEach(() => org.download());

  // Creates a new component on each call. The readers of the page object redraw before they query,
  // so a check inside vi.waitFor sees the current state at each attempt.
  async function open() {
    const fixture = TestBed.createComponent(ExcepcionesComponent);
    const screen = fixture.nativeElement as HTMLElement;
    // The comma expression runs change detection and then returns the element, so that a query can
    // follow directly.
    const redraw = () => (fixture.detectChanges(), screen);
    const page = {
      redraw,
      // Counts only rows with a row menu, so that other rows in the table body do not change the
      // number of exceptions.
      rows: () => [...redraw().querySelectorAll<HTMLElement>('tbody tr:has(app-row-menu)')],
      row: (outlet: string) =>
        page.rows().find(({ textContent }) => textContent!.includes(outlet))!,
      /**
       * Returns the texts in the cells of a row. A cell with a picture gives the picture's alternative text.
       */
      cells: (outlet: string) =>
        [...page.row(outlet).querySelectorAll('td')]
          .slice(1, -1)
          .map((cell) => cell.querySelector('img')?.alt ?? cell.textContent!.trim()),
      // Replaces the choice dialog with one that resolves at once to the given ID. The list
      // changes only after this promise has resolved, so callers have to wait for the new rows.
      selectDistributor(id: string) {
        TestBed.inject(NotificationsService).showChoice = () => Promise.resolve(id);
        tap(redraw(), 'Distribuidor');
      },
      // The dialog result has to be registered before the tap, because the tap opens the dialog.
      // All filter fields except the point of sale keep their neutral values.
      filter(pdv: string) {
        org.dialogResults.set(FiltrarGastosDetailsModalComponent, { ...noFiltros, pdv });
        tap(redraw(), 'Filtrar');
      },
      // Dispatches the event that the Ionic checkbox would emit after a tap. It does not redraw,
      // because the next reader of the page does so.
      select: (outlet: string) =>
        page
          .row(outlet)
          .querySelector('ion-checkbox')!
          .dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } })),
      isSelected: (outlet: string) =>
        page.row(outlet).querySelector<HTMLIonCheckboxElement>('ion-checkbox')!.checked,
      // The entry EDITAR is looked up only after a redraw, because the click on the icon button
      // has to open the menu first.
      edit(outlet: string) {
        page.row(outlet).querySelector<HTMLElement>('.icon-button')!.click();
        redraw();
        tap(redraw(), 'EDITAR');
      },
      // Taps a button and returns when the save is over. Messages from earlier steps are dropped,
      // so a test can compare shownMessages with the complete list it expects from this tap.
      async tapAndWait(button: 'Guardar' | 'Enviar') {
        org.shownMessages.length = 0;
        await org.client.clearRequests();
        // Without this count, the wait below could end before the loading indicator has opened,
        // since the number of open indicators is 0 at that time too.
        const previousCount = org.loadingTexts.length;
        tap(redraw(), button);
        await vi.waitFor(() =>
          expect([org.loadingTexts.length > previousCount, org.openIndicators]).toEqual([true, 0]),
        );
        // The component updates its filter and shows its alert after the indicator has closed.
        // This gives that remaining work time to finish.
        await fixture.whenStable();
      },
    };
    redraw();
    return page;
  }

  // Waits for a product name and not just for rows, because rows appear before their products.
  // Without its product, an exception has no policy line that could be saved.
  async function openList() {
    const page = await open();
    page.selectDistributor('');
    await vi.waitFor(() =>
      expect(page.redraw().textContent).toContain('Korvane Clásica barril 50 L'),
    );
    return page;
  }

  /**
   * Returns the method, the object or service, and the body of each request that has changed data in the org.
   */
  const writeRequests = async () =>
    (await org.writes()).map(({ method, url, body }) => [method, url.split('/').at(-2), body]);
  // Policy lines and service addresses refer to the record ID of a point of sale, while the tests
  // name it by its code. An unknown code makes this fail with a TypeError.
  const accountIdOf = async (outlet: string) =>
    (await org.client.records('Account')).find(({ KX_fld_id__c }) => KX_fld_id__c === outlet)![
      'Id'
    ];
  /** Returns the policy lines of a point of sale for one product. */
  const linesOf = async (outlet: string, product: string) => {
    // Both codes are translated to record IDs first, because the policy lines store only those.
    const Id = await accountIdOf(outlet);
    const [{ Id: productId }] = (await org.client.records('Product2')).filter(
      ({ KX_fld_materialCodNum__c }) => KX_fld_materialCodNum__c === product,
    );
    return (await org.client.records(policies)).filter(
      (line) => line['Lum_fld_pdv__c'] === Id && line['Lum_fld_productoKX__c'] === productId,
    );
  };
  /** Returns the product codes of the discounts that are marked as sent in the org. */
  const markedProductCodes = async () =>
    (await org.client.records('Lum_obj_descuento__c'))
      .filter((discount) => discount['Lum_fld_PoliticaCreada__c'])
      .map((discount) => discount['Lum_fld_ProductoId__c']);

  it('lists exceptions with their current medals and products after the user has selected a distributor', async () => {
    const queries = async () =>
      (await org.client.requests()).filter(({ url }) => url.includes('query'));
    const page = await open();
    expect(page.redraw().textContent).toContain('Elija un distribuidor');
    page.selectDistributor('');
    // Index 4 is the kind of packaging, because cells() drops the first and the last cell. It
    // comes from the product, so it shows that the details have arrived.
    await vi.waitFor(() => expect(page.cells('500009')[4]).toBe('Barril'));
    expect(page.cells('500009')).toEqual([
      ...[
        '500009 Bar Las Rosas',
        'Distribuciones Norte',
        'Bronce',
        '70003 Korvane Tostada barril 30 L',
      ],
      ...['Barril', '0,18', '0,3'],
    ]);
    // Five other exceptions are not listed, because they belong to a colleague. One query has fetched all
    // medals, and another one all products.
    expect([page.rows().length, (await queries()).length]).toEqual([10, 2]);

    // The distributor of any discount will do here, as long as it does not own all ten listed
    // exceptions.
    const [{ Lum_fld_Distribuidor__c: distributor }] =
      await org.client.records('Lum_obj_descuento__c');
    page.selectDistributor(distributor as string);
    await vi.waitFor(() => expect(page.rows().length).toBeLessThan(10));
    // Child 2 is the cell with the distributor. A size of 1 proves both that the list is not empty
    // and that all rows belong to the same distributor.
    expect(new Set(page.rows().map((row) => row.children[2].textContent)).size).toBe(1);
    // No discount has this distributor, so the table shows its message for an empty list.
    page.selectDistributor('other');
    await vi.waitFor(() => expect(page.redraw().textContent).toContain('de este distribuidor'));
  });

  it('has a single filled button: "Distribuidor" until the user selects a distributor or a filter, then "Enviar"', async () => {
    const page = await open();
    // A button counts as filled if it lacks the outline style. Comparing the whole list of names
    // also proves that no second button is filled.
    const waitForFilled = (...names: string[]) =>
      vi.waitFor(() =>
        expect(texts(page.redraw(), 'ion-button:not([fill=outline])')).toEqual(names),
      );
    await waitForFilled('Distribuidor');
    page.filter('500021');
    await waitForFilled('Enviar');
  });

  it('sends each selected exception as a policy line of its distributor, and marks only the selected exceptions as sent', async () => {
    // The point of sale already has policy lines for this product from another distributor. They have to stay
    // unchanged.
    const previousLines = await linesOf('500005', '70002');
    // Guards the precondition of this test: without the earlier lines, the comparison below would
    // not show that they stay unchanged.
    expect(previousLines).toHaveLength(2);
    const page = await openList();
    page.select('500005');
    page.select('500021');
    expect(page.redraw().textContent).toContain('Marcadas: 2 de 10');
    await page.tapAndWait('Enviar');
    const mark = ['PATCH', 'Lum_obj_descuento__c', { Lum_fld_PoliticaCreada__c: true }];
    // Only the PATCH requests are compared, which leaves out the requests that create policy
    // lines. Two equal marks mean one for each selected exception.
    expect((await writeRequests()).filter(([method]) => method === 'PATCH')).toEqual([mark, mark]);
    // A discount of 12 euros per unit gives 12 / 50 = 0.24 euros per litre, and 15 euros give 0.3.
    // State '3' is the one that "Enviar" leaves in a line, while "Guardar" leaves '6'.
    const newLine = (eurosPerUnit: number) => ({
      ...{ Lum_fld_estado__c: '3', Lum_fld_bonificacion__c: eurosPerUnit },
      ...{ Lum_fld_unidadesBonificacion__c: '3', Lum_fld_bonificacionEuroUnidad__c: eurosPerUnit },
      // The org has converted the discount to euros per litre. Both products are kegs of 50 litres.
      Lum_fld_bonificacionEuroLitro__c: eurosPerUnit / 50,
    });
    expect(await linesOf('500005', '70002')).toEqual([
      ...previousLines,
      expect.objectContaining(newLine(12)),
    ]);
    expect(await linesOf('500021', '70006')).toMatchObject([newLine(15)]);
    // Several discounts can have the same ID in the SAP system. Only the one that the user has selected is
    // marked as sent.
    expect(await markedProductCodes()).toEqual(['70002', '70006']);
    // Two of the ten exceptions were sent and have left the list, so eight remain.
    expect([page.rows().length, org.shownMessages]).toEqual([8, []]);
  });

  it('changes only the discount of the policy line if the distributor already has a line for the product', async () => {
    const previousLines = await linesOf('500005', '70002');
    const [discount] = (await org.client.records('Lum_obj_descuento__c')).filter(
      ({ Lum_fld_ProductoId__c }) => Lum_fld_ProductoId__c === '70002',
    );
    await org.client.signIn(demoUsers[0].username, demoUsers[0].password);
    // Assigns the discount to the distributor of the first existing line, so that saving meets a
    // line of the same distributor for this product.
    await org.client.send(
      'PATCH',
      `/services/data/v53.0/sobjects/Lum_obj_descuento__c/${discount['Id']}`,
      {
        body: { Lum_fld_Distribuidor__c: previousLines[0]['Lum_fld_distribuidor__c'] },
      },
    );
    // The app still holds the discount with its former distributor, so the data has to be
    // downloaded again before the tab opens.
    await org.download();
    const page = await openList();
    page.select('500005');
    await page.tapAndWait('Guardar');
    // Saving changes these three system fields, so they are taken out before the other fields are
    // compared with their previous values.
    const {
      LastModifiedById: _,
      LastModifiedDate: __,
      SystemModstamp: ___,
      ...rest
    } = previousLines[0];
    // toMatchObject also compares the length of the array, so this proves that no third line was
    // added. Both existing lines get the discount of 12 euros.
    expect(await linesOf('500005', '70002')).toMatchObject([
      {
        ...rest,
        ...{ Lum_fld_estado__c: '6', Lum_fld_bonificacion__c: 12 },
        ...{ Lum_fld_unidadesBonificacion__c: '3', Lum_fld_bonificacionEuroUnidad__c: 12 },
        ...{ Lum_fld_bonificacionEuroLitro__c: 0.24, Lum_fld_bonificacionPorcentaje__c: 10 },
      },
      { Lum_fld_estado__c: '6', Lum_fld_bonificacion__c: 12 },
    ]);
  });

  // The last value of each case is the heading that the alert has to begin with. It differs if the
  // service gives its own reason in the response body.
  it.each([
    ['rejected with an error status', failures['refused by status'], 'Error: '],
    ['cut off', failures['cut off'], 'Error: '],
    [
      'rejected with a reason',
      { body: { codigoRespuesta: '404', mensajeRespuesta: 'Periodo cerrado' } },
      'Error en servicio: ',
    ],
  ])(
    'keeps an exception selected if the request to save it was %s',
    async (_, failure, heading) => {
      const page = await openList();
      page.select('500009');
      page.select('500021');
      // The address contains the account ID, so only the request for 500009 fails. The one for
      // 500021 gets through, which shows that one failure does not stop the others.
      await org.answer(`postPoliticaComercial/${await accountIdOf('500009')}`, failure);
      await page.tapAndWait('Enviar');
      expect(org.shownMessages).toEqual([
        expect.stringContaining(
          `${heading}Sin enviar: 500009 Bar Las Rosas (Korvane Tostada barril 30 L). `,
        ),
      ]);
      // row() returns undefined for an exception that is no longer listed, although its type does
      // not say so.
      expect([page.isSelected('500009'), page.row('500021')]).toEqual([true, undefined]);
      expect(await markedProductCodes()).toEqual(['70006']);

      // Removes the prepared failure. The second tap needs no new selection, because 500009 has
      // stayed selected, and it must not repeat the line for 500021.
      await org.client.steer({ answers: [] });
      await page.tapAndWait('Enviar');
      expect(await markedProductCodes()).toEqual(['70003', '70006']);
      expect(await linesOf('500021', '70006')).toHaveLength(1);
      expect([page.row('500009'), org.shownMessages]).toEqual([undefined, []]);
    },
  );

  it('does not send an exception that was already sent from another tablet', async () => {
    const page = await openList();
    page.select('500021');
    // Changes the discounts in the org after the list was downloaded, so the tab still shows them
    // as not sent and has to find out while sending.
    await org.client.steer({
      changes: { Lum_obj_descuento__c: { Lum_fld_PoliticaCreada__c: true } },
    });
    await page.tapAndWait('Enviar');
    expect(org.shownMessages).toEqual([
      'Aviso: Enviado antes desde otra tableta: 500021 Cervecería La Ronda (Lumbre barril 50 L).',
    ]);
    // Nothing was written, yet the exception disappears from the list, because there is nothing
    // left to send for it.
    expect([await writeRequests(), page.row('500021')]).toEqual([[], undefined]);
  });

  it('sends no policy line for a selected exception that a colleague has deleted', async () => {
    const page = await openList();
    page.select('500021');
    // Empties the discounts in the org after the download. The query for the sent flags then
    // returns no row for the selected ID, which is how a deleted discount is recognised.
    await org.client.steer({ records: { Lum_obj_descuento__c: [] } });
    await page.tapAndWait('Enviar');
    expect(org.shownMessages).toEqual([
      'Aviso: Eliminado antes por otra persona: 500021 Cervecería La Ronda (Lumbre barril 50 L).',
    ]);
    expect([await writeRequests(), page.row('500021')]).toEqual([[], undefined]);
  });

  it('does not send a policy line again if the org already has it', async () => {
    const page = await openList();
    page.select('500009');
    // Refuses only requests to the discount record. The policy line uses another address and gets
    // through, so the org has the line but the discount is not marked as sent.
    await org.answer('sobjects/Lum_obj_descuento__c', failures['refused by status']);
    await page.tapAndWait('Enviar');
    expect([page.isSelected('500009'), org.shownMessages.length]).toEqual([true, 1]);
    await org.answer('postPoliticaComercial', lostResponse);
    await page.tapAndWait('Enviar');
    // Sending the line again and marking the discount would take two write requests, so a single
    // one shows that the line was not repeated.
    expect(await writeRequests()).toHaveLength(1);

    page.select('500021');
    await page.tapAndWait('Guardar');
    expect(await linesOf('500021', '70006')).toHaveLength(1);
    // The save of 500021 counts as successful: there is one line, its checkbox is cleared and no
    // message appears.
    expect([page.isSelected('500021'), org.shownMessages]).toEqual([false, []]);
  });

  it('keeps the changes to a policy line if the user opens another page, and still sends them for approval after the user has saved the line', async () => {
    let page = await openList();
    page.filter('500021');
    await vi.waitFor(() => expect(page.rows()).toHaveLength(1));
    // Like a real edit, this changes the line that it receives and returns the same object. As a
    // mock, it also records the inputs of the dialog for the check below.
    const dialog = vi.fn(({ politica }: { politica: object }) =>
      Object.assign(politica, { bonificacion: 0.35, mesInicioBonificacion: '3' }),
    );
    org.dialogResults.set(EditarPoliticaModalComponent, dialog);
    page.edit('500021');
    await vi.waitFor(() => expect(page.row('500021').className).toBe('edited'));
    // The main line still has 15 although the dialog has already written 0.35, which proves that
    // the dialog edits a copy.
    expect(dialog.mock.lastCall![0]).toMatchObject({
      opb: 'O',
      accountId: await accountIdOf('500021'),
      politicaPrincipal: [{ codigoProducto: '70006', bonificacion: 15 }],
    });
    page.select('500021');
    expect(!!unsavedInput().length).toBe(true);

    // The user has opened another page and returns.
    page = await openList();
    // The new component starts without a filter, but the edited line is still there, because the
    // service that holds it outlives the component.
    expect([...page.redraw().querySelectorAll('.edited')]).toEqual([page.row('500021')]);
    // No row is selected again before this tap, so it also proves that the selection has survived
    // the change of page.
    await page.tapAndWait('Guardar');
    const line = { Lum_fld_bonificacion__c: 0.35, Lum_fld_mesInicioBonificacion__c: '3' };
    expect(await linesOf('500021', '70006')).toMatchObject([{ ...line, Lum_fld_estado__c: '6' }]);
    expect([page.isSelected('500021'), !!unsavedInput().length]).toEqual([false, false]);
    // A saved exception stays in the list, so the user can select it again. The line sent now has
    // to contain the edited 0.35 and not the original 15.
    page.select('500021');
    await page.tapAndWait('Enviar');
    expect(await linesOf('500021', '70006')).toMatchObject([{ ...line, Lum_fld_estado__c: '3' }]);
    // The only exception that matches this filter was sent. The page therefore suggests changing the filter.
    page.filter('500021');
    await vi.waitFor(() => expect(page.redraw().textContent).toContain('Cambie los filtros'));
  });

  it('clears the filter after the user has sent all exceptions that match it, unless a distributor is selected', async () => {
    const page = await open();
    page.filter('500021');
    await vi.waitFor(() => expect(page.cells('500021')[4]).toBe('Barril'));
    expect(page.rows()).toHaveLength(1);
    page.select('500021');
    await page.tapAndWait('Enviar');
    // The filter matched one exception. Once that is sent, the filter is cleared and the other 10
    // - 1 = 9 appear.
    await vi.waitFor(() => expect(page.rows()).toHaveLength(9));
  });

  it('clears the filter if the user selects another distributor', async () => {
    const page = await openList();
    page.filter('500021');
    await vi.waitFor(() => expect(page.rows()).toHaveLength(1));
    // Looks up the distributor through the discount of 500009, so that the new choice is sure to
    // contain this point of sale.
    const outlet = await accountIdOf('500009');
    const discounts = await org.client.records('Lum_obj_descuento__c');
    const { Lum_fld_Distribuidor__c: distributor } = discounts.find(
      ({ Lum_fld_Pdv__c }) => Lum_fld_Pdv__c === outlet,
    )!;
    page.selectDistributor(distributor as string);
    // This row can only appear if the filter for 500021 is gone.
    await vi.waitFor(() => expect(page.row('500009')).toBeDefined());
  });

  it('waits for the products before it sends an exception', async () => {
    const page = await open();
    // The delay has to be set before the distributor is chosen, because that choice starts the
    // query for the products.
    await org.answer('Product2', { delay: 500 });
    page.selectDistributor('');
    // The row is already there while its product is still on the way, so the following tap happens
    // during the wait.
    await vi.waitFor(() => expect(page.row('500021')).toBeDefined());
    page.select('500021');
    await page.tapAndWait('Enviar');
    await vi.waitFor(() => expect(page.row('500021')).toBeUndefined());
    expect([await markedProductCodes(), org.shownMessages]).toEqual([['70006'], []]);
  });

  it('does not save an exception while its product is unknown', async () => {
    await org.answer('Product2', failures['cut off']);
    const page = await open();
    page.selectDistributor('');
    await vi.waitFor(() =>
      expect(page.redraw().textContent).toContain('No se han podido descargar'),
    );
    page.select('500009');
    await page.tapAndWait('Guardar');
    // The message shows the product code 70003 in place of a name, because the name would come
    // from the product that could not be downloaded.
    expect(org.shownMessages).toEqual([
      'Aviso: Sin guardar, porque no se han podido descargar los productos: 500009 Bar Las Rosas (70003).',
    ]);
    await org.client.steer({ answers: [] });
    // 500009 is still selected after the retry, so the next tap on "Guardar" covers it together
    // with the two points of sale below.
    tap(page.redraw(), 'Volver a intentarlo');
    await vi.waitFor(() => expect(page.cells('500009')[4]).toBe('Barril'));

    // The first point of sale has a discount without a product code, the second one a discount with an
    // unknown code.
    for (const outlet of ['500053', '500057']) page.select(outlet);
    page.edit('500053');
    await page.tapAndWait('Guardar');
    // The first entry has no parentheses, because its discount has no code to show. The second one
    // shows its unknown code 69999.
    expect(org.shownMessages).toEqual([
      expect.stringMatching(/: 500053 [^(]+, 500057 [^(]+ \(69999\)\.$/),
    ]);
    expect(['500009', '500053', '500057'].map(page.isSelected)).toEqual([false, true, true]);
    // The one request creates the line for 500009. Saving does not mark the discount as sent, so
    // no second request follows.
    expect(await writeRequests()).toHaveLength(1);
  });
});
