import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { setInputs, tap, texts } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { Alerta } from '../../../models/alert';
import { Wall } from '../../../models/wall';
import { AccountDataService } from '../../../services/data/account-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { CustomPopoverComponent } from './custom-popover.component';

describe('Information popover', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

  function show(inputs: object, overlay: 'ion-modal' | 'ion-popover' = 'ion-popover') {
    const shownIn = document.createElement(overlay);
    const dismiss = (shownIn.dismiss = vi.fn());
    const fixture = TestBed.createComponent(CustomPopoverComponent);
    shownIn.append(fixture.nativeElement);
    setInputs(fixture, inputs);
    fixture.detectChanges();
    return {
      lines: texts(shownIn, 'dd, p'),
      buttons: [...shownIn.querySelectorAll('ion-button')],
      close: () => tap(shownIn, 'Cerrar'),
      untick: (index: number) => {
        const box = shownIn.querySelectorAll('ion-checkbox')[index];
        box.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: false } }));
      },
      dismiss,
    };
  }

  const at = (street: string, city = '', state = '') =>
    new Account({ Id: street, Name: `Bar ${street}`, BillingAddress: { street, city, state } });

  it.each(['ion-modal', 'ion-popover'] as const)('closes its %s with all choices', (overlay) => {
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
  });

  it('offers to merge an account only if it can be marked for merging', () => {
    const alone = show({ type: 1, account: at('Sol'), accountValue: '' });
    expect(alone.buttons).toHaveLength(1);
    alone.buttons[0].click();
    expect(alone.dismiss).toHaveBeenLastCalledWith('activity');

    const accountValue = { cuenta: at('Luna', 'Reus'), value: false };
    const marked = show({ type: 1, account: at('Sol'), accountValue });
    expect(marked.lines).toEqual(['Bar Luna', 'Luna, Reus']);
    marked.buttons[0].click();
    expect(marked.dismiss).toHaveBeenLastCalledWith('deduplicado');
  });

  it.each([
    [{ type: 0, account: at('Sol', 'Reus', 'Tarragona') }, ['Sol, Reus, Tarragona']],
    [{ type: 0 }, ['']],
    [{ type: 2, downLimit: 20, upLimit: 70 }, ['0%-20%', '21%-69%', '70%-100%']],
    [{ type: 3, account: at('Sol') }, ['Bar Sol', 'Sol']],
  ])('with the inputs %o shows the lines %o', (inputs, lines) => {
    expect(show(inputs).lines).toEqual(lines);
  });

  it('lists all recipients of a wall message', async () => {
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
