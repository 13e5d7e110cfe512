/*
 * Tests how exceptional expenses are created and listed, above all when the response to a new one
 * is lost. Service and drafts run against a simulated org, which tests steer to delay, cut off or
 * replace the answers to matching requests. A list read through the service is not passive: it can
 * confirm a pending expense, empty its draft, show a message and delete duplicates. The order of
 * creations and reads therefore decides what a test sees.
 */
import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import { unsavedInput } from '../../../testing/pending';
import { GastoExcepcional } from '../../models/expense';
import { ApexService } from '../org/apex.service';
import { NotificationsService } from '../screen/notifications.service';
import { failedRequestMessage } from '../utils/messages';
import { ExpenseDrafts } from './expense-drafts';
import { GastoExcepcionalDataService } from './gasto-excepcional-data.service';

const createdMessage = 'Creación realizada: El gasto se ha grabado correctamente.';
const creationErrorMessage = `Error: ${failedRequestMessage('crear el gasto')}`;

describe('Exceptional expenses', () => {
  const org = useOrg();
  let service: GastoExcepcionalDataService;
  let drafts: ExpenseDrafts;
  let outlet: string;

  beforeEach(async () => {
    service = TestBed.inject(GastoExcepcionalDataService);
    drafts = TestBed.inject(ExpenseDrafts);
    const [expense] = await org.client.records('Lum_obj_gastosExcepcionales__c');
    outlet = expense['Lum_fld_pdv__c'] as string;
  });

  const readList = () => service.getListadoGastos(outlet, 'KX_rt_pdv');
  const readStates = async () => (await readList())!.map(({ estado }) => estado);

  it('of one account can be read', async () => {
    // The outlet starts with five expenses, and readNewAmounts relies on that number.
    expect(await readStates()).toEqual(['6', '3', '1', '1', '1']);
    expect(org.loadingTexts).toEqual(['Descargando listado de gastos...']);
  });

  it("can't be read if the org rejects the request, and the user sees the reason", async () => {
    expect(await service.getListadoGastos('001X', '')).toBeUndefined();
    expect(org.shownMessages).toEqual(['Error en servicio: No hay datos de la cuenta']);
  });

  describe('new expense', () => {
    let expense: GastoExcepcional;
    beforeEach(async () => {
      const [{ value: idDistribuidor }] = (await service.getDistribuidores())!;
      // The amount is a string and the text ends in a space, while the org lists the amount as a
      // number. Matching the two only works because isSameExpense converts and rounds amounts and
      // trims texts.
      expense = Object.assign(new GastoExcepcional(), {
        importe: '150.5',
        detalle: 'Terraza ',
        concepto: '3',
        idDistribuidor,
        tipoGasto: '1',
        estado: '6',
      });
    });

    const create = () => service.crearGastoExcepcional(outlet, 'KX_rt_pdv', expense);
    /**
     * Simulates a connection that breaks while an expense is saved. The account's expenses can be read before
     * the save, but not after it. The org creates the new expense, but its response is lost.
     */
    const loseConnection = () =>
      org.client.steer({
        answers: [
          { match: 'getGastoExcepcional', delay: 1, times: 1 },
          { match: 'getGastoExcepcional', ...failures['cut off'] },
          { match: 'postAnadir', ...lostResponse },
        ],
      });
    // Skips the five expenses that the outlet has from the start, so this needs new ones to come
    // last in the list.
    const readNewAmounts = async () => (await readList())!.slice(5).map(({ importe }) => importe);

    it("is in the account's list after the user has closed the success message", async () => {
      let accept!: (accepted: true) => void;
      const alertSpy = vi
        .spyOn(TestBed.inject(NotificationsService), 'showAlertAceptar')
        .mockReturnValue(new Promise((resolve) => (accept = resolve)));
      // Not awaited here, because the creation only resolves once the alert's promise does, and
      // that waits for accept.
      const creation = create();
      await vi.waitFor(() => expect(alertSpy.mock.lastCall!.join(': ')).toBe(createdMessage));
      expect(org.loadingTexts).toEqual(['Guardando...']);
      accept(true);
      expect(await creation).toBe(true);
      expect((await readList())!.at(-1)).toMatchObject({ ...expense, importe: 150.5 });
      expect(drafts.nuevoGasto(outlet)).toEqual(new GastoExcepcional());
    });

    it('stays in the form for correction if the org rejects it', async () => {
      expense.importe = '0';
      expect(await create()).toBe(false);
      expect(org.shownMessages).toEqual(['Error en servicio: Importe no permitido']);
      expect(drafts.nuevoGasto(outlet)).toEqual(expense);
      expect(drafts.nuevoGasto('other')).toEqual(new GastoExcepcional());
      expect(!!unsavedInput().length).toBe(true);
      expect([await readNewAmounts(), drafts.isUnconfirmed(outlet)]).toEqual([[], false]);
    });

    it("is found in the account's list after a lost response, even if an equal expense already exists", async () => {
      expect(await create()).toBe(true);
      // The org now has this expense. The next two calls send another expense with the same content.
      await org.answer('postAnadir', failures['cut off']);
      // This save first reads a list of six and matches the sixth with the expense sent before.
      // After the failed request the list still has six known IDs, so nothing is confirmed, and
      // that completed read also ends the doubt.
      expect([await create(), drafts.isUnconfirmed(outlet)]).toEqual([false, false]);
      await org.answer('postAnadir', lostResponse);
      // The list read after the lost response has a seventh ID that was not there before the
      // request, so the save counts as successful.
      expect(await create()).toBe(true);
      expect(org.shownMessages).toEqual([createdMessage, creationErrorMessage, createdMessage]);
      expect(await readNewAmounts()).toEqual([150.5, 150.5]);
    });

    it('is found after a lost response, even if the user opens the list of expenses during the save', async () => {
      await org.answer('postAnadir', { ...lostResponse, delay: 300 });
      const creation = create();
      // Once this request is out, the save has read its first list and stored the sent expense, so
      // the next read falls into the middle of the save.
      await vi.waitFor(async () =>
        expect((await org.client.requests()).at(-1)?.url).toContain('postAnadir'),
      );
      // While the draft is being saved, getListadoGastos returns the list without matching it.
      // Matching here would clear sentExpense, and the save could no longer recognise its expense
      // after the lost response.
      await readList();
      expect(await creation).toBe(true);
      expect(await readNewAmounts()).toEqual([150.5]);
      expect(org.shownMessages).toEqual([createdMessage]);
    });

    it("stays pending after a lost response until the account's expenses can be read", async () => {
      await loseConnection();
      expect([await create(), drafts.isUnconfirmed(outlet)]).toEqual([false, true]);
      // A failed read never reaches matchWithList, so the sent expense and the draft are kept for
      // the next attempt.
      expect(await readList()).toBeUndefined();
      expect(drafts.nuevoGasto(outlet)).toEqual(expense);

      await org.client.steer({ answers: [] });
      // The list is read before isUnconfirmed is evaluated: this read finds the expense, empties
      // the draft and shows the success message.
      expect([await readNewAmounts(), drafts.isUnconfirmed(outlet)]).toEqual([[150.5], false]);
      expect([org.shownMessages[0], org.shownMessages.at(-1)]).toEqual([
        creationErrorMessage,
        createdMessage,
      ]);
      expect(drafts.nuevoGasto(outlet)).toEqual(new GastoExcepcional());
    });

    it('is not confused with an older equal expense if the list of expenses was missing in a response', async () => {
      const [older] = (await readList())!;
      Object.assign(expense, older, { importe: `${older.importe}` });
      await org.client.steer({
        answers: [
          { match: 'getGastoExcepcional', body: { wpCod: { codigoRespuesta: '200' } }, times: 1 },
          { match: 'postAnadir', ...failures['cut off'] },
        ],
      });
      // The answer without a list leaves the IDs from the read above in place. Had it emptied
      // them, the older expense would look new in the read after the failure, and the save would
      // wrongly return true.
      expect(await create()).toBe(false);
      expect(drafts.nuevoGasto(outlet)).toEqual(expense);
    });

    it("appears only once in the account's list, even if the browser has sent the request twice", async () => {
      await create();
      await TestBed.inject(ApexService).request(
        `postAnadirGastoExcepcional?idAccount=${outlet}&tipoCuenta=KX_rt_pdv`,
        { body: { gastoExcepcional: expense } },
      );
      // Both copies are new and equal to the sent expense: the first counts as the created one,
      // the second is deleted.
      expect(await readNewAmounts()).toEqual([150.5]);
      // A second read shows that the duplicate is gone from the org and not just left out of the
      // previous result.
      expect(await readNewAmounts()).toEqual([150.5]);
    });

    it('is not deleted as a duplicate if the org lists it twice', async () => {
      await create();
      await org.repeatRecords(
        `getGastoExcepcional?idAccount=${outlet}&tipoCuenta=KX_rt_pdv`,
        'gastoExcepcional',
      );
      // Both rows have the same ID, so uniqueRecords drops one before matching. Otherwise the
      // repetition would count as a duplicate, and deleting it would remove the only record.
      expect(await readNewAmounts()).toEqual([150.5]);
      await org.client.steer({ answers: [] });
      expect(await readNewAmounts()).toEqual([150.5]);
    });

    it('stays separate from an equal new expense that the user has created on the page of the distributor', async () => {
      const { idDistribuidor } = expense;
      await service.crearGastoExcepcional(idDistribuidor, 'KX_rt_distribuidor', expense);
      await create();
      // This read also records the outlet's expense in matchedIds. The distributor's list read
      // next can then skip it instead of taking it for a duplicate of the distributor's own
      // expense and deleting it.
      expect(await readNewAmounts()).toEqual([150.5]);
      const readDistributorList = () =>
        service.getListadoGastos(idDistribuidor, 'KX_rt_distribuidor');
      await readDistributorList();
      expect(await readNewAmounts()).toEqual([150.5]);

      await loseConnection();
      await create();
      await org.client.steer({ answers: [] });
      await readDistributorList();
      // Drafts are kept by account, so reading the distributor's list can't settle the outlet's
      // expense. Only the outlet's own list does so, in the next line.
      expect(drafts.isUnconfirmed(outlet)).toBe(true);
      expect(await readNewAmounts()).toEqual([150.5, 150.5]);
      expect(drafts.nuevoGasto(outlet)).toEqual(new GastoExcepcional());
    });

    it('can be created for an account that has no expenses yet', async () => {
      const noListResponse = { codigoRespuesta: '404', mensajeRespuesta: 'No hay datos' };
      // A rejected list request is ignored before a save, whereas another error would stop it
      // before the expense is sent.
      await org.answer('getGastoExcepcional', { body: { wpCod: noListResponse } });
      expect(await create()).toBe(true);
    });
  });

  // The second answer reports success but has no distributors; requiredLists makes it fail like a
  // broken connection.
  it.each([failures['cut off'], { body: { wpCod: { codigoRespuesta: '200' } } }])(
    "show an error if the distributors for a new expense can't be read: %o",
    async (answer) => {
      await org.answer('getDistribuidores', answer);
      expect(await service.getDistribuidores()).toBeUndefined();
      expect(org.shownMessages).toEqual([
        `Error: ${failedRequestMessage('recuperar los distribuidores')}`,
      ]);
    },
  );
});
