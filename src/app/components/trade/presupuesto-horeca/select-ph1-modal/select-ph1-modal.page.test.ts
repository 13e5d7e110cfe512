import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { componentsIn } from '../../../../../testing/screen';
import { ItemInputComponent } from '../../../basics/inputs/item-input.component';
import { SelectPh1ModalPage } from './select-ph1-modal.page';

describe('PH1 code dialog', () => {
  const org = useOrg();

  it('shows the PH1 codes that the selected point of sale has in the org', async () => {
    await org.download();
    const modal = TestBed.createComponent(SelectPh1ModalPage);
    const close = vi.spyOn(modal.componentInstance, 'close').mockResolvedValue();
    const selectRow = async (isLast = false) => {
      await modal.whenStable();
      modal.detectChanges();
      const row = componentsIn(modal, ItemInputComponent).at(isLast ? -1 : 0)!;
      row.idEmit.emit(row.id());
      return row.name();
    };

    await org.answer('KX_obj_origen__c', { body: { totalSize: 0, done: true, records: [] } });
    const outletName = await selectRow();
    await org.waitForMessages('Aviso: Este punto de venta no tiene ningun Ph1');

    await org.answer('KX_obj_origen__c', failures['refused by status']);
    await selectRow();
    await vi.waitFor(() =>
      expect(org.shownMessages[1]).toContain('Error en la peticion para obtener los PH1'),
    );

    // The dialog ignores a tap on the second point of sale while it fetches the PH1 codes of the first one.
    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    expect(await selectRow()).toBe(outletName);
    await selectRow(true);
    await vi.waitFor(() => expect(modal.componentInstance['listadoPh1']).toHaveLength(1));
    expect(await org.client.requests()).toHaveLength(1);
    const code = await selectRow(true);
    expect(code).toMatch(/^PH-\d+$/);
    expect(close).toHaveBeenCalledExactlyOnceWith(code);
  });
});
