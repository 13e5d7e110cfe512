import { soqlText } from './soql-text';

it('keeps a quote and a backslash inside the value', () => {
  expect(soqlText("O'Brien \\")).toBe("'O\\'Brien \\\\'");
});
