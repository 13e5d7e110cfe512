import type { ListedExpense } from '../../../../models/expense';
import { isStr2IncludedInStr1 } from '../../../../services/utils/texts';
import type { FiltrosGasto } from '../filtrar-gasto-modal/filtrar-gasto-modal.component';

/**
 * Returns the expenses that match all filters. A filter also finds longer codes that contain its code: the
 * filter "1" finds the code "10".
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
