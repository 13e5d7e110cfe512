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

/** No address at all is valid too. */
export const isValidMail = (text: string | null | undefined) => !text || mail.test(text);
