import type { ConditionWithValueQuery, WhereClause } from '@jetstreamapp/soql-parser-js';
import type { Row } from '../records';

export type Test = (row: Row) => boolean;

/**
 * Combines a chain of conditions into one test. The parser returns a linked list that counts the brackets at
 * each condition. They are put back in a row here, and evaluated with AND before OR.
 */
export function testOf(
  clause: WhereClause,
  testOne: (condition: ConditionWithValueQuery) => Test,
): Test {
  const parts: (Test | '(' | ')' | 'AND' | 'OR' | 'NOT')[] = [];
  for (let link: WhereClause | undefined = clause; link;) {
    const left: ConditionWithValueQuery | null = link.left;
    for (let open = left?.openParen ?? 0; open > 0; open--) parts.push('(');
    if (left && 'operator' in left) {
      parts.push(testOne(left));
      for (let close = left.closeParen ?? 0; close > 0; close--) parts.push(')');
    }
    if ('operator' in link) parts.push(link.operator);
    link = 'right' in link ? link.right : undefined;
  }

  const joined = (word: 'AND' | 'OR', next: () => Test): Test[] => {
    const tests = [next()];
    while (parts[0] === word) {
      parts.shift();
      tests.push(next());
    }
    return tests;
  };
  const parseOr = (): Test => {
    const tests = joined('OR', parseAnd);
    return (row) => tests.some((test) => test(row));
  };
  const parseAnd = (): Test => {
    const tests = joined('AND', parseTerm);
    return (row) => tests.every((test) => test(row));
  };
  const parseTerm = (): Test => {
    const part = parts.shift();
    if (part === 'NOT') {
      const test = parseTerm();
      return (row) => !test(row);
    }
    if (part !== '(') return part as Test;
    const inner = parseOr();
    parts.shift();
    return inner;
  };
  return parseOr();
}
