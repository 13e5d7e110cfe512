import type {
  Importes,
  PresupuestoMarca,
  TipoAccion,
  TipoPresupuesto,
} from '../../../services/trade/trade-answers';
import { formatWhole } from '../../../services/utils/numbers';

/** Row of a table: a budget, or a level as the heading of its budgets. */
export interface BudgetLine {
  name: string;
  /** Granted, spent and remaining amount. Empty for a level. */
  amounts: { text: string; isNegative: boolean }[];
  unit: string;
  /** Whether the row is grey, because the budgets of its level can't be spent. */
  isGrey: boolean;
  /** Budget for which the user can make a new request. */
  request?: PresupuestoMarca;
}

interface BudgetTable {
  name: string;
  lines: BudgetLine[];
}

/** Returns the budgets of each type of action: by level for a point of sale, by brand for a sales manager. */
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
 * Returns a table with the budget of each brand. New requests are only possible in the first table of a type.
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

/** Formats the amounts of a budget. An amount a few cents below zero reads as 0, but is red. */
const amountsOf = ({ asignado, gastado, disponible, unidades }: Importes) => ({
  amounts: [asignado, gastado, disponible].map((amount) => ({
    text: formatWhole(amount),
    isNegative: Number(amount) < 0,
  })),
  unit: unidades ?? '',
});
