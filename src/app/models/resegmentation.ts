/** A distributor that takes part in the Lumaro programme. */
export interface DistribuidorLumaro {
  idDistribuidor: string;
  nombreDistribuidor: string;
}

/** Converts distributors to options for a drop-down list. */
export const distributorChoices = (distributors: DistribuidorLumaro[]) =>
  distributors.map(({ idDistribuidor, nombreDistribuidor }) => ({
    value: idDistribuidor,
    label: nombreDistribuidor,
  }));

/** A product, with the volume that a point of sale is expected to buy. */
export interface ResegmentacionLumaro {
  /**
   * ID of the org's record for this product and point of sale. Empty if the user has just added the product.
   */
  id: string;
  idProducto: string;
  codigoProducto: string;
  descripcionProducto: string;
  volEstimado: number;
}

/**
 * Response of the org's service `getResegmentar`: the products that a point of sale is expected to buy, and
 * its distributors in the Lumaro programme.
 */
export interface ResegmentationAnswer {
  mensajeInformativo?: string | null;
  distribuidores?: DistribuidorLumaro[] | null;
  lstVolumenEstimado: ResegmentacionLumaro[];
}

/** Data from the response of `getResegmentar`, as the resegmentation page needs it. */
export interface ResegmentationList {
  mensaje: string;
  distribuidores: ReturnType<typeof distributorChoices>;
  listadoSku: ResegmentacionLumaro[];
}
