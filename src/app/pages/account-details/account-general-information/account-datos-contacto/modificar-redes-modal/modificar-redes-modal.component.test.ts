import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../../testing/org';
import { field, fill, render, tap } from '../../../../../../testing/screen';
import { AccountDataService } from '../../../../../services/data/account-data.service';
import { ModificarRedesModalComponent } from './modificar-redes-modal.component';

describe('Social media dialog', () => {
  const org = useOrg();

  async function open() {
    await org.download();
    const [account] = TestBed.inject(AccountDataService).getAccountsNoDis();
    // Set before rendering, because the dialog works on a copy of the account.
    account.Velmo_fld_twitter__c = '@bar';
    const close = vi.fn();
    // A mock replaces the closing function, so the tests can tell whether and how often the dialog
    // was closed.
    const dialog = render(ModificarRedesModalComponent, { account }, { close });
    fill(dialog, { Twitter: '@sol' });
    return { account, close, dialog };
  }

  it('discards the changes when the user closes it', async () => {
    const { account, close, dialog } = await open();
    tap(dialog, 'Cerrar');
    expect(close).toHaveBeenCalledOnce();
    expect([account.Velmo_fld_twitter__c, await org.client.requests()]).toEqual(['@bar', []]);
  });

  it('stays open if the org rejects the changes, and closes after they are saved', async () => {
    const { account, close, dialog } = await open();
    await org.answer('PATCH', failures['refused by status']);
    tap(dialog, 'Aceptar');
    await org.waitForMessages('Error al guardar las redes sociales');
    expect(close).not.toHaveBeenCalled();
    expect([account.Velmo_fld_twitter__c, field(dialog, 'Twitter')!.value]).toEqual([
      '@bar',
      '@sol',
    ]);

    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    tap(dialog, 'Aceptar', 2);
    // The first message is the failure of the earlier attempt, so it is skipped.
    await vi.waitFor(() =>
      expect(org.shownMessages.slice(1)).toEqual([
        'Guardado: Las redes sociales se han guardado correctamente',
      ]),
    );
    expect(close).toHaveBeenCalledOnce();
    expect(account.Velmo_fld_twitter__c).toBe('@sol');
    expect(org.loadingTexts).toEqual(['Guardando redes sociales', 'Guardando redes sociales']);
    const [{ body }, ...others] = await org.client.requests();
    expect(others).toEqual([]);
    // The dialog passes all its link fields to the saving service, but only the changed one
    // reaches the org.
    expect(body).toEqual({ Velmo_fld_twitter__c: '@sol' });
  });
});
