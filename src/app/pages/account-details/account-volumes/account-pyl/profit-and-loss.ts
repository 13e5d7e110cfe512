import type { ElementPYL } from '../../../../models/policy';
import { getTotalSum, roundTo, formatEuros } from '../../../../services/utils/numbers';

/**
 * Headings and periods of the two views of the profit and loss. One view compares the latest closed month
 * with the same month of the previous year, the other one compares the year to date. Both also show the last
 * twelve months.
 */
export const views = {
  month: {
    heading: 'RESULTADO DEL MES',
    periods: ['mesCerrado', 'mesAA', 'tam'],
    titles: ['Mes Cerrado', 'Mes Año Anterior', 'Variacion Mes vs AA', 'Tam'],
  },
  year: {
    heading: 'RESULTADO DEL AÑO',
    periods: ['ytd', 'ytdAA', 'tam'],
    titles: ['Acumulado Año', 'Acumulado Año Anterior', 'Variacion Año vs AA', 'Tam'],
  },
} as const;

/** Amounts for the periods of a view, in the order of its `periods`. */
type Amounts = number[];

/** Formatted figure. In "5% €/HL", the text is "5", the sign is "%" and the unit is "€/HL". */
interface Figure {
  text: string;
  sign: string;
  unit: string;
}

interface PylLine {
  name: string;
  kind: 'volume' | 'concept' | 'discounts' | 'result';
  /**
   * Two figures below each title of the table: the amount, and the amount per hectolitre. The line "Volumen"
   * has only the amount.
   */
  figures: Figure[];
}

/**
 * Common name, in the groups below, for all types of costs with "BTL" in their name, such as "Eventos BTL".
 */
const BTL = 'BTL';

/**
 * Groups of discounts and costs, in the order of the table. Each result is what remains of the sales after
 * the costs of its own group and all previous ones.
 */
const groups = [
  {
    concepts: [
      'Bonificación',
      'Rappel',
      'Promoción',
      'AAEE',
      'Regalos',
      'Gasto excepcional',
      'IFRS (Trade)',
    ],
    result: 'VN DEL PDV',
  },
  {
    concepts: [
      'Margen del distribuidor',
      'Pronto pago',
      'Rappel distribuidor',
      'Apoyo comercial',
      'FOB',
    ],
    result: 'VN OPERACIÓN',
  },
  { concepts: ['Costes variables', 'Costes de transporte'], result: 'CB DEL PDV' },
  {
    concepts: [BTL, 'Morosidad AAEE', 'Mantenimiento ST', 'Amortización equipos de frío'],
    result: 'CN DEL PDV',
  },
];

/**
 * Returns the lines of the profit and loss table. If no origin is selected, the figures include all origins.
 */
export function profitAndLoss(
  elements: ElementPYL[],
  origins: { id: string; selected: boolean }[],
  view: keyof typeof views,
): PylLine[] {
  const selectedOrigins = origins.filter(({ selected }) => selected).map(({ id }) => id);
  const selectedElements = selectedOrigins.length
    ? elements.filter(({ Origen }) => selectedOrigins.includes(String(Origen)))
    : elements;
  const sumOf = (isIncluded: (concept: string) => boolean): Amounts => {
    const includedElements = selectedElements.filter(({ Concepto }) => isIncluded(Concepto));
    return views[view].periods.map((period) =>
      withoutRemainder(getTotalSum(includedElements, period)),
    );
  };
  const sumOfConcept = (name: string) => sumOf((concept) => concept === name);
  const sumOfGroup = ({ concepts }: (typeof groups)[number]) =>
    sumOf((concept) => concepts.includes(listedConcept(concept)));

  const volume = sumOfConcept('Volumen');
  const sales = sumOfConcept('Venta Bruta');
  const figuresOf = (amounts: Amounts, changeOf = percentageChange): Figure[] => {
    const rates = amounts.map((amount, period) => ratio(amount, volume[period]));
    const perHectolitre = figuresPerTitle(rates, changeOf, '€/HL');
    return figuresPerTitle(amounts, changeOf, '€').flatMap((figure, title) => [
      figure,
      perHectolitre[title],
    ]);
  };

  // Use the names from all origins, so that a type of costs stays listed if the selected origins have no
  // figures for it.
  const names = [...new Set(elements.map(({ Concepto }) => Concepto))];
  const lines: PylLine[] = [];
  if (names.includes('Volumen')) {
    const litres = volume.map((hectolitres) => 100 * hectolitres);
    lines.push({
      name: 'Volumen',
      kind: 'volume',
      figures: figuresPerTitle(litres, percentageChange, 'L'),
    });
  }
  if (names.includes('Venta Bruta'))
    lines.push(
      { name: 'Venta Bruta', kind: 'result', figures: figuresOf(sales) },
      { name: 'DCTOS Operación', kind: 'discounts', figures: figuresOf(sumOfGroup(groups[0])) },
    );
  let remainingAmounts = sales;
  for (const group of groups) {
    const costs = sumOfGroup(group);
    remainingAmounts = remainingAmounts.map((amount, period) =>
      withoutRemainder(amount - costs[period]),
    );
    for (const groupConcept of group.concepts) {
      const name = names.find((concept) => listedConcept(concept) === groupConcept);
      if (name) lines.push({ name, kind: 'concept', figures: figuresOf(sumOfConcept(name)) });
    }
    if (names.includes(group.concepts.at(-1)!))
      lines.push({
        name: group.result,
        kind: 'result',
        figures: figuresOf(remainingAmounts, changeOfResult),
      });
  }
  return lines;
}

export const closingMonth = (elements: ElementPYL[]) =>
  elements.find(({ dimension }) => dimension === '1')?.mesCierre || 'No disponible';

const listedConcept = (concept: string | null) => (concept?.includes(BTL) ? BTL : (concept ?? ''));

/**
 * Removes rounding remainders. Otherwise, a sum that should be zero could be a tiny amount, and its change in
 * percent would be enormous.
 */
const withoutRemainder = (sum: number) => roundTo(sum, 6);

const ratio = (amount: number, divisor: number) => (divisor ? amount / divisor : 0);
const percentageChange = (current: number, previous: number) =>
  100 * ratio(current - previous, previous);
/** Returns the percentage change of a result. If the result has fallen to zero, returns 0 instead of -100. */
const changeOfResult = (current: number, previous: number) =>
  current ? percentageChange(current, previous) : 0;

/** Returns the four figures of a line: current period, previous year, change, and last twelve months. */
function figuresPerTitle(
  [current, previous, twelveMonths]: Amounts,
  changeOf: typeof percentageChange,
  unit: string,
): Figure[] {
  const formatFigure = (value: number, sign = '') => ({ text: formatEuros(value), sign, unit });
  return [
    formatFigure(current),
    formatFigure(previous),
    formatFigure(changeOf(current, previous), '%'),
    formatFigure(twelveMonths),
  ];
}
