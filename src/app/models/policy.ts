/**
 * Fields of a commercial policy's line, with the values that they have in a new line. If the user negotiates
 * an approved line again, their offer also becomes a new line with these values, except for the negotiated
 * discounts and their months. The approved line stays unchanged.
 */
export class PolicyStart {
  Id: string | null = null;
  volumenYtd = 0;
  bonificacionEuroUnidad = 0;
  bonificacionPorcentaje = 0;
  bonificacionEuroLitro = 0;
  rappelEuroUnidad = 0;
  rappelPorcentaje = 0;
  rappelEuroLitro = 0;
  periodoRappel: string | null = null;
  AAEEeurounidad = 0;
  AAEEporcentaje = 0;
  AAEEeurolitro = 0;
  ventaNetaEstimada = 0;
  ventaNetaAA = 0;
  /** State of the policy line, a `PolicyState` value. */
  estado = '6';
  nombreAprobador: string | null = null;
  comentariosAprobador: string | null = null;
  fechaAprobacion: string | null = null;
  /** Highest discount for the medal of the point of sale, in percent. */
  dtoMaxSegmentoPorcentaje = '0';
  /** Highest discount for the medal of the point of sale, in euros per item, such as a keg. */
  dtoMaxSegmentoEuroUnidad = '0';
  /** Highest discount for the medal of the point of sale, in euros per litre. */
  dtoMaxSegmentoEuroLitro = '0';
  mesInicioRappel: string | null = null;
  mesInicioBonificacion: string | null = null;
  skuSustitutivo: string | null = null;
}

/**
 * A line of a commercial policy: the discounts that a point of sale gets on one product from one distributor.
 * The org's service reads and returns these fields.
 */
export class PoliticaComercialSF extends PolicyStart {
  volumenEstimado = 0;
  /** Amount of the bonus, in percent or in euros. `unidadesBonificacion` says which. */
  bonificacion = 0;
  /** Amount of the rappel, a periodic rebate, in percent or in euros. `unidadesRappel` says which. */
  rappel = 0;
  unidadesBonificacion: string | null = null;
  unidadesRappel: string | null = null;
  unidadesAAEE: string | null = null;
  idProducto: string | null = null;
  codigoProducto: string | null = null;
  descripcionProducto: string | null = null;
  envaseProducto: string | null = null;
  idDistribuidor: string | null = null;
  /**
   * Name of the distributor. After the user has moved the line to another distributor, this field contains
   * that distributor's ID instead.
   */
  nombreDistribuidor?: string;
  condicionado = false;
  CreateDate: string | null = null;
}

type Amount = number | string | null;

/** Profit and loss of a point of sale. */
export interface SalidaPYL {
  listaElementPYL: ElementPYL[];
}

/** A line of the profit and loss table, such as "Venta Bruta", with the amounts of one distributor. */
export interface ElementPYL {
  Concepto: string;
  /** Code of the distributor, by which the user can filter the table. */
  Origen: string;
  distribuidor: string;
  /** "1" if the field `mesCierre` has a value. */
  dimension: string;
  /** Latest month for which all amounts are known. */
  mesCierre: string;
  /** Amount in the month `mesCierre`. */
  mesCerrado: Amount;
  /** Amount in the month `mesCierre`, but one year earlier. */
  mesAA: Amount;
  ytd: Amount;
  ytdAA: Amount;
  /** Amount in the last twelve months, in the same unit as the other amounts. */
  tam: Amount;
}
