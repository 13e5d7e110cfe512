/** A distributor that takes part in the Lumaro programme. */
export interface DistribuidorLumaro {
  idDistribuidor: string;
  nombreDistribuidor: string;
}

/** Converts distributors to options that the user can select. */
export const distributorChoices = (distributors: DistribuidorLumaro[]) =>
  distributors.map(({ idDistribuidor, nombreDistribuidor }) => ({
    value: idDistribuidor,
    label: nombreDistribuidor,
  }));

/** A product and the volume of it that a point of sale is expected to buy. */
export interface ResegmentacionLumaro {
  /** ID of the line, empty if it was added on the tablet. */
  id: string;
  idProducto: string;
  codigoProducto: string;
  descripcionProducto: string;
  volEstimado: number;
}

/** Response of the org's service `getResegmentar`. */
export interface ResegmentationAnswer {
  mensajeInformativo: string;
  distribuidores: DistribuidorLumaro[];
  lstVolumenEstimado: ResegmentacionLumaro[];
}

/** The data that the resegmentation page uses from the response. */
export interface ResegmentationList {
  mensaje: string;
  distribuidores: ReturnType<typeof distributorChoices>;
  listadoSku: ResegmentacionLumaro[];
}
