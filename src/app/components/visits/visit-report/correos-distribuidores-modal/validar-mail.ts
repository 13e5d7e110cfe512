/**
 * A name, "@" and a domain. What separates the parts of the domain can be any character, so that several addresses
 * joined by ";" pass as well. It is never one of those that the parts are made of: with two ways to read a text,
 * a long one would take for ever.
 */
const mails = /^[a-z\d.!#$%&’*+/=?^_`{|}~-]+@[a-z\d-]+([^a-z\d\-\n\r\u2028\u2029][a-z\d-]+)*$/i;

/** Removes the spaces around each address, which on-screen keyboards add. */
export const sinEspacios = (text: string | null) =>
  (text ?? '')
    .split(';')
    .map((address) => address.trim())
    .join(';');

/** No address at all is valid too. */
export function validarMail(text: string | null): boolean {
  const addresses = sinEspacios(text);
  return !addresses || mails.test(addresses);
}
