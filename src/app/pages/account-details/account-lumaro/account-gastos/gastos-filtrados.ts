import type { ListedExpense } from '../../../../models/expense';
import { isStr2IncludedInStr1 } from '../../../../services/utils/texts';
import type { FiltrosGasto } from '../filtrar-gasto-modal/filtrar-gasto-modal.component';

/**
 * Returns the expenses that match all filters. The code of an expense only has to contain the code of the
 * filter: "10" also matches the filter "1".
 */
export function gastosFiltrados(
  gastos: ListedExpense[],
  { estado, concepto, tipoGasto, distribuidor }: FiltrosGasto,
): ListedExpense[] {
  const codesByField = { estado, concepto, tipoGasto, idDistribuidor: distribuidor };
  const codes = Object.entries(codesByField) as [keyof typeof codesByField, string | undefined][];
  return gastos.filter((gasto) =>
    codes.every(([field, code]) => !code || isStr2IncludedInStr1(gasto[field] ?? '', code)),
  );
}
