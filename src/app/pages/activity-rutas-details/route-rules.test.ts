/*
 * Checks the pure functions behind the route editor: validation, recognising a route and its lines
 * in the org's answer, and merging the changes of two tablets. Routes are built from two sample
 * lines that differ only in their point of sale, and each case varies just the field it is about.
 * As `copyIds` and `mergeChanges` write into the lines they get, the tests pass them copies or
 * look at the changed object afterwards.
 */
import { routeOf, lineOf, type Ruta, type RutaPdv } from '../../models/route';
import { copiesOf, hasAllIds, mergeChanges, validationMessage, copyIds } from './route-rules';

const sol: RutaPdv = { ...lineOf(), pdv: 'sol', dia: '1', horaInicio: '09:00', horaFin: '09:40' };
const luna = { ...sol, pdv: 'luna' };
/**
 * Copies each line, because `copyIds` writes IDs into the lines. Without the copy, `sol` and
 * `luna` would carry these IDs into other tests.
 */
const route = (nombreRuta: string, ...rutasPdv: RutaPdv[]): Ruta => ({
  ...routeOf(),
  nombreRuta,
  rutasPdv: rutasPdv.map((line) => ({ ...line })),
});

// The duplicate has its own ID, which does not count for the comparison. In the last case, another
// day or another end is enough to make a line different.
it.each([
  ['El nombre de la ruta es un campo obligatorio', route('')],
  ['La ruta por lo menos tiene que tener un punto de venta', route('Centro')],
  [
    'Todas las lineas deben tener una hora de inicio, fin y dia',
    route('Centro', sol, { ...luna, dia: '' }),
  ],
  ['Hay una linea duplicada', route('Centro', sol, luna, { ...sol, idRutaPdv: 's1' })],
  ['none', route(' ', sol, luna, { ...sol, dia: '2' }, { ...sol, horaFin: '10:00' })],
])('Route editor: the check before saving finds this error: %s', (error, ruta) =>
  expect(validationMessage(ruta)?.[1] ?? 'none').toBe(error),
);

it('Route editor: finds a newly created route in the org by its content, and copies the IDs that the org has given to its lines', () => {
  const storedRoutes = [
    { ...route('Centro', { ...sol, idRutaPdv: 's1' }, { ...luna, idRutaPdv: 'l1' }), idRuta: 'r1' },
    { ...route('Centro', { ...luna, idRutaPdv: 'l2' }, { ...sol, idRutaPdv: 's2' }), idRuta: 'r2' },
    { ...route('Centro', { ...sol, idRutaPdv: 's3' }), idRuta: 'r3' },
    { ...route('Sur', { ...sol, idRutaPdv: 's4' }, { ...luna, idRutaPdv: 'l4' }), idRuta: 'r4' },
  ];
  // The space after the name is trimmed before comparing. `r1` and `r2` both match, as the order
  // of lines is ignored, but `r3` lacks a line and `r4` has another name.
  const ruta = route('Centro ', sol, luna);
  expect(copiesOf(ruta, storedRoutes.slice(2), [])).toEqual([]);
  expect(copiesOf(ruta, storedRoutes, storedRoutes.slice(0, 1))).toEqual([storedRoutes[1]]);

  copyIds(ruta, storedRoutes);
  expect(hasAllIds(ruta)).toBe(false);
  // The third line was added after the route had been sent, so it has no ID yet.
  const longer = { ...route('Norte', sol, luna, { ...sol, dia: '2' }), idRuta: 'r2' };
  // `r2` stores `luna` first, yet `sol` gets `s2`, because lines are matched by content and not by
  // position.
  copyIds(longer, storedRoutes);
  expect(longer.rutasPdv.map(({ idRutaPdv }) => idRutaPdv)).toEqual(['s2', 'l2', '']);

  // A line keeps its ID, even if another line now has its previous point of sale and hours.
  const [first, second] = storedRoutes[0].rutasPdv;
  const moved = {
    ...storedRoutes[0],
    rutasPdv: [
      { ...first, dia: '3' },
      { ...second, pdv: first.pdv },
    ],
  };
  copyIds(moved, storedRoutes);
  expect(moved.rutasPdv.map(({ idRutaPdv }) => idRutaPdv)).toEqual(['s1', 'l1']);
});

describe('Route that was changed on two tablets', () => {
  const lineWith = (idRutaPdv: string, changes: Partial<RutaPdv> = {}) => ({
    ...sol,
    idRutaPdv,
    ...changes,
  });
  const originalRoute = route('Centro', lineWith('a'), lineWith('b'), lineWith('c'));

  // The routes in each case are the stored, the edited and the expected one. The first case passes
  // `originalRoute` as the edited route too, so the clone keeps the merge from changing it for the
  // next cases. In the last case, line `a` was changed by the user and returns without an ID,
  // while the unchanged `b` disappears.
  it.each<[string, Ruta, Ruta, Ruta]>([
    [
      'keeps the changes of the other tablet',
      route('Feria', lineWith('a', { dia: '2' }), lineWith('b'), lineWith('c'), lineWith('d')),
      originalRoute,
      route('Feria', lineWith('a', { dia: '2' }), lineWith('b'), lineWith('c'), lineWith('d')),
    ],
    [
      'combines the changes of the user and the other tablet, even in the same line',
      route('Feria', lineWith('a', { dia: '2' }), lineWith('b'), lineWith('c')),
      route('Sur', lineWith('c'), lineWith('a', { horaFin: '10:00' }), lineWith('')),
      route('Sur', lineWith('c'), lineWith('a', { dia: '2', horaFin: '10:00' }), lineWith('')),
    ],
    [
      'loses lines deleted on the other tablet, unless the user has changed them',
      route('Centro', lineWith('c')),
      route('Centro', lineWith('a', { dia: '3' }), lineWith('b'), lineWith('c')),
      route('Centro', lineWith('', { dia: '3' }), lineWith('c')),
    ],
  ])('%s', (_, storedRoute, edited, expected) =>
    expect(mergeChanges(storedRoute, originalRoute, structuredClone(edited))).toEqual(expected),
  );
});
