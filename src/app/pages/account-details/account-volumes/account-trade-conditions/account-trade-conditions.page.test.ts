import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { pending } from '../../../../../testing/pending';
import { button, render, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { AccountTradeConditionsPage } from './account-trade-conditions.page';

const object = 'Condiciones_comerciales__c';
const defaults = { Tipo__c: 'Propia', Cuenta__c: 'sol' };
const conditions = [
  { ...defaults, Id: 'keg', Tipo_de_Envase__c: 'Barril', Descuento_total_euro_litro__c: 0.35 },
  { ...defaults, Id: 'two', Tipo_de_Envase__c: 'Latas;Otra;Barril', Marca__c: 'Lumbre' },
  { ...defaults, Id: 'can', Tipo_de_Envase__c: 'Latas', Material_Descripcion__c: 'Lata 33 cl' },
  { ...defaults, Id: 'rival', Tipo__c: 'Competencia', Tipo_de_Envase_Texto__c: 'Lata' },
  { ...defaults, Id: 'unknown', Tipo__c: '' },
  { ...defaults, Id: 'other', Cuenta__c: 'luna' },
];

describe('Trade conditions page', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService],
    }),
  );
  const org = useOrg();
  const openModal = vi.fn();
  let details: AccountDetailsService;
  let page: ComponentFixture<AccountTradeConditionsPage>;
  let screen: HTMLElement;

  beforeEach(async () => {
    await org.client.steer({ records: { [object]: conditions } });
    await TestBed.inject(PicklistsService).download(object);
    await org.client.clearRequests();
    TestBed.inject(TradeConditionDataService).set(conditions);
    openModal.mockReset().mockResolvedValue('ana@bar.example');
    TestBed.inject(NotificationsService).openModal = openModal;
    details = TestBed.inject(AccountDetailsService);
    page = render(AccountTradeConditionsPage, { account: new Account({ Id: 'sol' }) });
    screen = page.nativeElement as HTMLElement;
  });

  const rows = (table: number) =>
    [...screen.querySelectorAll('table')[table].querySelectorAll('tbody tr')].map((row) =>
      texts(row, 'td:not(.tick, .open)'),
    );
  function selectRows(...indexes: number[]): void {
    const boxes = screen.querySelectorAll('ion-checkbox');
    for (const index of indexes)
      boxes[index].dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } }));
    page.detectChanges();
  }
  const rowClasses = () => [...screen.querySelectorAll('tbody tr')].map((tr) => tr.className);
  const emailedConditions = async () =>
    (await org.client.records(object))
      .filter((condition) => condition['Cc__c'])
      .map((condition) => [
        condition['Id'],
        condition['Velmo_fld_cantidad_de_envio__c'],
        condition['Velmo_fld_id_de_envio__c'],
      ]);

  it('lists conditions of the brewer and of competitors separately, and hides conditions of an unknown type', () => {
    expect(rows(0)).toEqual([
      ['Barril', '', '', '0.35'],
      ['Latas, Otra, Barril', 'Lumbre', '', ''],
      ['Latas', '', 'Lata 33 cl', ''],
    ]);
    expect(rows(1)).toEqual([['Lata', '', '', '']]);
  });

  it('has no button to email conditions if the point of sale only has conditions of competitors', () => {
    expect(button(screen, 'Enviar condiciones')).toBeDefined();
    TestBed.inject(TradeConditionDataService).set([conditions[3]]);
    page.detectChanges();
    expect(button(screen, 'Enviar condiciones')).toBeUndefined();
  });

  it('opens the form for existing and new conditions', () => {
    tap(screen, 'Abrir Lata');
    expect([details.tradeCondition!.Id, details.tradeEditMode]).toEqual(['rival', true]);
    expect(details.optVolume()).toBe(VolumePage.TradeConditionDetails);
    for (const [index, Tipo__c] of ['Propia', 'Competencia'].entries()) {
      tap(screen.querySelectorAll('section')[index], 'Añadir condición');
      expect(details.tradeEditMode).toBe(false);
      expect(details.tradeCondition).toMatchObject({
        Id: expect.stringMatching(/^local_\d{12}$/),
        Cuenta__c: 'sol',
        Estado_envio__c: '3',
        Tipo__c,
      });
    }
  });

  it('emails the selected conditions together, and repeats only the rejected ones at the next attempt', async () => {
    tap(screen, 'Enviar condiciones');
    selectRows(0, 1);
    await org.answer(`${object}/two`, failures['refused by status']);
    const askForRetry = vi.spyOn(TestBed.inject(NotificationsService), 'askForRetry');
    askForRetry.mockResolvedValueOnce(false);
    tap(screen, 'Enviar selección');
    await vi.waitFor(() => expect(askForRetry).toHaveBeenCalledOnce());
    await vi.waitFor(() => expect(rowClasses()).toEqual(['', 'ticked', '', '']));
    const [[id, count, sending]] = await emailedConditions();
    expect([id, count]).toEqual(['keg', 2]);
    expect(org.shownMessages).toEqual([]);
    await vi.waitFor(() => expect(pending()).toEqual([]));

    await org.client.steer({ answers: [] });
    tap(screen, 'Enviar selección');
    await org.waitForMessages('Condición comercial enviada correctamente');
    expect(openModal.mock.lastCall![1]).toMatchObject({ email: 'ana@bar.example' });
    expect(await emailedConditions()).toEqual([
      ['keg', 2, sending],
      ['two', 2, sending],
    ]);
    expect(screen.querySelector('ion-checkbox')).toBeNull();

    // Conditions that the user selects later are emailed separately, with another sending ID.
    tap(screen, 'Enviar condiciones');
    selectRows(0);
    tap(screen, 'Enviar selección');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
    const [[, newCount, newSending]] = await emailedConditions();
    expect(newCount).toBe(1);
    expect(newSending).not.toBe(sending);
  });

  it('emails a condition only once if the response was lost, although the org stores the address in lower case', async () => {
    openModal.mockResolvedValue('Pedidos@norte.example');
    tap(screen, 'Enviar condiciones');
    selectRows(0);
    await org.answer('PATCH', { ...lostResponse, times: 1 });
    tap(screen, 'Enviar selección');
    await org.waitForMessages('Condición comercial enviada correctamente');
    expect(await org.writes()).toHaveLength(1);
  });

  it('emails nothing without a selected condition or an email address', async () => {
    tap(screen, 'Enviar condiciones');
    tap(screen, 'Enviar selección');
    expect(org.shownMessages).toEqual(['Debe seleccionar al menos una condición comercial']);
    expect(openModal).not.toHaveBeenCalled();
    selectRows(2);
    openModal.mockResolvedValue(undefined);
    tap(screen, 'Enviar selección');
    await vi.waitFor(() => expect(openModal).toHaveBeenCalledOnce());
    await page.whenStable();
    expect(rowClasses()).toEqual(['', '', 'ticked', '']);
    tap(screen, 'Cancelar');
    tap(screen, 'Enviar condiciones');
    expect(rowClasses()).toEqual(['', '', '', '']);
    expect(await org.client.requests()).toEqual([]);
  });
});
