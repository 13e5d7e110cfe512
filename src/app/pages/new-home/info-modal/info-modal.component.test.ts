import { TestBed } from '@angular/core/testing';
import { Account } from '../../../models/account';
import { InfoModalComponent } from './info-modal.component';

it.each([
  [
    { street: 'Mayor 1', postalCode: '43201', city: 'Reus', country: 'España' },
    'Calle Mayor 1, 43201 - Reus, España',
  ],
  [{ street: 'Calle Mayor 1', city: 'Reus' }, 'Calle Mayor 1,  - Reus, '],
  [null, ''],
])('writes the address %o as "%s"', (BillingAddress, address) => {
  const fixture = TestBed.createComponent(InfoModalComponent);
  fixture.componentRef.setInput('account', new Account({ BillingAddress }));
  fixture.detectChanges();
  const text = (fixture.nativeElement as HTMLElement).querySelector('section')!.textContent;
  expect(text.trim()).toBe(address.trim());
});
