import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { useOrg } from '../../../../../testing/org';
import { componentsIn, render, tap } from '../../../../../testing/screen';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { FiltrarGastoModalComponent } from './filtrar-gasto-modal.component';

describe('Expense filter dialog', () => {
  const org = useOrg();
  let form: ComponentFixture<FiltrarGastoModalComponent>;

  async function open(inputs: object) {
    await TestBed.inject(PicklistsService).download('Lum_obj_gastosExcepcionales__c');
    await org.client.clearRequests();
    const close = vi.fn();
    form = render(FiltrarGastoModalComponent, inputs, { close });
    await form.whenStable();
    return close;
  }
  const selects = () => componentsIn(form, SelectInputComponent<string>);

  it('keeps the selected concept while no expense type is selected, and clears it if the user selects a type without this concept', async () => {
    const filtros = { estado: '3', concepto: '9', tipoGasto: '2', distribuidor: 'D' };
    const close = await open({ filtros });
    expect(selects().map((select) => [select.title(), select.data()])).toEqual([
      ['Distribuidor', 'D'],
      ['Tipo', ''],
      ['Concepto', '9'],
      ['Estado', '3'],
    ]);
    tap(form, 'Filtrar');
    expect(close).toHaveBeenLastCalledWith(expect.objectContaining({ ...filtros, tipoGasto: '' }));
    selects()[1].data.set('1');
    await form.whenStable();
    tap(form, 'Filtrar');
    const { concepto, tipoGasto } = close.mock.lastCall![0]!;
    expect([concepto, tipoGasto]).toEqual(['', '1']);
    expect(selects()[2].values()).toHaveLength(8);
    tap(form, 'Limpiar filtros');
    expect(close).toHaveBeenLastCalledWith({});
  });

  it('filters the products of an expense only by pack format, and sends no request to the org', async () => {
    const tipoEnvaseSelect = [{ value: 'Latas', label: 'Latas' }];
    const close = await open({ type: 1, filtros: { tipoEnvase: 'Barril' }, tipoEnvaseSelect });
    expect(selects().map((select) => [select.title(), select.data()])).toEqual([
      ['Tipo de Envase', 'Barril'],
    ]);
    selects()[0].data.set('Latas');
    await form.whenStable();
    tap(form, 'Filtrar');
    expect(close.mock.lastCall![0]!.tipoEnvase).toBe('Latas');
    expect(await org.client.requests()).toEqual([]);
  });
});
