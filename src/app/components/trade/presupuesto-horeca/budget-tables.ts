import type {
  Importes,
  PresupuestoMarca,
  TipoAccion,
  TipoPresupuesto,
} from '../../../services/trade/trade-answers';
import { formatWhole } from '../../../services/utils/numbers';

/**
 * Row of a table with budgets: a budget, or the name of an organizational level above the budgets of that
 * level.
 */
export interface BudgetLine {
  name: string;
  /** Granted, spent and remaining amount of the budget. Empty if the row contains the name of a level. */
  amounts: { text: string; isNegative: boolean }[];
  unit: string;
  /** Whether the row is grey, because nobody can spend the budgets of this organizational level directly. */
  isGrey: boolean;
  /**
   * Budget with which the user can request a trade-marketing action, such as a terrace. Undefined if the row
   * has no button for this.
   */
  request?: PresupuestoMarca;
}

interface BudgetTable {
  name: string;
  lines: BudgetLine[];
}

/**
 * Returns the tables with budgets for each type of action, such as terraces. Budgets for a point of sale are
 * grouped by organizational level, budgets of a sales manager are listed by brand.
 */
export const budgetTables = (types: TipoAccion[], isOfOutlet: boolean) =>
  types.map(({ tipoAccionName: name, tiposPresupuesto }) => ({
    name,
    tables: (tiposPresupuesto ?? []).map((budget, index) =>
      isOfOutlet ? tableByLevel(budget) : tableByBrand(budget, index === 0),
    ),
  }));

const tableByLevel = ({ tipoPresupuesto, nivelesPresupuesto }: TipoPresupuesto): BudgetTable => ({
  name: tipoPresupuesto,
  lines: (nivelesPresupuesto ?? []).flatMap((level) => {
    const isGrey = !level.nivelPptoOperativo;
    return [
      { name: level.nivelPresupuesto, amounts: [], unit: '', isGrey },
      ...(level.presupuestos ?? []).map((budget) => ({
        ...amountsOf(budget),
        name: budget.nivelPresupuestoTexto,
        isGrey,
      })),
    ];
  }),
});

/**
 * Returns a table that lists a sales manager's budget for each brand. `isFirst` is true for the first table
 * of a type of action, such as terraces. Only this table has buttons with which the user requests such an
 * action.
 */
function tableByBrand(budget: TipoPresupuesto, isFirst: boolean): BudgetTable {
  const brands = budget.acciones ?? [];
  const first = brands.at(0);
  const isByBrand = first?.nivelPresupuestoAccion;
  return {
    name: `${budget.tipoPresupuesto} (${first?.nivelPresupuesto ?? ''})`,
    lines: (isByBrand ? brands : brands.slice(0, 1)).map((brand) => ({
      ...amountsOf(brand),
      name: isByBrand ? brand.accionName : 'Multimarca',
      isGrey: false,
      request: isFirst ? brand : undefined,
    })),
  };
}

/**
 * Formats the amounts of a budget without decimals. A remaining amount of -0.40 € is shown as 0, but in red.
 */
const amountsOf = ({ asignado, gastado, disponible, unidades }: Importes) => ({
  amounts: [asignado, gastado, disponible].map((amount) => ({
    text: formatWhole(amount),
    isNegative: Number(amount) < 0,
  })),
  unit: unidades ?? '',
});
