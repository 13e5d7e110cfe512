import type { ConditionWithValueQuery, WhereClause } from '@jetstreamapp/soql-parser-js';
import type { Row } from '../records';

export type Test = (row: Row) => boolean;

/**
 * Turns the conditions of a query into one function that tests a row. The parser returns the conditions as a
 * linked list, each with the number of brackets before and after it. This function first turns the list back
 * into a sequence of words and brackets, and then evaluates AND before OR.
 */
export function testOf(
  clause: WhereClause,
  createTest: (condition: ConditionWithValueQuery) => Test,
): Test {
  const tokens: (Test | '(' | ')' | 'AND' | 'OR' | 'NOT')[] = [];
  for (let link: WhereClause | undefined = clause; link;) {
    const left: ConditionWithValueQuery | null = link.left;
    for (let open = left?.openParen ?? 0; open > 0; open--) tokens.push('(');
    if (left && 'operator' in left) {
      tokens.push(createTest(left));
      for (let close = left.closeParen ?? 0; close > 0; close--) tokens.push(')');
    }
    if ('operator' in link) tokens.push(link.operator);
    link = 'right' in link ? link.right : undefined;
  }

  const parseOperands = (word: 'AND' | 'OR', parseOperand: () => Test): Test[] => {
    const tests = [parseOperand()];
    while (tokens[0] === word) {
      tokens.shift();
      tests.push(parseOperand());
    }
    return tests;
  };
  const parseOr = (): Test => {
    const tests = parseOperands('OR', parseAnd);
    return (row) => tests.some((test) => test(row));
  };
  const parseAnd = (): Test => {
    const tests = parseOperands('AND', parseTerm);
    return (row) => tests.every((test) => test(row));
  };
  const parseTerm = (): Test => {
    const token = tokens.shift();
    if (token === 'NOT') {
      const test = parseTerm();
      return (row) => !test(row);
    }
    if (token !== '(') return token as Test;
    const inner = parseOr();
    tokens.shift();
    return inner;
  };
  return parseOr();
}
