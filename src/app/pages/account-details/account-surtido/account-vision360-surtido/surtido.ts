import type { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { roundTo, formatPercentage } from '../../../../services/utils/numbers';

/** Brand in a group of the assortment. A point of sale can choose between the brands of a group. */
export interface SurtidoPdv {
  /** Rank of the brand in its group, as a text. "1" is the preferred brand. Some brands have no rank. */
  prioridad?: string | null;
  segmentoCervecero: string;
  indicador?: string | null;
  /** JPEG picture of the brand in base64, if there is one. */
  imagen?: string | null;
  volumenAcumulado?: number | null;
  volumenMes?: number | null;
  /** Position of the brand's card among all cards. */
  ordenSeg: number;
}

/** Number in the org's response. Can be missing if the point of sale is new. */
type Figure = number | null | undefined;
type Groups = Record<string, SurtidoPdv[]>;

/** Org's response with the assortment of a point of sale, and with how much of the assortment it sells. */
export interface SurtidoResponse {
  /** Number of brands that the point of sale sells, and of all brands that it should sell: "12/20". */
  cumplimiento?: string | null;
  /** Percentage of the assortment that the point of sale has sold in the last two months. */
  porcentajeBIM?: Figure;
  /** Percentage for the same two months of last year. */
  porcentajeBIMAA?: Figure;
  /** Percentage for the last 12 months. */
  porcentajeTAM?: Figure;
  /** Percentage for the month `mesBimestre`. */
  porcentaje?: Figure;
  mesBimestre?: Figure;
  /** Percentages for the last three two-month periods, earliest first. */
  porcentajeMAAAA?: Figure;
  porcentajeMAAA?: Figure;
  porcentajeMAA?: Figure;
  /** First months of the last three two-month periods, earliest first. */
  numberMAAAA?: Figure;
  numberMAAA?: Figure;
  numberMAA?: Figure;
  /**
   * Highest percentage of the assortment that is shown in red, and highest percentage that is shown in amber.
   */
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
    /** Highest percentage of the assortment that is shown in red. */
    downLimit: semaforo?.limiteSuperiorRojo ?? 20,
    /** Lowest percentage of the assortment that is shown in green. */
    upLimit: (semaforo?.limiteSuperiorAmarillo ?? 69) + 1,
  };
}

const isKnown = (figure: Figure) => figure !== null && figure !== undefined;

export const percent = (figure: Figure) => (isKnown(figure) ? `${formatPercentage(figure)}%` : '–');

/**
 * Returns the colour in which a percentage of the assortment is shown, or an empty text if the percentage is
 * unknown.
 */
export function trafficLight(
  percentage: Figure,
  { downLimit, upLimit }: { downLimit: number; upLimit: number },
): 'red' | 'amber' | 'green' | '' {
  if (!isKnown(percentage)) return '';
  if (percentage >= upLimit) return 'green';
  return percentage > downLimit ? 'amber' : 'red';
}

/** Card for a group of the assortment: the brand on the card, and all brands of the group. */
export interface SurtidoCard {
  surtido: SurtidoPdv;
  opciones: SurtidoPdv[];
}

const isMain = ({ prioridad }: SurtidoPdv) => prioridad === '1';

/**
 * Returns a list with only the best-ranked brand of a group. The best rank is 1. Brands without a rank or
 * with a rank from 999 don't count, so the list can be empty.
 */
const lowestRanked = (group: SurtidoPdv[]) =>
  sortByRank(group.filter(({ prioridad }) => prioridad && Number(prioridad) < 999)).slice(0, 1);

const sortByRank = (brands: SurtidoPdv[]) =>
  brands.toSorted((a, b) => Number(a.prioridad || Infinity) - Number(b.prioridad || Infinity));

/**
 * Returns a card for each brand that `selectBrands` selects, sorted by `ordenSeg`. Cards with equal values
 * stay in the order of their groups.
 */
const cardsOf = (
  groups: Groups,
  selectBrands: (group: SurtidoPdv[]) => SurtidoPdv[],
): SurtidoCard[] =>
  Object.values(groups)
    .flatMap((opciones) => selectBrands(opciones).map((surtido) => ({ surtido, opciones })))
    .sort((a, b) => a.surtido.ordenSeg - b.surtido.ordenSeg);

/**
 * Returns the cards of the assortment. If the point of sale sells no brand of a group, each brand with rank 1
 * has a card. If it sells brands of the group, only the best-ranked brand has a card.
 */
export function cardsOfSurtido({
  listaSurtidoPdvSinVolumen: missingGroups,
  listaSurtidoPdvConVolumen: soldGroups,
  semaforo,
}: SurtidoResponse) {
  // A response without the limits for the colours or without one of the two lists of brands is incomplete,
  // and is treated like a failed download.
  if (!semaforo || !missingGroups || !soldGroups) return undefined;
  return {
    noCumple: cardsOf(missingGroups, (group) => group.filter(isMain)),
    cumple: cardsOf(soldGroups, lowestRanked),
  };
}

/** Returns the brands of a group except those with rank 1, sorted by rank. */
export const otrasMarcas = (group: SurtidoPdv[]) =>
  sortByRank(group.filter((brand) => !isMain(brand)));
