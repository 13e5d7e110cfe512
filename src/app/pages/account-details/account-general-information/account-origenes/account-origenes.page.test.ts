/*
 * Checks the origins page from the request to the rendered table, with origins stored in a
 * simulated org. Each test prepares records or a special answer first and opens the page
 * afterwards, because opening it starts the download. The rows or the message are then awaited on
 * the screen.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { render, scrollToEnd, waitForText, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { ConnectionStatusEnum, NetworkService } from '../../../../services/screen/network.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AccountOrigenesPage } from './account-origenes.page';

describe('Origins page of a point of sale', () => {
  const org = useOrg();
  let screen: HTMLElement;

  // Origins belong to the point of sale "bar" unless they name another one, since their own fields
  // are spread last. "north" serves as the distributor.
  const storeOrigins = (...origins: object[]) =>
    org.client.steer({
      records: {
        Account: [{ Id: 'bar' }, { Id: 'north', Name: 'Norte', KX_fld_id__c: '4001' }],
        KX_obj_origen__c: origins.map((origin) => ({ KX_fld_pdv__c: 'bar', ...origin })),
      },
    });
  function open() {
    const fixture = render(AccountOrigenesPage, { account: new Account({ Id: 'bar' }) });
    screen = fixture.nativeElement as HTMLElement;
    return fixture;
  }
  // Cells as text, with line breaks and repeated spaces collapsed, so that the layout of the
  // template doesn't affect the comparison.
  const rows = () =>
    [...screen.querySelectorAll('tbody tr')].map((row) =>
      texts(row, 'td').map((text) => text.split(/\s+/).join(' ')),
    );

  it('lists the origins with their distributors, beginning with the origin that has the latest movement', async () => {
    // The third origin belongs to "north" and must not be listed for "bar". The first mixes two
    // date formats: 08/07/2024 stays as it is, while 2025-01-31 becomes 31/01/2025.
    await storeOrigins(
      {
        KX_fld_tipo__c: 'ZPH1',
        KX_fld_id__c: '1',
        Name: 'Bar',
        KX_fld_distribuidor__c: 'north',
        KX_fld_dnFechaCreacion__c: '08/07/2024',
        KX_fld_dnFechaModificacion__c: '2025-01-31',
      },
      { KX_fld_tipo__c: 'ZORQ', KX_fld_id__c: '2', KX_fld_dnFechaUltMovimiento__c: '2026-03-01' },
      { KX_fld_tipo__c: 'ZCRM', KX_fld_pdv__c: 'north' },
    );
    open();
    await waitForText(screen, 'Cargando');
    await vi.waitFor(() =>
      expect(rows()).toEqual([
        ['ZORQ 2', '–', '–', '–', '–', '01/03/2026'],
        ['ZPH1 1', '4001 Norte', 'Bar', '–', '08/07/2024 31/01/2025', '–'],
      ]),
    );
  });

  it('adds more rows when the user scrolls to the end', async () => {
    await storeOrigins(...Array.from({ length: 60 }, () => ({ KX_fld_tipo__c: 'ZPH1' })));
    const page = open();
    // Only the first 50 of the 60 rows are rendered at first. Scrolling to the end adds the other
    // 10.
    await vi.waitFor(() => expect(rows()).toHaveLength(50));
    scrollToEnd(page);
    expect(rows()).toHaveLength(60);
  });

  // Code 204 brings a message that the user must see, whereas an empty list with code 200 needs
  // none. Both count as "no origins", not as a failure.
  it.each([
    [{ codigoRespuesta: '204', mensajeRespuesta: 'Sin datos' }, ['Aviso: Sin datos']],
    [{ codigoRespuesta: '200', listaRegistros: [] }, []],
  ])('shows a message if there are no origins (response: %o)', async (body, messages) => {
    await org.answer('verTodo', { body });
    open();
    await waitForText(screen, 'no tiene orígenes');
    expect(org.shownMessages).toEqual(messages);
  });

  const failureMessage = `Aviso: ${failedRequestMessage('obtener los origenes')}`;
  it.each([
    [failures['cut off'], failureMessage],
    [failures.unreadable, failureMessage],
    [{ body: { codigoRespuesta: '500', mensajeRespuesta: 'En obras' } }, 'Aviso: En obras'],
    ['no connection', expect.stringContaining('No tiene conexión online')],
  ])('offers a retry if the download fails (failure: %o)', async (failure, message) => {
    // This origin is what the retry must find at the end.
    await storeOrigins({ KX_fld_tipo__c: 'ZPH1' });
    const network = TestBed.inject(NetworkService);
    if (typeof failure === 'string') network.networkStatus = ConnectionStatusEnum.Offline;
    else await org.answer('verTodo', failure);
    open();
    await waitForText(screen, 'No se han podido descargar');
    expect(org.shownMessages).toEqual([message]);

    // Undoes both kinds of failure, so the same steps work for every row of the table.
    network.networkStatus = ConnectionStatusEnum.Online;
    await org.client.steer({ answers: [] });
    tap(screen, 'Volver a intentarlo');
    await waitForText(screen, 'Cargando');
    await vi.waitFor(() => expect(rows()).toHaveLength(1));
    // Still only the message of the failed attempt: a successful retry adds none.
    expect(org.shownMessages).toHaveLength(1);
  });
});
