import { render } from '../../../testing/screen';
import { EmailAddressComponent } from './email-address.component';

it('shows all of an e-mail address as text, with a place for a line break before each "@"', () => {
  const address = '<b>ana</b>@bar.example; luis@bar.example';
  const element = render(EmailAddressComponent, { address }).nativeElement as HTMLElement;
  expect(element.textContent).toBe(address);
  const breaks = [...element.querySelectorAll('*')].map((one) => one.nextSibling?.textContent);
  expect(breaks.slice(1)).toEqual(['@bar.example; luis', '@bar.example']);
});
