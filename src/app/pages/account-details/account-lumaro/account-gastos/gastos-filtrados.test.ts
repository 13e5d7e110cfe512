import type { ListedExpense } from '../../../../models/expense';
import { gastosFiltrados } from './gastos-filtrados';

const gasto = (id: string, concepto: string | null, idDistribuidor: string) =>
  ({ id, concepto, idDistribuidor, estado: '6', tipoGasto: '1' }) as ListedExpense;
const gastos = [gasto('a', '1', 'Norte'), gasto('b', '10', 'Sur'), gasto('c', null, 'Norte')];

it.each([
  [{}, 'abc'],
  [{ estado: '', concepto: '' }, 'abc'],
  [{ concepto: '1' }, 'ab'],
  [{ concepto: '10' }, 'b'],
  [{ distribuidor: 'Norte' }, 'ac'],
  [{ distribuidor: 'Norte', concepto: '1' }, 'a'],
  [{ tipoGasto: '2' }, ''],
])('Expense filter %j matches the expenses "%s"', (filtros, ids) =>
  expect(
    gastosFiltrados(gastos, filtros)
      .map(({ id }) => id)
      .join(''),
  ).toBe(ids),
);
