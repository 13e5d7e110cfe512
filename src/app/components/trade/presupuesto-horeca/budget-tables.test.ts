/*
 * Checks how budgets from the trade-marketing service become table rows, in both layouts: grouped
 * by organizational level for a point of sale, and by brand for a sales manager. Most checks turn
 * each row into one short text, so that name, amounts, red marks and unit are compared at once.
 */
import type { PresupuestoMarca, TipoPresupuesto } from '../../../services/trade/trade-answers';
import { budgetTables, type BudgetLine } from './budget-tables';

/**
 * Wraps the budgets in a single type of action and returns only the tables of that type.
 */
const tablesOf = (isOfOutlet: boolean, ...tiposPresupuesto: TipoPresupuesto[]) => {
  const type = { tipoAccionId: 77, tipoAccionName: 'Rótulos', tiposPresupuesto };
  return budgetTables([type], isOfOutlet)[0].tables;
};
/** Returns the text of a table row, with "!" after each amount that is red. */
const textOf = ({ name, amounts, unit }: BudgetLine) =>
  [name, ...amounts.map(({ text, isNegative }) => text + (isNegative ? '!' : ''))].join(' ') + unit;

it('Budgets for a point of sale are grouped by organizational level', () => {
  const [budget, empty] = tablesOf(
    true,
    {
      tipoPresupuesto: 'Inversión',
      nivelesPresupuesto: [
        {
          nivelPresupuesto: 'Jefatura',
          presupuestos: [
            { nivelPresupuestoTexto: 'Total', asignado: 1234.5, gastado: 2.999, disponible: -2500 },
          ],
        },
        {
          nivelPresupuesto: 'Punto de venta',
          nivelPptoOperativo: true,
          presupuestos: [
            { nivelPresupuestoTexto: 'Total', gastado: 2.99, disponible: -0.4, unidades: '€' },
          ],
        },
      ],
    },
    { tipoPresupuesto: 'Material' },
  );
  // Decimals are dropped, so 1234.5 becomes 1.234 and 2.99 becomes 2, yet 2.999 becomes 3. A
  // missing amount is shown as 0. The sign is taken from the unformatted amount, so -0.4 is shown
  // as a red 0.
  expect(budget.lines.map(textOf)).toEqual([
    'Jefatura',
    'Total 1.234 3 -2.500!',
    'Punto de venta',
    'Total 0 2 0!€',
  ]);
  // A level without `nivelPptoOperativo` counts as not spendable. Its heading and its budgets are
  // both grey.
  expect(budget.lines.map(({ isGrey }) => isGrey)).toEqual([true, true, false, false]);
  expect(empty).toEqual({ name: 'Material', lines: [] });
  expect(budgetTables([{ tipoAccionId: 1, tipoAccionName: 'Terraza' }], true)).toEqual([
    { name: 'Terraza', tables: [] },
  ]);
});

describe('Budgets of a sales manager', () => {
  // Spent and remaining amounts are left out, so each row ends in "5 0 0".
  const brand = (accionName: string, nivelPresupuestoAccion?: boolean): PresupuestoMarca => ({
    accionName,
    nivelPresupuesto: 'Zona',
    nivelPresupuestoAccion,
    tipoAccionId: accionName,
    asignado: 5,
  });

  // The flag of the first brand decides for the whole table. If it is false or missing, one row
  // "Multimarca" replaces the list and takes its amounts from the first brand.
  it.each([
    ['by brand', [brand('Lumbre', true), brand('Vedra', true)], ['Lumbre', 'Vedra']],
    ['for all brands together', [brand('Lumbre', false), brand('Vedra', false)], ['Multimarca']],
    ['for all brands together by default', [brand('Lumbre'), brand('Vedra')], ['Multimarca']],
  ])(
    'are listed %s, and only the first table has buttons to request a trade-marketing action',
    (_, acciones, names) => {
      // Both tables get the same brands, so only their position can explain why the second has no
      // buttons.
      const [first, second] = tablesOf(
        false,
        { tipoPresupuesto: 'Inversión', acciones },
        { tipoPresupuesto: 'Material', acciones },
      );
      expect(first.name).toBe('Inversión (Zona)');
      expect(first.lines.map(textOf)).toEqual(names.map((name) => `${name} 5 0 0`));
      expect(first.lines.map(({ request }) => request)).toEqual(acciones.slice(0, names.length));
      expect(second.lines.map(({ request }) => request)).toEqual(names.map(() => undefined));
    },
  );

  // The level in the title comes from the first brand, so the brackets stay empty without one.
  it('have no organizational level in the title of their table if there are no brands', () => {
    expect(tablesOf(false, { tipoPresupuesto: 'Inversión' })).toEqual([
      { name: 'Inversión ()', lines: [] },
    ]);
  });
});
