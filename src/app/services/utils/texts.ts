const plainVowels: Record<string, string> = { á: 'a', é: 'e', í: 'i', ó: 'o', ú: 'u' };

/** Replaces accented vowels with plain ones, but keeps "ñ" and "ü". */
export const removeAccents = (text: string) =>
  text.replace(/[áéíóú]/gi, (letter) => plainVowels[letter.toLowerCase()]);

/**
 * Whether `text` contains `searchText`, ignoring accents, case and outer spaces. False if `searchText` is
 * empty.
 */
export function isStr2IncludedInStr1(text: string, searchText: string): boolean {
  const plain = (value: string) => removeAccents(value).toUpperCase().trim();
  return !!searchText && plain(text).includes(plain(searchText));
}

const atom = String.raw`[^<>()[\]\\.,;:\s@"]+`;
const mailPattern = new RegExp(
  String.raw`^(${atom}(\.${atom})*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,})$`,
  'i',
);

/**
 * Whether an email address is valid or empty. Surrounding spaces are allowed, because on-screen keyboards add
 * them. Trim the address before sending it.
 */
export function isValidMail(text: string | null | undefined): boolean {
  const address = text?.trim();
  return !address || mailPattern.test(address);
}
