/** Fields of a policy line that are reset when the line is negotiated again. */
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
  /** State of the line, a `PolicyState` value. */
  estado = '6';
  nombreAprobador: string | null = null;
  comentariosAprobador: string | null = null;
  fechaAprobacion: string | null = null;
  /** Maximum discount for the medal of the point of sale, in each unit. */
  dtoMaxSegmentoPorcentaje = '0';
  dtoMaxSegmentoEuroUnidad = '0';
  dtoMaxSegmentoEuroLitro = '0';
  mesInicioRappel: string | null = null;
  mesInicioBonificacion: string | null = null;
  skuSustitutivo: string | null = null;
}

/**
 * A policy line: the discounts of a point of sale on one product from one distributor. The org's service
 * reads and returns these fields.
 */
export class PoliticaComercialSF extends PolicyStart {
  volumenEstimado = 0;
  /** Bonus and rappel (a periodic rebate). The next fields are their units: `DiscountUnit` values. */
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
  /** Name of the distributor. After the user has moved the line to another distributor, its ID. */
  nombreDistribuidor?: string;
  condicionado = false;
  CreateDate: string | null = null;
}

type Amount = number | string | null;

/** A point of sale's profit and loss. */
export interface SalidaPYL {
  listaElementPYL: ElementPYL[];
}

/** A concept of the profit and loss, with the figures of one distributor. */
export interface ElementPYL {
  Concepto: string;
  /** Code of the source of the figures. */
  Origen: string;
  distribuidor: string;
  /** "1" marks the element that has the closing month. */
  dimension: string;
  mesCierre: string;
  mesCerrado: Amount;
  /** Amount for the same month of the previous year. */
  mesAA: Amount;
  ytd: Amount;
  ytdAA: Amount;
  /** Amount for the last twelve months. */
  tam: Amount;
}
