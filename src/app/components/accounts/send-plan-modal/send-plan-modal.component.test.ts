import { TestBed } from '@angular/core/testing';
import { render, tap, texts, typeInto } from '../../../../testing/screen';
import { AccountDataService } from '../../../services/data/account-data.service';
import { SendPlanModalComponent } from './send-plan-modal.component';

const distributor = { Id: 'norte', KX_fld_emailDistribuidor__c: 'pedidos@norte.example' };

it.each<[string, string, string[], string, string[]]>([
  ['the address of the distributor', 'norte', [], '', ['pedidos@norte.example']],
  ['no address', '', [], 'Campo obligatorio', []],
  ['one that was typed', '', ['ana@bar.example '], '', ['ana@bar.example']],
  ['not the valid one before it', 'norte', ['ana@bar.example', 'ana@bar'], 'Email incorrecto', []],
  ['none that was deleted', 'norte', [''], 'Campo obligatorio', []],
])('closes with %s', (_, distribuidorId, typed, mistake, sent) => {
  TestBed.inject(AccountDataService).append([distributor]);
  const close = vi.fn();
  const modal = render(SendPlanModalComponent, { page: 'condicion', distribuidorId }, { close });
  for (const text of typed) typeInto(modal, text);
  tap(modal, 'Enviar Email');
  expect(close.mock.calls).toEqual(sent.map((address) => [address]));
  expect(texts(modal, 'em').join()).toBe(mistake);
});
