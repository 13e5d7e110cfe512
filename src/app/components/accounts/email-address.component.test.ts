/*
 * Checks the rendered text of two addresses and its split into spans.
 */
import { render, texts } from '../../../testing/screen';
import { EmailAddressComponent } from './email-address.component';

it('Email address: shows the text without interpreting HTML, and can only break a line before "@"', () => {
  const address = '<b>ana</b>@bar-sol.example; luis@bar.example';
  const element = render(EmailAddressComponent, { address }).nativeElement as HTMLElement;
  expect(element.textContent).toBe(address);
  // Two "@" give three parts, and the middle one runs into the second address.
  expect(texts(element, '*')).toEqual(['<b>ana</b>', '@bar-sol.example; luis', '@bar.example']);
});
