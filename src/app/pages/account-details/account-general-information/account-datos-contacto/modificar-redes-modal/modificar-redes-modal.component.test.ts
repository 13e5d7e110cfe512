import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { failures, useOrg } from '../../../../../../testing/org';
import { GenericInputComponent } from '../../../../../components/basics/inputs/generic-input/generic-input.component';
import { AccountDataService } from '../../../../../services/data/account-data.service';
import { ModificarRedesModalComponent } from './modificar-redes-modal.component';

describe('the dialog of the social networks', () => {
  const org = useOrg();

  async function open() {
    await org.download();
    const [account] = TestBed.inject(AccountDataService).getAccountsNoDis();
    account.Velmo_fld_twitter__c = '@bar';
    const dialog = TestBed.createComponent(ModificarRedesModalComponent);
    const close = vi.spyOn(dialog.componentInstance, 'close').mockResolvedValue();
    dialog.componentRef.setInput('account', account);
    dialog.detectChanges();
    const twitter = dialog.debugElement
      .queryAll(By.directive(GenericInputComponent))
      .map(({ componentInstance }) => componentInstance as GenericInputComponent)
      .find((field) => field.title() === 'Twitter')!;
    twitter.data.set('@sol');
    const press = (control: string) =>
      dialog.debugElement.query(By.css(control)).nativeElement.click();
    return { account, close, press, twitter };
  }

  it('throws away what was typed when it is closed', async () => {
    const { account, close, press } = await open();
    press('[aria-label=Cerrar]');
    expect(close).toHaveBeenCalledOnce();
    expect([account.Velmo_fld_twitter__c, await org.client.requests()]).toEqual(['@bar', []]);
  });

  it('stays open after a refusal, and closes once the org has what was changed', async () => {
    const { account, close, press, twitter } = await open();
    await org.answer('PATCH', failures['refused by status']);
    press('ion-button');
    await vi.waitFor(() => expect(org.told).toEqual(['Error al guardar las redes sociales']));
    expect(close).not.toHaveBeenCalled();
    expect([account.Velmo_fld_twitter__c, twitter.data()]).toEqual(['@bar', '@sol']);

    await org.client.steer({ answers: [] });
    await org.client.forgetRequests();
    press('ion-button');
    press('ion-button');
    await vi.waitFor(() =>
      expect(org.told.slice(1)).toEqual([
        'Guardado: Las redes sociales se han guardado correctamente',
      ]),
    );
    expect(close).toHaveBeenCalledOnce();
    expect(account.Velmo_fld_twitter__c).toBe('@sol');
    expect(org.loading).toEqual(['Guardando redes sociales', 'Guardando redes sociales']);
    const [{ body }, ...others] = await org.client.requests();
    expect(others).toEqual([]);
    expect(body).toEqual({ Velmo_fld_twitter__c: '@sol' });
  });
});
