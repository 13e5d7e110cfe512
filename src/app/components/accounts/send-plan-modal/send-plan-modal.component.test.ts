import { TestBed } from '@angular/core/testing';
import { AccountDataService } from '../../../services/data/account-data.service';
import { SendPlanModalComponent } from './send-plan-modal.component';

const distributor = { Id: 'norte', KX_fld_emailDistribuidor__c: 'pedidos@norte.example' };

it.each<[string, string, string[], string, string[]]>([
  ['the address of the distributor', 'norte', [], '', ['pedidos@norte.example']],
  ['no address', '', [], 'Campo obligatorio', []],
  ['one that was typed', '', ['ana@bar.example'], '', ['ana@bar.example']],
  ['not the valid one before it', 'norte', ['ana@bar.example', 'ana@bar'], 'Email incorrecto', []],
  ['none that was deleted', 'norte', [''], 'Campo obligatorio', []],
])('closes with %s', (_, distribuidorId, typed, mistake, sent) => {
  TestBed.inject(AccountDataService).append([distributor]);
  const modal = TestBed.createComponent(SendPlanModalComponent);
  const close = vi.spyOn(modal.componentInstance, 'close').mockResolvedValue();
  modal.componentRef.setInput('page', 'condicion');
  modal.componentRef.setInput('distribuidorId', distribuidorId);
  modal.detectChanges();
  const screen = modal.nativeElement as HTMLElement;
  for (const text of typed) {
    const input = screen.querySelector('input')!;
    input.value = text;
    input.dispatchEvent(new Event('input'));
    modal.detectChanges();
  }
  screen.querySelector('ion-button')!.click();
  modal.detectChanges();
  expect(close.mock.calls).toEqual(sent.map((address) => [address]));
  expect(screen.querySelector('em')?.textContent ?? '').toBe(mistake);
});
