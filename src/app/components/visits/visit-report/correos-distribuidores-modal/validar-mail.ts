/**
 * Matches a name, "@" and a domain. The parts of the domain can be separated by any other character, so that
 * several addresses joined by ";" match too. Separators and parts have no characters in common. Otherwise,
 * long texts could match in many ways, which would take forever.
 */
const mailPattern =
  /^[a-z\d.!#$%&’*+/=?^_`{|}~-]+@[a-z\d-]+([^a-z\d\-\n\r\u2028\u2029][a-z\d-]+)*$/i;

/** Removes the spaces around each address, which on-screen keyboards add. */
export const sinEspacios = (text: string | null) =>
  (text ?? '')
    .split(';')
    .map((address) => address.trim())
    .join(';');

/** Whether all addresses are valid. An empty text is valid too. */
export function validarMail(text: string | null): boolean {
  const addresses = sinEspacios(text);
  return !addresses || mailPattern.test(addresses);
}
