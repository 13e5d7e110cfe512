import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { render, tap, texts, waitForText } from '../../../../../testing/screen';
import { EliminarModalComponent } from '../../../../components/basics/eliminar-modal/eliminar-modal.component';
import { Account } from '../../../../models/account';
import { GastoExcepcional } from '../../../../models/expense';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { ExpenseDrafts } from '../../../../services/programme/expense-drafts';
import { GastoExcepcionalDataService } from '../../../../services/programme/gasto-excepcional-data.service';
import { ConnectionStatusEnum, NetworkService } from '../../../../services/screen/network.service';
import { AccountDetailsService } from '../../account-details.service';
import { ExpenseShareDrafts } from '../account-gastos-detalle/expense-share-drafts';
import { FiltrarGastoModalComponent } from '../filtrar-gasto-modal/filtrar-gasto-modal.component';
import { AccountGastosPage } from './account-gastos.page';
import { AddGastoModalComponent } from './add-gasto-modal/add-gasto-modal.component';

const object = 'Lum_obj_gastosExcepcionales__c';

describe('Exceptional expenses section of the Lumaro tab', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let fixture: ComponentFixture<AccountGastosPage>;
  let page: HTMLElement;

  async function show(): Promise<void> {
    await TestBed.inject(PicklistsService).download(object);
    const [{ Lum_fld_pdv__c }] = await org.client.records(object);
    org.dialogResults.set(EliminarModalComponent, true);
    fixture = render(AccountGastosPage, { account: new Account({ Id: Lum_fld_pdv__c }) });
    page = fixture.nativeElement as HTMLElement;
  }
  const cells = () =>
    [...page.querySelectorAll('tr:has(.stretched)')].map((row) => texts(row, 'td'));
  const waitForDetails = (...expected: string[]) =>
    vi.waitFor(() => expect(cells().map((row) => row[2].split(' ')[0])).toEqual(expected));
  const hasFilterMark = () => !!page.querySelector('[aria-label="Hay filtros activos"]');
  const allDetails = ['Toldo', 'Luces', 'Diez', 'Vasos', 'Fiesta'];

  it('shows labels such as "Validado" instead of codes, and passes them to the page of the expense that the user taps', async () => {
    await org.client.steer({ changes: { [object]: { Lum_fld_importe__c: 1234.5 } } });
    await show();
    await waitForDetails(...allDetails);
    expect(cells()[0].slice(1)).toEqual([
      'Terraza',
      'Toldo para la terraza',
      '1.234,5\u00a0€',
      'Nuevo',
      '–',
      '–',
      '',
    ]);
    expect(cells()[2].slice(4, 6)).toEqual(['Validado', 'Irene Campos']);
    expect(cells()[2][6]).toMatch(/^\d\d\/\d\d\/\d{4}$/);
    expect([...page.querySelectorAll('tr')].map((row) => !!row.querySelector('td > img'))).toEqual([
      ...[false, false, false],
      ...[true, true, true],
    ]);

    tap(page, 'Distribuciones Norte, Fiesta del barrio');
    const accountDetails = TestBed.inject(AccountDetailsService);
    expect(accountDetails.segmentSelected()).toBe('lumaro-gastos-detalle');
    expect(accountDetails.gastoSelected).toMatchObject({
      detalle: 'Fiesta del barrio',
      importe: 1234.5,
    });
    const { gastoConceptoLabel, gastoEstadoLabel, tipoGastoLabel } = accountDetails;
    expect([gastoConceptoLabel, gastoEstadoLabel, tipoGastoLabel]).toEqual([
      'Fiesta local',
      'Validado',
      'Evento',
    ]);
  });

  it('shows all expenses after the user has deleted one, and filters them again after the user has added one', async () => {
    await show();
    await waitForDetails(...allDetails);
    const filter = vi.fn().mockReturnValueOnce({ estado: '1' }).mockReturnValueOnce({});
    org.dialogResults.set(FiltrarGastoModalComponent, filter);
    tap(page, 'Filtrar');
    await waitForDetails('Diez', 'Vasos', 'Fiesta');
    expect(hasFilterMark()).toBe(true);

    // Two expenses have unsaved changes to their products: one that the user deletes next, and one that a
    // colleague has deleted.
    const id = (await org.client.records(object)).find(
      ({ Lum_fld_detalle__c }) => Lum_fld_detalle__c === 'Vasos para la terraza',
    )!['Id'] as string;
    const shareDrafts = TestBed.inject(ExpenseShareDrafts);
    const reparto = { accountId: fixture.componentInstance.account().Id, name: 'Vasos', lines: [] };
    shareDrafts.update(id, { reparto });
    shareDrafts.update('deleted by a colleague', { reparto });
    tap(page, 'Eliminar Vasos para la terraza');
    await waitForDetails('Toldo', 'Luces', 'Diez', 'Fiesta');
    expect(hasFilterMark()).toBe(false);
    expect(org.shownMessages).toEqual([
      'Borrando...',
      'Borrado: El gasto excepcional se ha borrado correctamente.',
    ]);
    await vi.waitFor(() => expect(unsavedInput()).toEqual([]));
    org.dialogResults.set(AddGastoModalComponent, true);
    tap(page, 'Añadir Gastos Extraordinarios');
    await waitForDetails('Diez', 'Fiesta');
    expect(hasFilterMark()).toBe(true);
    tap(page, 'Filtrar');
    await waitForDetails('Toldo', 'Luces', 'Diez', 'Fiesta');
    expect(filter).toHaveBeenLastCalledWith({ filtros: { estado: '1' } });
  });

  it('also updates its list if the user deletes an expense on another open page of the same account', async () => {
    await show();
    await waitForDetails(...allDetails);
    const firstPage = page;
    await show();
    await waitForDetails(...allDetails);
    tap(page, 'Eliminar Vasos para la terraza');
    page = firstPage;
    await waitForDetails('Toldo', 'Luces', 'Diez', 'Fiesta');
  });

  it.each([
    ['the org rejects the deletion', () => org.answer('DELETE', failures['refused by status'])],
    ['the org answers the deletion with status 404', () => org.answer('DELETE', { status: 404 })],
    [
      'the org rejects the deletion with a reason',
      () => org.answer('DELETE', { status: 400, body: [{ message: 'Cerrado' }] }),
      'No se ha podido borrar\nCerrado',
    ],
    [
      'there is no connection',
      () => (TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline),
    ],
    ['the user cancels the deletion', () => org.dialogResults.delete(EliminarModalComponent)],
  ])(
    'keeps an expense in the list if %s',
    async (_, prepare, message = 'No se ha podido borrar') => {
      await show();
      await waitForDetails(...allDetails);
      await prepare();
      tap(page, 'Eliminar Luces del rótulo');
      if (org.dialogResults.has(EliminarModalComponent))
        await vi.waitFor(() => expect(org.shownMessages.at(-1)).toBe(message));
      await fixture.whenStable();
      expect(cells()).toHaveLength(5);
      expect(await org.client.records(object)).toHaveLength(75);
    },
  );

  it('keeps unsaved shares of expenses if the response has no list of expenses', async () => {
    await org.answer('getGastoExcepcional', { body: { wpCod: { codigoRespuesta: '200' } } });
    const [{ Id, Lum_fld_pdv__c }] = await org.client.records(object);
    const reparto = { accountId: Lum_fld_pdv__c as string, name: 'Toldo', lines: [] };
    TestBed.inject(ExpenseShareDrafts).update(Id as string, { reparto });
    await show();
    await waitForText(page, 'Todavía no hay gastos');
    expect([unsavedInput().length, org.shownMessages]).toEqual([1, []]);
  });

  it('offers to retry a failed download of the expenses', async () => {
    await org.answer('getGastoExcepcional', failures['cut off']);
    await show();
    await vi.waitFor(() => expect(page.querySelector('app-retry')).not.toBeNull());
    await org.client.steer({ answers: [] });
    tap(page, 'Volver a intentarlo');
    await waitForDetails(...allDetails);
  });

  it('if the response to a new expense was lost, checks whether the org has the expense before the user can add another one', async () => {
    await show();
    await waitForDetails(...allDetails);
    const gastos = TestBed.inject(GastoExcepcionalDataService);
    const [{ Lum_fld_distribuidor__c: idDistribuidor }] = await org.client.records(object);
    const input = { detalle: 'Verbena', importe: '5', idDistribuidor: idDistribuidor as string };
    await org.client.steer({
      answers: [
        { match: 'getGastoExcepcional', delay: 1, times: 1 },
        { match: 'getGastoExcepcional', drop: true, times: 2 },
        { match: 'postAnadir', lose: true },
      ],
    });
    await gastos.crearGastoExcepcional(
      fixture.componentInstance.account().Id,
      'KX_rt_pdv',
      Object.assign(new GastoExcepcional(), input),
    );
    const open = vi.fn();
    org.dialogResults.set(AddGastoModalComponent, open);
    tap(page, 'Añadir Gastos Extraordinarios');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
    expect(open).not.toHaveBeenCalled();
    await vi.waitFor(() => {
      tap(page, 'Añadir Gastos Extraordinarios');
      expect(open).toHaveBeenCalled();
    });
    await waitForDetails(...allDetails, 'Verbena');
  });

  it('keeps showing the expenses if a check for an unconfirmed expense gets a response without a list', async () => {
    await show();
    await waitForDetails(...allDetails);
    const draft = TestBed.inject(ExpenseDrafts).ofAccount(fixture.componentInstance.account().Id);
    draft.sentExpense = draft.expense;
    await org.answer('getGastoExcepcional', { body: { wpCod: { codigoRespuesta: '200' } } });
    const open = vi.fn();
    org.dialogResults.set(AddGastoModalComponent, open);
    tap(page, 'Añadir Gastos Extraordinarios');
    await vi.waitFor(() => expect(open).toHaveBeenCalled());
    await fixture.whenStable();
    expect(cells()).toHaveLength(allDetails.length);
  });
});
