import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap } from '../../../../testing/screen';
import { DateInputComponent } from '../../../components/basics/inputs/date-input/date-input.component';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EliminarRecurrenciaModalComponent } from './eliminar-recurrencia-modal.component';

describe('Dialog to cancel a visit to a point of sale', () => {
  const org = useOrg();
  const close = vi.fn();
  let account: Account;
  let form: ComponentFixture<EliminarRecurrenciaModalComponent>;

  async function open(esVirtual: boolean): Promise<void> {
    close.mockReset();
    const store = TestBed.inject(AccountDataService);
    store.set(await org.client.records('Account'));
    account = store.getAccounts().at(-1)!;
    const recurrencia = { cuenta: account, esVirtual };
    form = render(EliminarRecurrenciaModalComponent, { recurrencia }, { close });
    await form.whenStable();
  }

  /** Fills in the fields of the dialog from top to bottom. */
  function fill(...values: string[]): void {
    for (const [index, value] of values.entries()) {
      const fields = form.debugElement.queryAll(
        ({ componentInstance }) =>
          componentInstance instanceof SelectInputComponent ||
          componentInstance instanceof DateInputComponent,
      );
      const field = [...new Set(fields.map(({ componentInstance }) => componentInstance))][index];
      field.data.set(value);
      form.detectChanges();
    }
  }
  async function press(): Promise<void> {
    const previousCount = org.shownMessages.length;
    tap(form, 'Eliminar');
    await vi.waitFor(() => expect(org.shownMessages.length).toBeGreaterThan(previousCount));
  }
  const sentBodies = async () => (await org.writes('PATCH')).map(({ body }) => body);

  const reasonField = 'Velmo_fld_motivoCierreVisitaRec__c';
  it.each([
    [false, ['Atendido por teléfono'], { [reasonField]: 'Atendido por teléfono' }],
    [
      false,
      ['Cierre definitivo'],
      { [reasonField]: 'Cierre definitivo', KX_fld_bloqueado__c: true },
    ],
    [
      false,
      ['Cierre temporal', 'V', '2027-08-31', '2027-08-01'],
      {
        [reasonField]: 'Cierre temporal',
        KX_fld_tipoTemporalidad__c: 'V',
        KX_fld_fechaIniCie__c: '2027-08-31',
        KX_fld_fechaFinCie__c: '2027-08-01',
        KX_fld_temporalidad__c: true,
      },
    ],
    [
      true,
      ['Cierre temporal'],
      {
        Velmo_fld_motivoCierreVisitaVir__c: 'Cierre temporal',
        Velmo_fld_habilitadoParaTelematicas__c: false,
      },
    ],
  ])(
    'saves the correct fields when the user cancels a visit (virtual: %s) with the input %j',
    async (esVirtual, values, changes) => {
      await open(esVirtual);
      fill(...values);
      await press();
      expect(await sentBodies()).toEqual([changes]);
      expect(account).toMatchObject(changes);
      expect(close).toHaveBeenCalledOnce();
      expect(org.shownMessages).toEqual(['Eliminado: La visita se ha eliminado correctamente']);
    },
  );

  it.each([
    [[], 'Debe seleccionar una justificación para eliminar la visita'],
    [
      ['Cierre temporal', 'V', '2027-08-01'],
      'Debe seleccionar temporalidad y fechas de inicio y fin',
    ],
  ])(
    'sends nothing and lists missing fields if the user has only entered %j',
    async (values, message) => {
      await open(false);
      fill(...values);
      await press();
      expect(org.shownMessages).toEqual([`Campos obligatorios: ${message}`]);
      expect(await sentBodies()).toEqual([]);
    },
  );

  it('leaves the point of sale unchanged if the connection fails, and lets the user try again', async () => {
    await open(false);
    fill('Cierre definitivo');
    await org.answer('PATCH', { ...failures['cut off'], times: 1 });
    await press();
    expect(account).toMatchObject({ [reasonField]: '', KX_fld_bloqueado__c: false });
    expect(org.shownMessages).toEqual(['Error al eliminar la visita']);
    expect(close).not.toHaveBeenCalled();
    await press();
    expect(account.KX_fld_bloqueado__c).toBe(true);
  });
});
