/**
 * Matches an e-mail address: a name, "@" and a domain, such as "bar.es". The parts of the domain can be
 * separated by a dot or by another character, so that several addresses joined by ";" match too. Letters,
 * digits and hyphens can't be separators. Otherwise, the pattern could match a long text in very many ways,
 * and checking them would take forever.
 */
const mailPattern =
  /^[a-z\d.!#$%&’*+/=?^_`{|}~-]+@[a-z\d-]+([^a-z\d\-\n\r\u2028\u2029][a-z\d-]+)*$/i;

/** Removes the spaces around each address, which on-screen keyboards add. */
export const sinEspacios = (text: string | null) =>
  (text ?? '')
    .split(';')
    .map((address) => address.trim())
    .join(';');

/**
 * Whether all e-mail addresses in the text are valid. They are separated by ";". An empty text is valid too.
 */
export function validarMail(text: string | null): boolean {
  const addresses = sinEspacios(text);
  return !addresses || mailPattern.test(addresses);
}
