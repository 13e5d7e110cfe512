import { soqlText } from './soql-text';

it('soqlText escapes quotes and backslashes', () => {
  expect(soqlText("O'Brien \\")).toBe("'O\\'Brien \\\\'");
});
