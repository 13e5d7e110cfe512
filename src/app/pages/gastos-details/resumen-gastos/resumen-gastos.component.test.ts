/*
 * Checks the expense summary tab: which expenses it lists, how the filter and the choice of a
 * distributor affect each other, and what it shows after errors or empty answers. The `open`
 * helper renders the tab and returns functions that read its rows or answer its dialogs with fixed
 * results. The first download starts without a tap, so a test that needs another answer from the
 * org sets it before calling `open`.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DistribuidoresService } from '../distribuidores.service';
import { noFiltros } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { ResumenGastosComponent } from './resumen-gastos.component';

describe('Expense summary tab', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [DistribuidoresService] }));
  const org = useOrg();

  function open() {
    const fixture = render(ResumenGastosComponent);
    const screen = fixture.nativeElement as HTMLElement;
    const notifications = TestBed.inject(NotificationsService);
    return {
      /** Waits until a text appears on the screen or in a message. */
      waitForText: (text: string) =>
        vi.waitFor(() => {
          fixture.detectChanges();
          // Joins the screen and the messages, so that one helper finds a text in either place.
          expect([screen.textContent, ...org.shownMessages].join('\n')).toContain(text);
        }),
      /** Returns the distributor of each row, and the code and name of its point of sale. */
      rows: () => {
        fixture.detectChanges();
        // Counts only rows that contain an element with the class `number`. The slice takes the
        // second to fourth cells.
        return [...screen.querySelectorAll('tbody tr:has(.number)')].map((row) =>
          texts(row, 'td').slice(1, 4),
        );
      },
      hasFilterMark: () => !!screen.querySelector('[aria-label="Hay filtros activos"]'),
      selectDistributor(id: string) {
        notifications.showChoice = () => Promise.resolve(id);
        tap(screen, 'Distribuidor');
      },
      filter(pdv: string) {
        // The simulated dialog returns a complete filter in which only the point of sale differs
        // from `noFiltros`. The mock is handed back so that tests can read the inputs of the
        // dialog.
        const openModal = vi
          .spyOn(notifications, 'openModal')
          .mockResolvedValue({ ...noFiltros, pdv } as never);
        tap(screen, 'Filtrar');
        return openModal;
      },
    };
  }

  it('lists the expenses of all distributors until the user selects a distributor or a point of sale', async () => {
    const page = open();
    await vi.waitFor(() => expect(page.rows()).toHaveLength(15));
    const [[distributor, code]] = page.rows();
    // The rows show the name of the distributor, but the choice needs an ID, so the account is
    // looked up by name.
    const [{ Id }] = (await org.client.records('Account')).filter(
      ({ Name }) => Name === distributor,
    );

    const openModal = page.filter(code);
    await vi.waitFor(() => expect(page.rows()).toHaveLength(1));
    expect(page.hasFilterMark()).toBe(true);
    // The inputs were passed before the dialog was answered, so the filter in them is still empty.
    expect(openModal.mock.lastCall![1]).toMatchObject({
      filtros: { pdv: '' },
      pdvs: expect.objectContaining({ length: 15 }),
    });
    page.selectDistributor(Id as string);
    // Eight rows instead of one show that the new download has reset the filter.
    await vi.waitFor(() => expect(page.rows()).toHaveLength(8));
    expect(new Set(page.rows().map(([name]) => name))).toEqual(new Set([distributor]));
    expect(org.loadingTexts).toEqual([
      'Descargando distribuidores...',
      'Descargando gastos excepcionales...',
    ]);
    // The dialog still suggests the previous filter, but the list is complete.
    expect(page.hasFilterMark()).toBe(false);
    page.filter('');
    // The first mock also records the second opening, because spying again on the same method
    // reuses the existing spy.
    expect(openModal.mock.lastCall![1]).toMatchObject({ filtros: { pdv: code } });
  });

  it('filters by point of sale even if the org sends customer codes as numbers', async () => {
    // The codes are numbers here, while the dialog returns text. The component converts the code
    // before comparing, because 8 === '8' is false and would hide the row.
    const gastoExcepcional = [7, 8].map((codigoPdv) => ({ codigoPdv, nombrePdv: 'Bar' }));
    const body = { wpCod: { codigoRespuesta: '200' }, gastoExcepcional };
    await org.answer('getResumenGastos', { body });
    const page = open();
    await vi.waitFor(() => expect(page.rows()).toHaveLength(2));
    const openModal = page.filter('8');
    expect(openModal.mock.lastCall![1]).toMatchObject({ pdvs: [{ id: '7' }, { id: '8' }] });
    // The first cell is empty because the answer contains no distributor name.
    await vi.waitFor(() => expect(page.rows()).toEqual([['', '8', 'Bar']]));
    page.filter('9');
    await page.waitForText('No hay resultados. Cambie los filtros.');
  });

  it.each([
    [{ body: { wpCod: { codigoRespuesta: '500' } } }, '500'],
    [{ body: { wpCod: { codigoRespuesta: '500', mensajeRespuesta: 'Cerrado' } } }, '500\nCerrado'],
    [{ body: '' }, 'El servicio getResumenGastos no ha devuelvo ningun dato'],
    [
      failures['refused by status'],
      'Algo ha fallado en el servicio getResumenGastos: compruebe su conexión o vuelva a intentarlo más tarde.',
    ],
  ])('shows an error instead of the expenses if the org answers %o', async (failure, message) => {
    // Has to come before `open`, which already triggers the download.
    await org.answer('getResumenGastos', failure);
    const page = open();
    await page.waitForText(`Error: ${message}`);
    await page.waitForText('No se han podido descargar los gastos');
  });

  it.each([{}, { gastoExcepcional: null }])(
    'shows an empty table and no error if the response has no list of expenses: %o',
    async (noList) => {
      // Covers both a missing property and an explicit null. Either one counts as an empty list,
      // not as a failure.
      const body = { wpCod: { codigoRespuesta: '200' }, ...noList };
      await org.answer('getResumenGastos', { body });
      await open().waitForText('No hay gastos');
      expect(org.shownMessages).toEqual([]);
    },
  );

  it('does not request expenses if the distributors could not be downloaded', async () => {
    await org.answer('getDistribuidores', failures['cut off']);
    const page = open();
    await page.waitForText('Volver a intentarlo');
    // The single request is the one for the distributors. Without their list the parameters of the
    // expenses stay undefined, so that loader never runs.
    expect(await org.client.requests()).toHaveLength(1);
  });
});
