import { validarMail } from './validar-mail';

const long = 'a'.repeat(50_000);

it.each([
  ['', true],
  ['ana', false],
  ['ana@', false],
  ['@bar.es', false],
  ['ana@bar', true],
  ['ana.ruiz+1@mi-bar.com.es', true],
  ['ana@bar.es.', false],
  ['ana@bar..es', false],
  [' ana@bar.es ', true],
  [' ', true],
  ['ana@bar\nes', false],
  ['ana@bar.es;luis@bar.es', true],
  ['ana@bar.es ; luis@bar.es ', true],
  ['ana@bar.es luis @bar.es', false],
  ["d'ana@bar.es", false],
  ['d’ana@bar.es', true],
  ['begoña@bar.es', false],
  // Checking these long texts would take forever if the pattern for e-mail addresses could match the same
  // text in several ways.
  [`ana@${long}`, true],
  [`ana@${long}ñ`, false],
  [`ana@${'a.'.repeat(50_000)}`, false],
  [long, false],
  [`ana@bar.es${' '.repeat(50_000)}ñ`, false],
])('Validation of the e-mail address $0 returns $1', (text, isValid) => {
  expect(validarMail(text)).toBe(isValid);
});
