/*
 * Tests the page that divides an expense among products, against a simulated org whose answers can
 * be delayed, refused or lost. show() passes the expense through AccountDetailsService and renders
 * the page; editShare() plays the dialog for one share; rows() reads the table as text. The tests
 * then compare three things: what the table shows, which shares the org has stored, and what is
 * still listed as unsaved input. Many of them concern saves that overlap with lost responses,
 * colleagues' changes or leaving the page.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { button, render, waitForText, tap, texts, tick } from '../../../../../testing/screen';
import { InputModalComponent } from '../../../../components/basics/input-modal/input-modal.component';
import { Account } from '../../../../models/account';
import type { ListedExpense } from '../../../../models/expense';
import { ApexService } from '../../../../services/org/apex.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { GastoExcepcionalDataService } from '../../../../services/programme/gasto-excepcional-data.service';
import { GastoExcepcionalDetalleDataService } from '../../../../services/programme/gasto-excepcional-detalle-data.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AccountDetailsService } from '../../account-details.service';
import { AddSkuModalComponent } from '../add-sku-modal/add-sku-modal.component';
import { FiltrarGastoModalComponent } from '../filtrar-gasto-modal/filtrar-gasto-modal.component';
import { AccountGastosDetallePage } from './account-gastos-detalle.page';

const successMessage = 'Guardado: El reparto se ha guardado correctamente.';
const unequalSharesMessage =
  'Aviso: El reparto de unidades debe ser igual al importe del gasto excepcional.';
/**
 * Appears if the shares were saved but the change of the expense's state failed. A failure before
 * that point gives errorMessageOf('enviar los gastos') instead.
 */
const sendErrorMessage = 'Algo ha salido mal durante la modificación del estado del gasto';
const [keg, bottle] = ['Korvane Clásica barril 30 L', 'Vedra Sin 1/3'];
const errorMessageOf = (task: string) => `Error: ${failedRequestMessage(task)}`;

