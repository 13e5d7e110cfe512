import type {
  Importes,
  PresupuestoMarca,
  TipoAccion,
  TipoPresupuesto,
} from '../../../services/trade/trade-answers';
import { writeWhole } from '../../../services/utils/numbers';

/** A budget, or a level that heads those below it. */
export interface BudgetLine {
  name: string;
  /** Granted, spent and left; a level has none. */
  amounts: { text: string; isNegative: boolean }[];
  unit: string;
  /** Of a level on which nobody can spend it. */
  isQuiet: boolean;
  /** What a new request is made for. */
  request?: PresupuestoMarca;
}

interface BudgetTable {
  name: string;
  lines: BudgetLine[];
}

/** The budgets of each type of action: those of a point of sale by level, those of a manager by brand. */
export const budgetTables = (types: TipoAccion[], isOfOutlet: boolean) =>
  types.map(({ tipoAccionName: name, tiposPresupuesto }) => ({
    name,
    tables: (tiposPresupuesto ?? []).map((budget, at) =>
      isOfOutlet ? tableByLevel(budget) : tableByBrand(budget, at === 0),
    ),
  }));

const tableByLevel = ({ tipoPresupuesto, nivelesPresupuesto }: TipoPresupuesto): BudgetTable => ({
  name: tipoPresupuesto,
  lines: (nivelesPresupuesto ?? []).flatMap((level) => {
    const isQuiet = !level.nivelPptoOperativo;
    return [
      { name: level.nivelPresupuesto, amounts: [], unit: '', isQuiet },
      ...(level.presupuestos ?? []).map((budget) => ({
        ...amountsOf(budget),
        name: budget.nivelPresupuestoTexto,
        isQuiet,
      })),
    ];
  }),
});

/** New requests begin in the first table of each type. */
function tableByBrand(budget: TipoPresupuesto, isFirst: boolean): BudgetTable {
  const brands = budget.acciones ?? [];
  const first = brands.at(0);
  const isByBrand = first?.nivelPresupuestoAccion;
  return {
    name: `${budget.tipoPresupuesto} (${first?.nivelPresupuesto ?? ''})`,
    lines: (isByBrand ? brands : brands.slice(0, 1)).map((brand) => ({
      ...amountsOf(brand),
      name: isByBrand ? brand.accionName : 'Multimarca',
      isQuiet: false,
      request: isFirst ? brand : undefined,
    })),
  };
}

/** A few cents below nothing are red too, though they read as 0. */
const amountsOf = ({ asignado, gastado, disponible, unidades }: Importes) => ({
  amounts: [asignado, gastado, disponible].map((amount) => ({
    text: writeWhole(amount),
    isNegative: Number(amount) < 0,
  })),
  unit: unidades ?? '',
});
