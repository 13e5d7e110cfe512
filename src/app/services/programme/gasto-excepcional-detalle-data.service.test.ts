/*
 * Checks how the distribution of an expense is calculated, saved, read back and sent for approval
 * in a test org. Before each test, the first expense of that org and its lines are read, and later
 * readings are compared with these lines. Some tests replace an answer of the org to provoke a
 * failure, then check the messages for the user as well as the returned value.
 */
import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import type { GastoExcepcionalDetalle } from '../../models/expense';
import { GastoExcepcionalDetalleDataService } from './gasto-excepcional-detalle-data.service';

describe('Distribution of an exceptional expense among products', () => {
  const org = useOrg();
  let service: GastoExcepcionalDetalleDataService;
  let id: string;
  let lines: GastoExcepcionalDetalle[];

  const readExpense = async () => (await org.client.records('Lum_obj_gastosExcepcionales__c'))[0];

  beforeEach(async () => {
    service = TestBed.inject(GastoExcepcionalDetalleDataService);
    id = (await readExpense())['Id'] as string;
    lines = (await service.getGastoExcepcionalDetalle(id))!;
  });

  it('is calculated by the org in proportion to the volumes of the products', async () => {
    // The expected amounts add up to 600, so 1 of 7 volume parts gets 85.71, rounded to 86, and 6
    // parts get 514.29, rounded to 514. The product with volume 0 is missing from the result.
    [1, 6, 0].forEach((volume, index) => (lines[index].volumenAc = volume));
    const distributedLines = (await service.repartoAutomatico(id, lines))!;
    expect(distributedLines.map(({ repartoModif }) => repartoModif)).toEqual([86, 514]);
    expect(await service.repartoAutomatico(id, [])).toEqual([]);
    expect(org.shownMessages).toEqual([]);
  });

  it('is saved, including changed amounts and added lines', async () => {
    const [first] = lines;
    const newLine = { ...first, id: '', repartoOriginal: undefined, repartoModif: undefined };
    const changedLines = [{ ...first, repartoModif: 33.33 }, newLine];
    // The callback returns false, so the result true has to come from the response itself, not
    // from reading the distribution again.
    expect(await service.guardarReparto(id, changedLines, '', () => false)).toBe(true);
    expect(await service.getGastoExcepcionalDetalle(id)).toEqual([
      { ...first, repartoOriginal: 33.33, repartoModif: 33.33 },
      { ...first, id: expect.any(String), repartoOriginal: 0, repartoModif: 0 },
    ]);
  });

  it('has each product once if the org lists them twice, and no products if the org returns null', async () => {
    await org.repeatRecords(`getRepartoGastos/${id}`, 'repartoGastos');
    expect(await service.getGastoExcepcionalDetalle(id)).toEqual(lines);
    // The code 200 reports success, so a missing list has to be read as an empty distribution,
    // without an error message.
    const body = { wpCod: { codigoRespuesta: '200' }, repartoGastos: null };
    await org.answer('getRepartoGastos', { body });
    expect(await service.getGastoExcepcionalDetalle(id)).toEqual([]);
    expect(org.shownMessages).toEqual([]);
  });

  it.each([{}, lostResponse])(
    "can't be changed after it was sent for approval (response to the approval request: %o)",
    async (answer) => {
      await org.answer('PATCH', answer);
      expect(await service.enviarReparto(id)).toBe(true);
      expect(await service.getEstado(id, '')).toBe('3');
      // The callback would confirm the save, but it only counts if the response is lost. Here the
      // org refuses clearly, so the result is false and the empty list doesn't replace the stored
      // lines.
      expect(await service.guardarReparto(id, [], '', () => true)).toBe(false);
      expect(org.shownMessages).toEqual(['Aviso: El gasto ya se ha enviado']);
      expect(await service.getGastoExcepcionalDetalle(id)).toEqual(lines);
    },
  );

  // The last case has the status 200 and still has to count as a failure.
  it.each([failures['refused by status'], failures['cut off'], { status: 200 }])(
    'does not count as sent for approval if the approval request fails, and the user sees an error: %o',
    async (failure) => {
      await org.answer('PATCH', failure);
      expect(await service.enviarReparto(id)).toBe(false);
      expect(org.shownMessages).toEqual([
        'Algo ha salido mal durante la modificación del estado del gasto',
      ]);
    },
  );
});
