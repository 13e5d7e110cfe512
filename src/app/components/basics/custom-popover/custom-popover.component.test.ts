import { TestBed } from '@angular/core/testing';
import { setInputs, tap, texts } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { Alerta } from '../../../models/alert';
import { Wall } from '../../../models/wall';
import { AccountDataService } from '../../../services/data/account-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { CustomPopoverComponent } from './custom-popover.component';

describe('Information popover', () => {
  function show(inputs: object, overlay: 'ion-modal' | 'ion-popover' = 'ion-popover') {
    const overlayElement = document.createElement(overlay);
    const dismiss = (overlayElement.dismiss = vi.fn());
    const fixture = TestBed.createComponent(CustomPopoverComponent);
    overlayElement.append(fixture.nativeElement);
    setInputs(fixture, inputs);
    fixture.detectChanges();
    return {
      lines: texts(overlayElement, 'dd, p'),
      buttons: [...overlayElement.querySelectorAll('ion-button')],
      close: () => tap(overlayElement, 'Cerrar'),
      untick: (index: number) => {
        const box = overlayElement.querySelectorAll('ion-checkbox')[index];
        box.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: false } }));
      },
      dismiss,
    };
  }

  const accountAt = (street: string, city = '', state = '') =>
    new Account({ Id: street, Name: `Bar ${street}`, BillingAddress: { street, city, state } });

  it.each(['ion-modal', 'ion-popover'] as const)(
    'closes the %s around it, and returns for each alert whether the user has selected it',
    (overlay) => {
      const alertas = ['a', 'b', 'c'].map((Id) => new Alerta({ Id }));
      const popover = show({ type: 4, alertas }, overlay);
      popover.untick(1);
      popover.buttons[0].click();
      expect(popover.dismiss).toHaveBeenLastCalledWith([
        { alerta: alertas[0], seleccionada: true },
        { alerta: alertas[1], seleccionada: false },
        { alerta: alertas[2], seleccionada: true },
      ]);
      popover.close();
      expect(popover.dismiss).toHaveBeenLastCalledWith(undefined);
    },
  );

  it('has a button to merge an account with its duplicate only if `accountValue` contains this account', () => {
    const plainPopover = show({ type: 1, account: accountAt('Sol'), accountValue: '' });
    expect(plainPopover.buttons).toHaveLength(1);
    plainPopover.buttons[0].click();
    expect(plainPopover.dismiss).toHaveBeenLastCalledWith('activity');

    const accountValue = { cuenta: accountAt('Luna', 'Reus'), value: false };
    const mergePopover = show({ type: 1, account: accountAt('Sol'), accountValue });
    expect(mergePopover.lines).toEqual(['Bar Luna', 'Luna, Reus']);
    mergePopover.buttons[0].click();
    expect(mergePopover.dismiss).toHaveBeenLastCalledWith('deduplicado');
  });

  it.each([
    [{ type: 0, account: accountAt('Sol', 'Reus', 'Tarragona') }, ['Sol, Reus, Tarragona']],
    [{ type: 0 }, ['']],
    [{ type: 2, downLimit: 20, upLimit: 70 }, ['0%-20%', '21%-69%', '70%-100%']],
    [{ type: 3, account: accountAt('Sol') }, ['Bar Sol', 'Sol']],
  ])('with the inputs %o, shows the lines %o', (inputs, lines) => {
    expect(show(inputs).lines).toEqual(lines);
  });

  it('shows the names of all recipients of a wall message', async () => {
    await TestBed.inject(AccountDataService).setAccounts([{ Id: 'sol', Name: 'Bar Sol' }], 'GCA');
    TestBed.inject(UserDataService).setUsers([
      { Id: 'ana', Name: 'Ana' },
      { Id: 'luis', Name: 'Luis' },
    ]);
    const wall = new Wall({
      Velmo_fld_cuenta__c: 'sol',
      Remitente__c: 'gone',
      Destinatario__c: 'ana;luis',
      Asunto__c: 'Pedido',
    });
    expect(show({ type: 5, wall }).lines).toEqual(['Bar Sol', '', 'Ana', 'Luis', 'Pedido']);
  });
});
