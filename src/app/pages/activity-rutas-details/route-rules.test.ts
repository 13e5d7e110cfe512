import { routeOf, lineOf, type Ruta, type RutaPdv } from '../../models/route';
import { copiesOf, hasAllIds, mergeChanges, validationMessage, copyIds } from './route-rules';

const sol: RutaPdv = { ...lineOf(), pdv: 'sol', dia: '1', horaInicio: '09:00', horaFin: '09:40' };
const luna = { ...sol, pdv: 'luna' };
const route = (nombreRuta: string, ...rutasPdv: RutaPdv[]): Ruta => ({
  ...routeOf(),
  nombreRuta,
  rutasPdv: rutasPdv.map((line) => ({ ...line })),
});

it.each([
  ['El nombre de la ruta es un campo obligatorio', route('')],
  ['La ruta por lo menos tiene que tener un punto de venta', route('Centro')],
  [
    'Todas las lineas deben tener una hora de inicio, fin y dia',
    route('Centro', sol, { ...luna, dia: '' }),
  ],
  ['Hay una linea duplicada', route('Centro', sol, luna, { ...sol, idRutaPdv: 's1' })],
  [undefined, route(' ', sol, luna, { ...sol, dia: '2' }, { ...sol, horaFin: '10:00' })],
])('Route editor: the check before saving returns the message "%s"', (message, ruta) =>
  expect(validationMessage(ruta)?.[1]).toBe(message),
);

it('Route editor: finds a new route in the org, and sets the IDs of its lines', () => {
  const saved = [
    { ...route('Centro', { ...sol, idRutaPdv: 's1' }, { ...luna, idRutaPdv: 'l1' }), idRuta: 'r1' },
    { ...route('Centro', { ...luna, idRutaPdv: 'l2' }, { ...sol, idRutaPdv: 's2' }), idRuta: 'r2' },
    { ...route('Centro', { ...sol, idRutaPdv: 's3' }), idRuta: 'r3' },
    { ...route('Sur', { ...sol, idRutaPdv: 's4' }, { ...luna, idRutaPdv: 'l4' }), idRuta: 'r4' },
  ];
  const ruta = route('Centro ', sol, luna);
  expect(copiesOf(ruta, saved.slice(2), [])).toEqual([]);
  expect(copiesOf(ruta, saved, saved.slice(0, 1))).toEqual([saved[1]]);

  copyIds(ruta, saved);
  expect(hasAllIds(ruta)).toBe(false);
  // A line was added after the route had been sent. It has no ID yet.
  const longer = { ...route('Norte', sol, luna, { ...sol, dia: '2' }), idRuta: 'r2' };
  copyIds(longer, saved);
  expect(longer.rutasPdv.map(({ idRutaPdv }) => idRutaPdv)).toEqual(['s2', 'l2', '']);

  // A line keeps its ID, even if another one now has its previous point of sale and hours.
  const [first, second] = saved[0].rutasPdv;
  const moved = {
    ...saved[0],
    rutasPdv: [
      { ...first, dia: '3' },
      { ...second, pdv: first.pdv },
    ],
  };
  copyIds(moved, saved);
  expect(moved.rutasPdv.map(({ idRutaPdv }) => idRutaPdv)).toEqual(['s1', 'l1']);
});

describe('Route that was changed on two tablets', () => {
  const at = (idRutaPdv: string, changes: Partial<RutaPdv> = {}) => ({
    ...sol,
    idRutaPdv,
    ...changes,
  });
  const found = route('Centro', at('a'), at('b'), at('c'));

  it.each<[string, Ruta, Ruta, Ruta]>([
    [
      'keeps the changes of the other tablet',
      route('Feria', at('a', { dia: '2' }), at('b'), at('c'), at('d')),
      found,
      route('Feria', at('a', { dia: '2' }), at('b'), at('c'), at('d')),
    ],
    [
      'includes each single change of the user',
      route('Feria', at('a', { dia: '2' }), at('b'), at('c')),
      route('Sur', at('c'), at('a', { horaFin: '10:00' }), at('')),
      route('Sur', at('c'), at('a', { dia: '2', horaFin: '10:00' }), at('')),
    ],
    [
      'loses lines deleted on the other tablet, unless the user has changed them',
      route('Centro', at('c')),
      route('Centro', at('a', { dia: '3' }), at('b'), at('c')),
      route('Centro', at('', { dia: '3' }), at('c')),
    ],
  ])('%s', (_, held, edited, expected) =>
    expect(mergeChanges(held, found, structuredClone(edited))).toEqual(expected),
  );
});