describe('Page that divides an expense among products', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let fixture: ComponentFixture<AccountGastosDetallePage>;
  let page: HTMLElement;
  let details: AccountDetailsService;
  /** New expense of 600 €, which has to be divided among three products: two kegs and a bottle. */
  let expense: ListedExpense;

  beforeEach(async () => {
    details = TestBed.inject(AccountDetailsService);
    const [{ Lum_fld_pdv__c: outlet }] = await org.client.records('Lum_obj_gastosExcepcionales__c');
    const data = TestBed.inject(GastoExcepcionalDataService);
    [expense] = (await data.getListadoGastos(outlet as string, 'KX_rt_pdv'))!;
    // Forgets the requests of the setup, so that requests() finds only those made from here on.
    await org.client.clearRequests();
  });

  async function show(gasto = expense): Promise<void> {
    // Must be set before rendering, because the page takes its expense from this service and not
    // from an input.
    details.gastoSelected = gasto;
    fixture = render(AccountGastosDetallePage, { account: new Account({ Name: 'Bar Sol' }) });
    page = fixture.nativeElement as HTMLElement;
    // A table cell also appears if the expense has no products or the download fails, so show()
    // works for these tests too.
    await vi.waitFor(() => expect(page.querySelector('tbody td')).toBeTruthy());
  }
  /**
   * Returns a text for each row of the table: the code of the product, its saved share and its edited share
   * in euros. The last row has only the totals of both shares.
   */
  const rows = () =>
    [...page.querySelectorAll('tr:has(td.share)')].map((row) =>
      texts(row, 'td:nth-child(2):not(.number), td.number:nth-last-child(-n + 2)').join(' '),
    );
  const waitForRows = (...expected: string[]) => vi.waitFor(() => expect(rows()).toEqual(expected));
  const tapWhenEnabled = async (name: string) => {
    await vi.waitFor(() => expect(button(page, name)!.disabled).toBeFalsy());
    tap(page, name);
  };
  // The result of the dialog is set before the click that opens it. While the row is missing, the
  // click throws, and vi.waitFor tries again until the table has been drawn.
  const editShare = async (share: number, product = keg) => {
    org.dialogResults.set(InputModalComponent, `${share}`);
    await vi.waitFor(() =>
      page.querySelector<HTMLElement>(`[aria-label$="editar reparto de ${product}"]`)!.click(),
    );
  };
  // Matches against method and URL together, so that either a method or a part of the path can be
  // searched.
  const requests = async (match: string) =>
    (await org.client.requests()).filter(({ url, method }) => `${method} ${url}`.includes(match));
  // Reads the stored shares in the order of the org's records: the two kegs 70001 and 70008, then
  // the bottle 70015, then added products.
  const orgShares = async () =>
    (await org.client.records('Lum_obj_repartoGasto__c'))
      .filter(({ Lum_fld_gasto__c }) => Lum_fld_gasto__c === expense.id)
      .map(({ Lum_fld_reparto__c }) => Lum_fld_reparto__c);

  it('also counts and saves the shares of products that the filter hides', async () => {
    await show();
    // This share of 100 disappears from the table with the filter, and the visible total falls to
    // 0. With the 600 entered below, the real sum is 700 instead of 600, so the save is rejected
    // although the table shows "0 600".
    await editShare(100, 'Vedra Sin 1/3');
    org.dialogResults.set(FiltrarGastoModalComponent, { tipoEnvase: 'Barril' });
    await tapWhenEnabled('Filtrar');
    await waitForRows('70001 0 0', '70008 0 0', '0 0');
    await editShare(600);
    await waitForRows('70001 0 600', '70008 0 0', '0 600');
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(unequalSharesMessage);

    // Ticks just the two kegs that the filter shows. The org divides the 600 € between them as 375
    // and 225, and the hidden share of the bottle goes from 100 back to 0.
    tick(page, 'Seleccionar todos');
    await tapWhenEnabled('Reparto Automático');
    await waitForRows('70001 375 375', '70008 225 225', '600 600');
    expect([...page.querySelectorAll('ion-checkbox')].some(({ checked }) => checked)).toBe(false);
    org.dialogResults.set(FiltrarGastoModalComponent, {});
    await tapWhenEnabled('Filtrar');
    await waitForRows('70001 375 375', '70008 225 225', '70015 0 0', '600 600');
    await tapWhenEnabled('Guardar');
    // Messages accumulate during a test, so the earlier warning is expected again in front of the
    // new message.
    await org.waitForMessages(unequalSharesMessage, successMessage);
    expect(await orgShares()).toEqual([375, 225, 0]);
  });

  it('shows no message if the user leaves the tab before the org has divided the expense', async () => {
    await show();
    // The delay keeps the request open until the user has left the tab. waitForResponses() then
    // makes sure that the answer has arrived before the messages are checked.
    await org.answer('postCalculoReparto', { delay: 200 });
    await tapWhenEnabled('Reparto Automático');
    TestBed.inject(LoadingService).leaveTab();
    await org.waitForResponses();
    expect(org.shownMessages).toEqual([]);
  });

  it('lets the user add a product if the org cannot divide the expense by itself, and does not lose the unsaved product if the user filters the list or leaves the page', async () => {
    await show();
    // The button to add a product is missing at first and appears after the org has failed to
    // divide the expense.
    expect(button(page, 'Añadir SKU')).toBeUndefined();
    await tapWhenEnabled('Reparto Automático');
    await org.waitForMessages(expect.stringContaining('añada un SKU manualmente'));
    const [{ Id }] = (await org.client.records('Product2')).filter(
      ({ KX_fld_materialCodNum__c }) => KX_fld_materialCodNum__c === '70003',
    );
    org.dialogResults.set(AddSkuModalComponent, {
      producto: { Id, Name: 'Tostada', KX_fld_materialCodNum__c: '70003', KX_fld_jmEnvase__c: 'X' },
      volumen: 400,
    });
    await tapWhenEnabled('Añadir SKU');
    await waitForRows('70001 0 0', '70008 0 0', '70015 0 0', '70003 0 0', '0 0');
    await editShare(600, 'Tostada');
    await waitForRows('70001 0 0', '70008 0 0', '70015 0 0', '70003 0 600', '0 600');
    // An added product is first appended at the end. Filtering puts the list in the order of the
    // codes, so 70003 moves between 70001 and 70008, and its unsaved 600 must move with it.
    const expectedRows = ['70001 0 0', '70003 0 600', '70008 0 0', '70015 0 0', '0 600'];
    org.dialogResults.set(FiltrarGastoModalComponent, {});
    await tapWhenEnabled('Filtrar');
    await waitForRows(...expectedRows);

    // Leaving the page keeps the input as unsaved. Opening the same expense again has to restore
    // both the added product and its share.
    fixture.destroy();
    expect(unsavedInput()).toMatchObject([
      { object: 'Reparto de gasto', name: 'Bar Sol, Toldo para la terraza' },
    ]);
    await show();
    await waitForRows(...expectedRows);
    expect(page.textContent).toContain('Sin guardar');

    // The org saves the product that the user has added to the expense, but the response is lost.
    org.shownMessages.length = 0;
    await org.loseNextList('postGuardarGastos', 'getRepartoGastos');
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(errorMessageOf('guardar el reparto de gastos'));
    await waitForRows(...expectedRows);
    // The org already has the shares from the first attempt. The second tap has to notice this and
    // report success without another save, which is why one request is expected below.
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(errorMessageOf('guardar el reparto de gastos'), successMessage);
    await waitForRows('70001 0 0', '70003 600 600', '70008 0 0', '70015 0 0', '600 600');
    expect(await orgShares()).toEqual([0, 0, 0, 600]);
    expect(await requests('postGuardarGastos')).toHaveLength(1);
    expect(!!unsavedInput().length).toBe(false);
  });

  it('does not save the shares again if the user only has to retry sending the expense for approval', async () => {
    await TestBed.inject(PicklistsService).download('Lum_obj_gastosExcepcionales__c');
    await show();
    await editShare(600);
    // The three attempts fail one step later each time: first the saving of the shares is refused,
    // then the shares are saved but the PATCH of the state is cut off, and at last both are done.
    await org.answer('postGuardarGastos', failures['refused by status']);
    await tapWhenEnabled('Enviar');
    await org.waitForMessages(errorMessageOf('enviar los gastos'));
    await org.answer('PATCH', failures['cut off']);
    await tapWhenEnabled('Enviar');
    await org.waitForMessages(errorMessageOf('enviar los gastos'), sendErrorMessage);
    await org.client.steer({ answers: [] });
    // Clears the log, so that the check below covers only the third attempt, which may not save
    // the shares again.
    await org.client.clearRequests();
    await tapWhenEnabled('Enviar');
    await vi.waitFor(() => expect(details.gastoEstadoLabel).toBe('Enviado'));
    await waitForRows('70001 600 600', '70008 0 0', '70015 0 0', '600 600');
    expect(await requests('postGuardarGastos')).toEqual([]);
    // The page updates the very object it was given, so the list of expenses shows the new state
    // too.
    expect(expense.estado).toBe('3');
    for (const name of ['Guardar', 'Enviar', 'Reparto Automático'])
      expect(button(page, name)!.disabled).toBe(true);
  });

  it.each(['saved', 'sent'])(
    'does not overwrite the shares if a colleague has saved them or sent the expense for approval since the page was opened: %s',
    async (action) => {
      await show();
      await editShare(600);
      const apex = TestBed.inject(ApexService);
      // Plays the colleague, who saves 0, 500 and 100 directly through the service. Each line is
      // copied whole, and only its share is replaced.
      const gastoExcepcional = (await TestBed.inject(
        GastoExcepcionalDetalleDataService,
      ).getGastoExcepcionalDetalle(expense.id))!.map((line, index) => ({
        ...line,
        repartoModif: [0, 500, 100][index],
      }));
      await apex.request(`postGuardarGastos/${expense.id}`, { body: { gastoExcepcional } });
      if (action === 'sent')
        await org.client.steer({
          changes: { Lum_obj_gastosExcepcionales__c: { Lum_fld_estado__c: '3' } },
        });
      await tapWhenEnabled('Guardar');
      if (action === 'sent') {
        await org.waitForMessages(
          'Aviso: El gasto ya se ha enviado con otro reparto. Se muestra el actual.',
        );
        await waitForRows('70001 0 0', '70008 500 500', '70015 100 100', '600 600');
        expect([button(page, 'Guardar')!.disabled, expense.estado]).toEqual([true, '3']);
        // Ends the case "sent", in which the edits are dropped and the colleague's shares are
        // final. The rest concerns shares that can still be changed.
        return;
      }
      const conflictMessage = 'Aviso: El reparto ha cambiado desde que lo abrió.';
      await org.waitForMessages(expect.stringContaining(conflictMessage));
      // The user's edited 600 is kept, while the untouched products take over the colleague's
      // shares: 600 + 500 + 100 = 1.200. The saved total stays 600, and nothing has been
      // overwritten in the org.
      await waitForRows('70001 0 600', '70008 500 500', '70015 100 100', '600 1.200');
      expect(await orgShares()).toEqual([0, 500, 100]);
      // Brings the sum back to 100 + 500 + 0 = 600. The user has now seen the colleague's shares,
      // so this time they may be replaced.
      await editShare(0, bottle);
      await editShare(100, keg);
      await tapWhenEnabled('Enviar');
      await vi.waitFor(() => expect(expense.estado).toBe('3'));
      expect(await orgShares()).toEqual([100, 500, 0]);
    },
  );

  it('saves the shares and sends the expense for approval, even if the user leaves the page after a tap on "Enviar"', async () => {
    await show();
    await editShare(600);
    // Slows down the download that precedes the save, so that the page is destroyed while the save
    // is still under way. Saving and sending must not depend on the page's existence.
    await org.answer('getRepartoGastos', { delay: 100 });
    await tapWhenEnabled('Enviar');
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    fixture.destroy();
    await vi.waitFor(() => expect(expense.estado).toBe('3'));
    expect(await orgShares()).toEqual([600, 0, 0]);
  });

  it('changes no shares after the expense was sent for approval, even if the response to that request was lost', async () => {
    await show();
    await editShare(600);
    // The PATCH takes effect, but its response is lost. The first query of the expense is answered
    // normally after 1 ms, and the second one fails, so the page can't find out that the expense
    // has been sent.
    await org.client.steer({
      answers: [
        { match: 'PATCH', ...lostResponse },
        { match: 'FROM Lum_obj_gastosExcepcionales__c', delay: 1, times: 1 },
        { match: 'FROM Lum_obj_gastosExcepcionales__c', ...failures['cut off'], times: 1 },
      ],
    });
    await tapWhenEnabled('Enviar');
    await org.waitForMessages(sendErrorMessage);
    // 500 + 100 is 600 again, so the check of the sum passes and the save has to be stopped by the
    // state of the expense.
    await editShare(500);
    await editShare(100, bottle);
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(
      sendErrorMessage,
      expect.stringContaining('ya se ha enviado con otro reparto'),
    );
    expect(await orgShares()).toEqual([600, 0, 0]);
    expect(unsavedInput()).toEqual([]);
  });

  it('if the response to a save was lost, the next save also sends shares that the user has changed back to their earlier values', async () => {
    await show();
    await editShare(400);
    await editShare(200, bottle);
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(successMessage);
    await waitForRows('70001 400 400', '70008 0 0', '70015 200 200', '600 600');
    await editShare(500, keg);
    await editShare(100, bottle);
    // The org stores 500 and 100, but the page doesn't learn of it and still regards 400 and 200
    // as saved.
    await org.loseNextList('postGuardarGastos', 'getRepartoGastos');
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(successMessage, errorMessageOf('guardar el reparto de gastos'));
    await org.client.steer({ answers: [] });
    // These values equal the ones the page regards as saved, so a mere comparison would find
    // nothing to save and leave 500 and 100 in the org. The shares must therefore stay marked as
    // unsaved.
    await editShare(400, keg);
    await editShare(200, bottle);
    await waitForRows('70001 400 400', '70008 0 0', '70015 200 200', '600 600');
    expect(page.textContent).toContain('Sin guardar');
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(
      successMessage,
      errorMessageOf('guardar el reparto de gastos'),
      successMessage,
    );
    expect(await orgShares()).toEqual([400, 0, 200]);
  });

  it('does not list saved shares as unsaved, even if the download after the save fails', async () => {
    await show();
    await editShare(600);
    await org.client.steer({
      answers: [
        { match: 'getRepartoGastos', delay: 1, times: 1 },
        { match: 'getRepartoGastos', ...failures['cut off'] },
      ],
    });
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(successMessage, errorMessageOf('recuperar el reparto del gasto'));
    expect(!!unsavedInput().length).toBe(false);
    await org.client.steer({ answers: [] });
    await tapWhenEnabled('Volver a intentarlo');
    await waitForRows('70001 600 600', '70008 0 0', '70015 0 0', '600 600');
  });

  it('discards unsaved shares if a colleague has deleted the expense', async () => {
    await show();
    // Selects the tab of this page, so that the return to "lumaro" can be observed.
    details.segmentSelected.set('lumaro-gastos-detalle');
    await editShare(600);
    await org.client.steer({ records: { Lum_obj_gastosExcepcionales__c: [] } });
    await tapWhenEnabled('Guardar');
    await org.waitForMessages('Aviso: El gasto ya no existe: alguien lo ha eliminado.');
    expect(details.segmentSelected()).toBe('lumaro');
    expect(unsavedInput()).toEqual([]);
  });

  it("saves the shares if the user's profile can't read the state of the expense in a query", async () => {
    await show();
    await editShare(600);
    // The state can't be checked before this save. That must not block it, since the user may
    // still be allowed to save shares.
    await org.client.steer({ hidden: { Lum_obj_gastosExcepcionales__c: ['Lum_fld_estado__c'] } });
    await tapWhenEnabled('Guardar');
    await org.waitForMessages(successMessage);
    expect(await orgShares()).toEqual([600, 0, 0]);
  });

  it('discards unsaved shares if a colleague has sent the expense for approval', async () => {
    await show();
    await editShare(600);
    // Waits until the edit has reached the table; otherwise the page could be destroyed before
    // there is any unsaved share to discard.
    await waitForRows('70001 0 600', '70008 0 0', '70015 0 0', '0 600');
    fixture.destroy();
    // Opens a copy with the same id, so the unsaved shares are still found for it, but with the
    // state of an expense that was sent.
    await show({ ...expense, estado: '3' });
    await org.waitForMessages(
      'Aviso: El gasto ya se ha enviado con otro reparto. Se muestra el actual.',
    );
    await waitForRows('70001 0 0', '70008 0 0', '70015 0 0', '0 0');
    expect(!!unsavedInput().length).toBe(false);
  });

  it.each([
    ['Guardar', 'guardar el reparto de gastos', failures['cut off']],
    ['Enviar', 'enviar los gastos', { body: { wpCod: { codigoRespuesta: '200' } } }],
  ])(
    'downloads the shares again before each save, and reports a failure of this download as a failed save: button "%s"',
    async (buttonName, task, failure) => {
      await show();
      await editShare(600);
      // Set after show(), so the first download succeeds and the failure hits the one that
      // precedes the save. In the case of "Enviar", the org does answer, but without any shares,
      // which must count as a failure too.
      await org.answer('getRepartoGastos', failure);
      await tapWhenEnabled(buttonName);
      await org.waitForMessages(errorMessageOf(task));
    },
  );

  it('if an expense has no products, suggests the button "Reparto Automático", unless the expense was sent for approval', async () => {
    await org.client.steer({ records: { Lum_obj_repartoGasto__c: [] } });
    await show();
    await waitForText(page, 'Empiece con «Reparto Automático».');
    fixture.destroy();
    // After the expense was sent, "Reparto Automático" is disabled, so the text must no longer
    // suggest it.
    await show({ ...expense, estado: '3' });
    await waitForText(page, 'El gasto no tiene ningún SKU.');
  });

  it('disables the button "Enviar" after a failed download, and offers to retry the download', async () => {
    // Limited to one answer, so that the retry below reaches the org's real data.
    await org.answer('getRepartoGastos', { ...failures['cut off'], times: 1 });
    await show();
    await org.waitForMessages(errorMessageOf('recuperar el reparto del gasto'));
    expect(button(page, 'Enviar')!.disabled).toBe(true);
    await tapWhenEnabled('Volver a intentarlo');
    await waitForRows('70001 0 0', '70008 0 0', '70015 0 0', '0 0');
  });
});
