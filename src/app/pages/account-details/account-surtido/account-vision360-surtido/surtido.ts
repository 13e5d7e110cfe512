import type { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { rounded, writePercentage } from '../../../../services/utils/numbers';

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

/** Of a new point of sale the org may not know it. */
type Figure = number | null | undefined;
type Groups = Record<string, SurtidoPdv[]>;

/** What the org says of the assortment of a point of sale. */
export interface SurtidoAnswer {
  /** Brands that are there, and all of them: "12/20". */
  cumplimiento?: string | null;
  /** Percentages of the last two months, of the same a year ago, of the last year and of the last month. */
  porcentajeBIM?: Figure;
  porcentajeBIMAA?: Figure;
  porcentajeTAM?: Figure;
  porcentaje?: Figure;
  mesBimestre?: Figure;
  /** Percentages of the last three times two months, the earliest first, and the first month of each. */
  porcentajeMAAAA?: Figure;
  porcentajeMAAA?: Figure;
  porcentajeMAA?: Figure;
  numberMAAAA?: Figure;
  numberMAAA?: Figure;
  numberMAA?: Figure;
  /** The highest percentages in red and in amber. */
  semaforo?: { limiteSuperiorRojo: number; limiteSuperiorAmarillo: number } | null;
  listaSurtidoPdvSinVolumen?: Groups | null;
  listaSurtidoPdvConVolumen?: Groups | null;
}

export function figuresOf(answer: SurtidoAnswer, dates: DateUtilsService) {
  const { porcentajeBIM: now, porcentajeBIMAA: before, mesBimestre, semaforo } = answer;
  const bimestre = (first: Figure, porcentaje: Figure) => ({
    meses: first
      ? [first - 1, first % 12].map((month) => dates.dameNombreMesAbreviado(month)).join('-')
      : '–',
    porcentaje,
  });
  return {
    marcas: answer.cumplimiento ?? '–',
    bimestral: now,
    difCumplimiento: isKnown(now) && isKnown(before) ? rounded(now - before, 3) : undefined,
    tam: answer.porcentajeTAM,
    cumplimientoPicos: answer.porcentaje,
    mesBimestre: mesBimestre ? dates.getMonthName(mesBimestre - 1).toUpperCase() : '',
    bimestres: [
      bimestre(answer.numberMAAAA, answer.porcentajeMAAAA),
      bimestre(answer.numberMAAA, answer.porcentajeMAAA),
      bimestre(answer.numberMAA, answer.porcentajeMAA),
    ],
    /** The highest percentage in red, and the lowest in green. */
    downLimit: semaforo?.limiteSuperiorRojo ?? 20,
    upLimit: (semaforo?.limiteSuperiorAmarillo ?? 69) + 1,
  };
}

const isKnown = (figure: Figure) => figure !== null && figure !== undefined;

export const percent = (figure: Figure) => (isKnown(figure) ? `${writePercentage(figure)}%` : '–');

/** The colour of a percentage that is known. */
export function trafficLight(
  percentage: Figure,
  { downLimit, upLimit }: { downLimit: number; upLimit: number },
): 'red' | 'amber' | 'green' | '' {
  if (!isKnown(percentage)) return '';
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
