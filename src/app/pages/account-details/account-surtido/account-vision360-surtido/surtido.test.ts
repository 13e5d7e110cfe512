import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import {
  cardsOfSurtido,
  figuresOf,
  otrasMarcas,
  percent,
  trafficLight,
  type SurtidoResponse,
  type SurtidoCard,
} from './surtido';

const dates = new DateUtilsService();
const response = {
  cumplimiento: '12/20',
  porcentajeBIM: 45.5,
  porcentajeBIMAA: 50,
  porcentajeTAM: 52,
  porcentaje: 49,
  mesBimestre: 3,
  porcentajeMAAAA: 40,
  porcentajeMAAA: 45,
  porcentajeMAA: 50,
  numberMAAAA: 11,
  numberMAAA: 12,
  numberMAA: 1,
  semaforo: { limiteSuperiorRojo: 30, limiteSuperiorAmarillo: 79 },
} satisfies SurtidoResponse;

it('Assortment figures contain month names such as "MARZO", and the limits between red, amber and green percentages', () => {
  expect(figuresOf(response, dates)).toEqual({
    marcas: '12/20',
    bimestral: 45.5,
    difCumplimiento: -4.5,
    tam: 52,
    cumplimientoPicos: 49,
    mesBimestre: 'MARZO',
    bimestres: [
      { meses: 'NOV-DIC', porcentaje: 40 },
      { meses: 'DIC-ENE', porcentaje: 45 },
      { meses: 'ENE-FEB', porcentaje: 50 },
    ],
    downLimit: 30,
    upLimit: 80,
  });
});

it('Assortment figures show "–" for values that are missing in the response', () => {
  const { cumplimiento, numberMAAAA, porcentajeMAAAA, ...otherFields } = response;
  const { marcas, difCumplimiento, bimestres } = figuresOf(
    { ...otherFields, porcentajeBIMAA: null, numberMAAA: null, porcentajeMAAA: null },
    dates,
  );
  expect([marcas, difCumplimiento]).toEqual(['–', undefined]);
  expect(bimestres.map(({ meses, porcentaje }) => [meses, percent(porcentaje)])).toEqual([
    ['–', '–'],
    ['–', '–'],
    ['ENE-FEB', '50%'],
  ]);
});

it.each([
  [30, 'red'],
  [30.5, 'amber'],
  [79.9, 'amber'],
  [80, 'green'],
  [null, ''],
])(
  'If a point of sale sells %s percent of its assortment, the percentage is shown in the colour "%s"',
  (percentage, colour) => {
    expect(trafficLight(percentage, { downLimit: 30, upLimit: 80 })).toBe(colour);
  },
);

/**
 * Creates groups of brands from a text: "a: 1@3 -" is the group a with two brands. The first brand has rank 1
 * and the sort order 3, the second brand has no rank.
 */
const groups = (text: string) =>
  Object.fromEntries(
    text.split('; ').map((group) => {
      const [key, brands] = group.split(': ');
      return [key, brands.split(' ').map((brand, index) => brandOf(brand, `${key}#${index}`))];
    }),
  );
function brandOf(brand: string, segmentoCervecero: string) {
  const [prioridad, ordenSeg = 0] = brand.split('@');
  return { segmentoCervecero, prioridad: prioridad.replace('-', ''), ordenSeg: Number(ordenSeg) };
}
const cards = (list?: SurtidoCard[]) =>
  list?.map((card) => `${card.surtido.segmentoCervecero}/${card.opciones.length}`).join(' ');

it.each([
  ['a: 1', 'a#0/1'],
  ['a: 2 3', ''],
  ['a: 1 2 1', 'a#0/3 a#2/3'],
  ['b: 1; 10: 1; a: 1; 9: 1', '9#0/1 10#0/1 b#0/1 a#0/1'],
  ['a: 1@3 1@1; b: 1@2 1@1', 'a#1/2 b#1/2 b#0/2 a#0/2'],
])(
  'Assortment cards: if the point of sale sells no brand of a group, each brand with rank 1 has a card: %s',
  (missing, expected) => {
    const listas = {
      listaSurtidoPdvSinVolumen: groups(missing),
      listaSurtidoPdvConVolumen: {},
    };
    expect(cards(cardsOfSurtido({ ...response, ...listas })?.noCumple)).toBe(expected);
  },
);

it.each([
  ['a: 3 2 5', 'a#1/3'],
  ['a: 10 9', 'a#1/2'],
  ['a: 2 2', 'a#0/2'],
  ['a: 1; b: - 4', 'a#0/1 b#1/2'],
  ['a: - 999 x', ''],
  ['a: 1@3; b: 1@1; c: 1@2', 'b#0/1 c#0/1 a#0/1'],
])(
  'Assortment cards: of the brands of a group that the point of sale sells, only the best-ranked one has a card: %s',
  (sold, expected) => {
    const listas = { listaSurtidoPdvSinVolumen: {}, listaSurtidoPdvConVolumen: groups(sold) };
    expect(cards(cardsOfSurtido({ ...response, ...listas })?.cumple)).toBe(expected);
  },
);

it.each([
  ['a: 3 2 5', 'a#1 a#0 a#2'],
  ['a: 1 10 9 - 9', 'a#2 a#4 a#1 a#3'],
  ['a: 1 1', ''],
])(
  'Dialog with alternative brands of an assortment group sorts them by rank, and leaves out the preferred brand: %s',
  (group, expected) => {
    const others = otrasMarcas(groups(group)['a']);
    expect(others.map((brand) => brand.segmentoCervecero).join(' ')).toBe(expected);
  },
);
