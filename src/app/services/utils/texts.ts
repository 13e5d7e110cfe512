const plainVowels: Record<string, string> = { á: 'a', é: 'e', í: 'i', ó: 'o', ú: 'u' };

/** Plain vowels for accented ones; "ñ" and "ü" stay. */
export const removeAccents = (text: string) =>
  text.replace(/[áéíóú]/gi, (letter) => plainVowels[letter.toLowerCase()]);

/** A search that ignores accents, capitals and surrounding blanks. Nothing is found by no text. */
export function isStr2IncludedInStr1(text: string, wanted: string): boolean {
  const plain = (value: string) => removeAccents(value).toUpperCase().trim();
  return !!wanted && plain(text).includes(plain(wanted));
}

const atom = String.raw`[^<>()[\]\\.,;:\s@"]+`;
const mail = new RegExp(
  String.raw`^(${atom}(\.${atom})*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,})$`,
  'i',
);

/**
 * No address at all is valid too. Spaces around it don't count, because on-screen keyboards add them: trim the address
 * before it is sent.
 */
export function isValidMail(text: string | null | undefined): boolean {
  const address = text?.trim();
  return !address || mail.test(address);
}
