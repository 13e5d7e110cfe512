import { render } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { InfoModalComponent } from './info-modal.component';

it.each([
  [
    { street: 'Mayor 1', postalCode: '43201', city: 'Reus', country: 'España' },
    'Calle Mayor 1, 43201 - Reus, España',
  ],
  [{ street: 'Calle Mayor 1', city: 'Reus' }, 'Calle Mayor 1,  - Reus, '],
  [null, ''],
])('Dialog about an account: shows the address %o as "%s"', (BillingAddress, address) => {
  const fixture = render(InfoModalComponent, { account: new Account({ BillingAddress }) });
  const text = (fixture.nativeElement as HTMLElement).querySelector('section')!.textContent;
  expect(text.trim()).toBe(address.trim());
});
