/** The part of a policy line that begins anew when the line is negotiated again. */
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
  /** A `PolicyState`. */
  estado = '6';
  nombreAprobador: string | null = null;
  comentariosAprobador: string | null = null;
  fechaAprobacion: string | null = null;
  /** The highest discount that the point of sale's medal allows. */
  dtoMaxSegmentoPorcentaje = '0';
  dtoMaxSegmentoEuroUnidad = '0';
  dtoMaxSegmentoEuroLitro = '0';
  mesInicioRappel: string | null = null;
  mesInicioBonificacion: string | null = null;
  skuSustitutivo: string | null = null;
}

/** What a point of sale is granted on a product of a distributor, as the org reads and gives it. */
export class PoliticaComercialSF extends PolicyStart {
  volumenEstimado = 0;
  /** In the units named below, each a `DiscountUnit`. */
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
  /** Where the user has given the line to another distributor, the id of that one. */
  nombreDistribuidor?: string;
  condicionado = false;
  CreateDate: string | null = null;
}

type Amount = number | string | null;

/** A point of sale's profit and loss. */
export interface SalidaPYL {
  listaElementPYL: ElementPYL[];
}

/** What one distributor's figures say about one concept. */
export interface ElementPYL {
  Concepto: string;
  /** Code of the source of the figures. */
  Origen: string;
  distribuidor: string;
  /** "1" where the closing month stands. */
  dimension: string;
  mesCierre: string;
  mesCerrado: Amount;
  /** The same month a year before. */
  mesAA: Amount;
  ytd: Amount;
  ytdAA: Amount;
  /** The last twelve months. */
  tam: Amount;
}
