/**
 * Fields of a commercial policy's line, with the values that they have in a new line. When the user
 * negotiates an approved line again, the approved line stays unchanged, and the offer becomes a new line. It
 * has these values, except for the negotiated discounts and their months.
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
  /**
   * Highest discounts that are allowed for the medal of the point of sale: in percent, in euros per item
   * (such as a keg), and in euros per litre.
   */
  dtoMaxSegmentoPorcentaje = '0';
  dtoMaxSegmentoEuroUnidad = '0';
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
  /**
   * Amounts of the bonus and of the rappel, a periodic rebate. `unidadesBonificacion` and `unidadesRappel`
   * say whether they are in percent or in euros.
   */
  bonificacion = 0;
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
  /** "1" if the field `mesCierre` has a value: the latest month for which all amounts are known. */
  dimension: string;
  mesCierre: string;
  mesCerrado: Amount;
  /** Amount in the same month as `mesCerrado`, but one year earlier. */
  mesAA: Amount;
  ytd: Amount;
  ytdAA: Amount;
  /** Amount in the last twelve months, in the same unit as the other amounts. */
  tam: Amount;
}
