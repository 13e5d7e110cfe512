import type { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { rounded } from '../../../../services/utils/numbers';

/** A brand that can fill a group of the assortment. */
export interface SurtidoPdv {
  /** Its rank in the group, as a text. "1" is the group's main option; some have none. */
  prioridad?: string | null;
  segmentoCervecero: string;
  indicador?: string | null;
  /** A JPEG as base64, if there is one. */
  imagen?: string | null;
  volumenAcumulado?: number | null;
  volumenMes?: number | null;
  /** The place of its card. */
  ordenSeg: number;
}

type Groups = Record<string, SurtidoPdv[]>;

/** What the org says of the assortment of a point of sale. */
export interface SurtidoAnswer {
  /** Brands that are there, and all of them: "12/20". */
  cumplimiento?: string | null;
  /** Percentages of the last two months, of the same a year ago, of the last year and of the last month. */
  porcentajeBIM: number;
  porcentajeBIMAA: number;
  porcentajeTAM: number;
  porcentaje: number;
  mesBimestre: number;
  /** Percentages of the last three times two months, the earliest first, and the first month of each. */
  porcentajeMAAAA?: number | null;
  porcentajeMAAA?: number | null;
  porcentajeMAA?: number | null;
  numberMAAAA?: number | null;
  numberMAAA?: number | null;
  numberMAA?: number | null;
  /** The highest percentages in red and in amber. */
  semaforo?: { limiteSuperiorRojo: number; limiteSuperiorAmarillo: number } | null;
  listaSurtidoPdvSinVolumen?: Groups | null;
  listaSurtidoPdvConVolumen?: Groups | null;
}

export interface SurtidoFigures {
  marcas: string;
  bimestral: number;
  difCumplimiento: number;
  tam: number;
  cumplimientoPicos: number;
  mesBimestre: string;
  bimestres: { meses: string; porcentaje: number }[];
  /** The highest percentage in red, and the lowest in green. */
  downLimit: number;
  upLimit: number;
}

/** What is shown as long as the org has not said anything else. */
export const noFigures: SurtidoFigures = {
  marcas: '0/0',
  bimestral: 0,
  difCumplimiento: 0,
  tam: 0,
  cumplimientoPicos: 0,
  mesBimestre: 'ENERO',
  bimestres: Array.from({ length: 3 }, () => ({ meses: 'ENE-ENE', porcentaje: 0 })),
  downLimit: 20,
  upLimit: 70,
};

export function figuresOf(answer: SurtidoAnswer, dates: DateUtilsService): SurtidoFigures {
  /** Of a new point of sale the org may know neither the first of the two months nor their figure. */
  const bimestre = (first?: number | null, porcentaje?: number | null) => ({
    meses: first
      ? [first - 1, first % 12].map((month) => dates.dameNombreMesAbreviado(month)).join('-')
      : '–',
    porcentaje: porcentaje ?? 0,
  });
  return {
    marcas: answer.cumplimiento ?? noFigures.marcas,
    bimestral: answer.porcentajeBIM,
    difCumplimiento: rounded(answer.porcentajeBIM - answer.porcentajeBIMAA, 3),
    tam: answer.porcentajeTAM,
    cumplimientoPicos: answer.porcentaje,
    mesBimestre: dates.getMonthName(answer.mesBimestre - 1).toUpperCase(),
    bimestres: [
      bimestre(answer.numberMAAAA, answer.porcentajeMAAAA),
      bimestre(answer.numberMAAA, answer.porcentajeMAAA),
      bimestre(answer.numberMAA, answer.porcentajeMAA),
    ],
    downLimit: answer.semaforo?.limiteSuperiorRojo ?? noFigures.downLimit,
    upLimit: answer.semaforo ? answer.semaforo.limiteSuperiorAmarillo + 1 : noFigures.upLimit,
  };
}

/** The colour of a percentage. */
export function trafficLight(
  percentage: number,
  { downLimit, upLimit }: Pick<SurtidoFigures, 'downLimit' | 'upLimit'>,
): 'red' | 'amber' | 'green' {
  if (percentage >= upLimit) return 'green';
  return percentage > downLimit ? 'amber' : 'red';
}

/** What a card shows of a group, and all that the group offers. */
export interface SurtidoCard {
  surtido: SurtidoPdv;
  opciones: SurtidoPdv[];
}

const isMain = ({ prioridad }: SurtidoPdv) => prioridad === '1';

/** The lowest rank wins; without one, or from 999 on, a brand does not stand for its group. */
const firstOf = (group: SurtidoPdv[]) =>
  byRank(group.filter(({ prioridad }) => prioridad && Number(prioridad) < 999)).slice(0, 1);

const byRank = (brands: SurtidoPdv[]) =>
  brands.toSorted((a, b) => Number(a.prioridad || Infinity) - Number(b.prioridad || Infinity));

/** Sorted by the places of the cards. Cards with the same place stay in the order of the groups. */
const cardsOf = (groups: Groups, shown: (group: SurtidoPdv[]) => SurtidoPdv[]): SurtidoCard[] =>
  Object.values(groups)
    .flatMap((opciones) => shown(opciones).map((surtido) => ({ surtido, opciones })))
    .sort((a, b) => a.surtido.ordenSeg - b.surtido.ordenSeg);

/** The main options of the groups that the point of sale lacks, and one brand of each that it sells. */
export function cardsOfSurtido({
  listaSurtidoPdvSinVolumen: missing,
  listaSurtidoPdvConVolumen: sold,
  semaforo,
}: SurtidoAnswer) {
  // Without one of them, the answer is not to be relied on.
  if (!semaforo || !missing || !sold) return undefined;
  return {
    noCumple: cardsOf(missing, (group) => group.filter(isMain)),
    cumple: cardsOf(sold, firstOf),
  };
}

/** The options of a group but the main one, by their ranks. */
export const otrasMarcas = (group: SurtidoPdv[]) => byRank(group.filter((one) => !isMain(one)));
