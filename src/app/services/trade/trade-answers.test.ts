/*
 * Checks how responses of the trade-marketing service are sorted, searched for blocked types of
 * action and turned into a page header. The two small builders below create the entries of a
 * shared response, which the tests of sorting and blocking both read. Its plans and brands are
 * deliberately out of order, so a missing sort changes the results.
 */
import {
  getTiposAccion,
  headerOf,
  tieneBloqueoAccion,
  type RespuestaPlanes,
  type TipoAccion,
} from './trade-answers';

/**
 * Any `text`, even an empty one, marks the type as blocked. Without the argument, the type is not
 * blocked.
 */
const type = (id: number, order?: number, text?: string): TipoAccion => ({
  tipoAccionId: id,
  tipoAccionName: `${id}`,
  tipoAccionOrder: order,
  tipoAccionBloqueada: text !== undefined,
  tipoAccionBloqueadaTexto: text,
});
/**
 * The position of a brand also serves as its ID.
 */
const brand = (accionOrder: number, ...tiposAccion: TipoAccion[]) => ({
  accionId: accionOrder,
  accionName: '',
  accionOrder,
  tiposAccion,
});
/**
 * Type 77 is blocked in two brands of the same plan, for different reasons. The third plan has no
 * brands at all, which must not break the sorting.
 */
const answer: RespuestaPlanes = {
  planes: [
    {
      categoriaId: 2,
      categoriaName: 'Segundo',
      categoriaOrder: 2,
      acciones: [brand(2, type(77, 1, 'Sin presupuesto')), brand(1, type(77, 1, 'Cerrado'))],
    },
    {
      categoriaId: 1,
      categoriaName: 'Primero',
      categoriaOrder: 1,
      acciones: [brand(1, type(5), type(4, 2), type(3, 1, ''))],
    },
    { categoriaId: 3, categoriaName: 'Vacío' },
  ],
};

it('Types of trade-marketing action are sorted by the position of their plan, then of their brand, then by their own position', () => {
  // The plan at position 1 comes first, with type 3 at position 1, type 4 at position 2 and type 5
  // last because it has no position. The two entries with ID 77 follow from the other plan and are
  // not merged.
  expect(getTiposAccion(answer).map(({ tipoAccionId }) => tipoAccionId)).toEqual([3, 4, 5, 77, 77]);
  expect(getTiposAccion({})).toEqual([]);

  // Levels and budgets are listed in descending order, so both nested sorts have something to
  // change.
  const levels = [2, 1].map((order) => ({
    nivelPresupuesto: `${order}`,
    nivelPresupuestoOrder: order,
  }));
  const budgets = [
    { tipoPresupuesto: 'b', tipoPresupuestoOrder: 2 },
    { tipoPresupuesto: 'a', tipoPresupuestoOrder: 1, nivelesPresupuesto: levels },
  ];
  const [{ tiposPresupuesto }] = getTiposAccion({
    planes: [
      {
        categoriaId: 1,
        categoriaName: '',
        acciones: [brand(1, { ...type(1), tiposPresupuesto: budgets })],
      },
    ],
  });
  expect(tiposPresupuesto).toMatchObject([
    { tipoPresupuesto: 'a', nivelesPresupuesto: [levels[1], levels[0]] },
    { tipoPresupuesto: 'b' },
  ]);
  // Sorting doesn't change the original response.
  expect(budgets[0].tipoPresupuesto).toBe('b');
});

it.each([
  [77, 'Sin presupuesto'],
  [3, ''],
  [4, ''],
  [99, ''],
])(
  'The reason why users can\'t request the type of trade-marketing action with the ID %s is "%s" (empty if they can)',
  (id, text) => {
    // For 77, the brand at position 1 gives "Cerrado" and the brand at position 2 gives "Sin
    // presupuesto", so the last one in sorted order wins. Type 3 is blocked with an empty reason,
    // 4 isn't blocked and 99 doesn't exist, and all three give the same empty text.
    expect(tieneBloqueoAccion(answer, id)).toBe(text);
  },
);

it("The header of the trade-marketing plans shows why a customer is blocked and what is wrong with the sales manager's data", () => {
  const answer = { cif: 'B1', razonSocial: 'Bar Sol SL' };
  expect(
    headerOf('PH-9', {
      ...answer,
      bloqueadoPh1: { valor: true, warning: 'Impagos', accion: 'Llame' },
      incidenciaGc: { valor: false, descripcion: '' },
    }),
  ).toEqual({
    ...answer,
    ph1: 'PH-9',
    infoBloqueo: 'Bloqueado',
    infoEstructura: 'Actualizada',
    motivoBloqueo: 'Impagos',
    motivoBloqueoGC: '',
  });
  // Without `bloqueadoPh1`, the customer counts as not blocked.
  expect(
    headerOf('PH-9', { incidenciaGc: { valor: true, descripcion: 'Sin jefatura' } }),
  ).toMatchObject({
    infoBloqueo: 'No Bloqueado',
    infoEstructura: 'No Actualizada',
    motivoBloqueoGC: 'Sin jefatura',
  });
});
