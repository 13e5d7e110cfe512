import { TestBed } from '@angular/core/testing';
import { render, tap, texts, typeInto } from '../../../../testing/screen';
import { AccountDataService } from '../../../services/data/account-data.service';
import { SendPlanModalComponent } from './send-plan-modal.component';

const distributor = { Id: 'norte', KX_fld_emailDistribuidor__c: 'pedidos@norte.example' };

it.each<[string, string, string[], string, string[]]>([
  ['proposes the address of the distributor', 'norte', [], '', ['pedidos@norte.example']],
  ['requires an address', '', [], 'Campo obligatorio', []],
  ['closes with a typed address', '', ['ana@bar.example '], '', ['ana@bar.example']],
  [
    'rejects an invalid address that replaces a valid one',
    'norte',
    ['ana@bar.example', 'ana@bar'],
    'Email incorrecto',
    [],
  ],
  [
    'requires an address after the user has deleted the proposed one',
    'norte',
    [''],
    'Campo obligatorio',
    [],
  ],
])('Email address dialog: %s', (_, distribuidorId, inputs, error, addresses) => {
  TestBed.inject(AccountDataService).append([distributor]);
  const close = vi.fn();
  const modal = render(SendPlanModalComponent, { page: 'condicion', distribuidorId }, { close });
  for (const text of inputs) typeInto(modal, text);
  tap(modal, 'Enviar Email');
  expect(close.mock.calls).toEqual(addresses.map((address) => [address]));
  expect(texts(modal, 'em').join()).toBe(error);
});
