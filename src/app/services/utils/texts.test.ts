import { isStr2IncludedInStr1, isValidMail } from './texts';

it('Text search ignores accents, case and surrounding spaces', () => {
  expect(isStr2IncludedInStr1('Café MONTAÑÉS', ' cafe montañes ')).toBe(true);
  expect(isStr2IncludedInStr1('Café Montañés', 'montanes')).toBe(false);
  expect(isStr2IncludedInStr1('Café', '')).toBe(false);
});

it.each([
  ['', true],
  ['Luis.Soto@Korvane.Example', true],
  ['"luis soto"@korvane.example', true],
  ['luis@[10.0.0.1]', true],
  [' luis@korvane.example ', true],
  [' ', true],
  ['luis soto@korvane.example', false],
  ['luis..soto@korvane.example', false],
  ['luis@korvane', false],
  ['luis@korvane.e', false],
  ['luis@korvane.ex4', false],
  [`${'a'.repeat(200_000)}!`, false],
  [`luis@korvane${' '.repeat(200_000)}!`, false],
  [`a@${'a.'.repeat(200_000)}!`, false],
])('Email address %o is valid: %o', (text, valid) => {
  const start = performance.now();
  expect(isValidMail(text)).toBe(valid);
  expect(performance.now() - start).toBeLessThan(2000);
});
