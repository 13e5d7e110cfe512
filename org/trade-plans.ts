/** Plans and budgets of the trade-marketing service. */

interface ActionType {
  id: number;
  name: string;
  /**
   * Reason why users can't request this type of action, such as a sign. Undefined if they can request it. If
   * the text is empty, the plans show the type as blocked, but the service still accepts requests for it.
   */
  blockedReason?: string;
}

interface Plan {
  id: number;
  name: string;
  /** Whether the plan has a separate budget for each brand. */
  hasBrandBudgets: boolean;
  types: ActionType[];
}

/** Trade-marketing plans, in the order in which users should see them. */
export const plans: Plan[] = [
  {
    id: 3,
    name: 'Fidelización',
    hasBrandBudgets: true,
    types: [
      { id: 77, name: 'Aportación económica' },
      { id: 78, name: 'Producto sin cargo' },
    ],
  },
  {
    id: 5,
    name: 'Visibilidad',
    hasBrandBudgets: false,
    types: [
      { id: 81, name: 'Rótulos' },
      { id: 82, name: 'Terraza', blockedReason: 'La campaña de terrazas empieza en primavera.' },
      { id: 83, name: 'Mobiliario', blockedReason: '' },
    ],
  },
  { id: 8, name: 'Eventos', hasBrandBudgets: true, types: [{ id: 91, name: 'Conciertos' }] },
];

export const planBrands = [
  { id: 11, name: 'Lumbre' },
  { id: 12, name: 'Korvane Clásica' },
  { id: 15, name: 'Vedra Mayor' },
];

const budgetTypes = [
  { name: 'Inversión', unit: '€' },
  { name: 'Material', unit: 'uds' },
];
const levels = [
  { name: 'Jefatura', isOperative: false },
  { name: 'Punto de venta', isOperative: true },
];

/**
 * Returns the amounts of a budget: granted, spent and still available. Some budgets are overspent. Amounts
 * are whole numbers, so that they still add up after the application has cut off their decimals.
 */
function budget(plan: Plan, type: ActionType, brand: number, budgetType: number) {
  const hash = [plan.id, type.id, budgetType, plan.hasBrandBudgets ? brand : 0].reduce(
    (sum, seed) => sum * 31 + seed,
    7,
  );
  const asignado = 500 + (hash % 90) * 125;
  const gastado = Math.round(asignado * (0.35 + (hash % 8) / 10));
  return { asignado, gastado, disponible: asignado - gastado };
}

/** Returns one of several equal parts of a budget, such as the budget of a quarter. */
function partOf(total: ReturnType<typeof budget>, parts: number) {
  const [asignado, gastado] = [total.asignado, total.gastado].map((amount) =>
    Math.round(amount / parts),
  );
  return { asignado, gastado, disponible: asignado - gastado };
}

const typeOf = ({ id, name, blockedReason }: ActionType, order: number) => ({
  tipoAccionId: id,
  tipoAccionName: name,
  tipoAccionOrder: order + 1,
  tipoAccionBloqueada: blockedReason !== undefined,
  tipoAccionBloqueadaTexto: blockedReason ?? '',
});
const planOf = ({ id, name }: Plan) => ({
  categoriaId: id,
  categoriaName: name,
  categoriaOrder: plans.findIndex((plan) => plan.id === id) + 1,
});
/**
 * Reverses a list, because the lists of the real service aren't sorted either. The application has to sort
 * them by their order field.
 */
const unsorted = <T>(list: T[]) => [...list].reverse();

/**
 * Returns the trade-marketing plans, each with one action for each brand. If the ID of an action is given,
 * omits all other actions. If a PH1 is given, which is the code of a point of sale, the response includes the
 * budgets of this point of sale.
 */
export const plansByBrand = (ph1: string, action?: number) =>
  unsorted(plans).map((plan) => ({
    ...planOf(plan),
    acciones: unsorted(planBrands)
      .map(({ id, name }) => ({
        accionId: plan.id * 100 + id,
        accionName: name,
        accionOrder: planBrands.findIndex((brand) => brand.id === id) + 1,
        tiposAccion: plan.types.map((type, order) => ({
          ...typeOf(type, order),
          tiposPresupuesto: ph1
            ? budgetsOfOutlet(Number(ph1.replace(/\D/g, '')), plan, type, id)
            : [],
        })),
      }))
      .filter(({ accionId }) => !action || accionId === action),
  }));

/** Returns the budgets of a point of sale, which are part of its office's budgets. */
const budgetsOfOutlet = (outlet: number, plan: Plan, type: ActionType, brand: number) =>
  budgetTypes.map(({ name, unit }, index) => {
    const officeBudget = budget(plan, type, brand, index);
    return {
      tipoPresupuesto: name,
      tipoPresupuestoOrder: index + 1,
      nivelesPresupuesto: levels.map((level, levelIndex) => {
        const total = level.isOperative ? partOf(officeBudget, 8 + (outlet % 5)) : officeBudget;
        return {
          nivelPresupuesto: level.name,
          nivelPresupuestoOrder: levelIndex + 1,
          nivelPptoOperativo: level.isOperative,
          presupuestos: [
            { nivelPresupuestoTexto: 'Total', ...total, unidades: unit },
            { nivelPresupuestoTexto: 'Este trimestre', ...partOf(total, 4), unidades: unit },
          ],
        };
      }),
    };
  });

/** Returns the budgets of a sales manager, for one trade-marketing plan or for all plans. */
export const budgetsByBrand = (category?: number) =>
  plans
    .filter(({ id }) => !category || id === category)
    .map((plan) => ({
      ...planOf(plan),
      tiposAccion: plan.types.map((type, order) => ({
        ...typeOf(type, order),
        tiposPresupuesto: budgetTypes.map(({ name, unit }, index) => ({
          tipoPresupuesto: name,
          tipoPresupuestoOrder: index + 1,
          acciones: planBrands.map((brand) => ({
            accionName: brand.name,
            nivelPresupuesto: 'Jefatura',
            nivelPresupuestoAccion: plan.hasBrandBudgets,
            ...budget(plan, type, brand.id, index),
            unidades: unit,
            tipoAccionId: type.id,
            tipoAccionBloqueada: type.blockedReason !== undefined,
            tipoAccionBloqueadaTexto: type.blockedReason ?? '',
          })),
        })),
      })),
    }));
