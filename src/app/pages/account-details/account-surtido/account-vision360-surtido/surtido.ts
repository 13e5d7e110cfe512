import type { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { roundTo, formatPercentage } from '../../../../services/utils/numbers';

/** Brand that a point of sale can choose for a group of the assortment. */
export interface SurtidoPdv {
  /** Rank in the group, as a text. "1" is the main option. Some brands have no rank. */
  prioridad?: string | null;
  segmentoCervecero: string;
  indicador?: string | null;
  /** JPEG picture in base64, if there is one. */
  imagen?: string | null;
  volumenAcumulado?: number | null;
  volumenMes?: number | null;
  /** Sort order of the card. */
  ordenSeg: number;
}

/** Number in the org's response. It can be missing for a new point of sale. */
type Figure = number | null | undefined;
type Groups = Record<string, SurtidoPdv[]>;

/** Response of the org with the assortment of a point of sale and its compliance. */
export interface SurtidoResponse {
  /** Number of brands that are present, and of all that should be: "12/20". */
  cumplimiento?: string | null;
  /** Compliance in percent: last two months, same months last year, last 12 months, month `mesBimestre`. */
  porcentajeBIM?: Figure;
  porcentajeBIMAA?: Figure;
  porcentajeTAM?: Figure;
  porcentaje?: Figure;
  mesBimestre?: Figure;
  /** Compliance in the last three periods of two months, earliest first, and the first month of each. */
  porcentajeMAAAA?: Figure;
  porcentajeMAAA?: Figure;
  porcentajeMAA?: Figure;
  numberMAAAA?: Figure;
  numberMAAA?: Figure;
  numberMAA?: Figure;
  /** Highest percentages that are shown in red and in amber. */
  semaforo?: { limiteSuperiorRojo: number; limiteSuperiorAmarillo: number } | null;
  listaSurtidoPdvSinVolumen?: Groups | null;
  listaSurtidoPdvConVolumen?: Groups | null;
}

export function figuresOf(response: SurtidoResponse, dates: DateUtilsService) {
  const { porcentajeBIM: current, porcentajeBIMAA: lastYear, mesBimestre, semaforo } = response;
  const bimestre = (firstMonth: Figure, porcentaje: Figure) => ({
    meses: firstMonth
      ? [firstMonth - 1, firstMonth % 12]
          .map((month) => dates.dameNombreMesAbreviado(month))
          .join('-')
      : '–',
    porcentaje,
  });
  return {
    marcas: response.cumplimiento ?? '–',
    bimestral: current,
    difCumplimiento:
      isKnown(current) && isKnown(lastYear) ? roundTo(current - lastYear, 3) : undefined,
    tam: response.porcentajeTAM,
    cumplimientoPicos: response.porcentaje,
    mesBimestre: mesBimestre ? dates.getMonthName(mesBimestre - 1).toUpperCase() : '',
    bimestres: [
      bimestre(response.numberMAAAA, response.porcentajeMAAAA),
      bimestre(response.numberMAAA, response.porcentajeMAAA),
      bimestre(response.numberMAA, response.porcentajeMAA),
    ],
    /** Highest percentage that is shown in red, and lowest that is shown in green. */
    downLimit: semaforo?.limiteSuperiorRojo ?? 20,
    upLimit: (semaforo?.limiteSuperiorAmarillo ?? 69) + 1,
  };
}

const isKnown = (figure: Figure) => figure !== null && figure !== undefined;

export const percent = (figure: Figure) => (isKnown(figure) ? `${formatPercentage(figure)}%` : '–');

/** Returns the colour of a percentage, or an empty text if it is unknown. */
export function trafficLight(
  percentage: Figure,
  { downLimit, upLimit }: { downLimit: number; upLimit: number },
): 'red' | 'amber' | 'green' | '' {
  if (!isKnown(percentage)) return '';
  if (percentage >= upLimit) return 'green';
  return percentage > downLimit ? 'amber' : 'red';
}

/** Card of an assortment group: the brand on the card, and all brands of the group. */
export interface SurtidoCard {
  surtido: SurtidoPdv;
  opciones: SurtidoPdv[];
}

const isMain = ({ prioridad }: SurtidoPdv) => prioridad === '1';

/** Returns the brand with the lowest rank, if any. Brands with no rank, or 999 and more, are ignored. */
const lowestRanked = (group: SurtidoPdv[]) =>
  sortByRank(group.filter(({ prioridad }) => prioridad && Number(prioridad) < 999)).slice(0, 1);

const sortByRank = (brands: SurtidoPdv[]) =>
  brands.toSorted((a, b) => Number(a.prioridad || Infinity) - Number(b.prioridad || Infinity));

/** Returns the cards sorted by `ordenSeg`. Cards with the same value keep the order of the groups. */
const cardsOf = (
  groups: Groups,
  selectBrands: (group: SurtidoPdv[]) => SurtidoPdv[],
): SurtidoCard[] =>
  Object.values(groups)
    .flatMap((opciones) => selectBrands(opciones).map((surtido) => ({ surtido, opciones })))
    .sort((a, b) => a.surtido.ordenSeg - b.surtido.ordenSeg);

/**
 * Returns the cards of the assortment: the main options of each group that the point of sale lacks, and one
 * brand of each group that it sells.
 */
export function cardsOfSurtido({
  listaSurtidoPdvSinVolumen: missingGroups,
  listaSurtidoPdvConVolumen: soldGroups,
  semaforo,
}: SurtidoResponse) {
  // A response without one of these is incomplete and counts as failed.
  if (!semaforo || !missingGroups || !soldGroups) return undefined;
  return {
    noCumple: cardsOf(missingGroups, (group) => group.filter(isMain)),
    cumple: cardsOf(soldGroups, lowestRanked),
  };
}

/** Returns the brands of a group without the main options, sorted by rank. */
export const otrasMarcas = (group: SurtidoPdv[]) =>
  sortByRank(group.filter((brand) => !isMain(brand)));
