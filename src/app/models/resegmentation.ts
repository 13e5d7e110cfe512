/** A distributor that takes part in the Lumaro programme. */
export interface DistribuidorLumaro {
  idDistribuidor: string;
  nombreDistribuidor: string;
}

/** As the user chooses one of them. */
export const distributorChoices = (distributors: DistribuidorLumaro[]) =>
  distributors.map(({ idDistribuidor, nombreDistribuidor }) => ({
    value: idDistribuidor,
    label: nombreDistribuidor,
  }));

/** A product of a point of sale, with the volume that it is expected to take. */
export interface ResegmentacionLumaro {
  /** Empty for a line added on the tablet. */
  id: string;
  idProducto: string;
  codigoProducto: string;
  descripcionProducto: string;
  volEstimado: number;
}

/** What `getResegmentar` answers. */
export interface ResegmentationAnswer {
  mensajeInformativo: string;
  distribuidores: DistribuidorLumaro[];
  lstVolumenEstimado: ResegmentacionLumaro[];
}

/** What the screen takes of it. */
export interface ResegmentationList {
  mensaje: string;
  distribuidores: ReturnType<typeof distributorChoices>;
  listadoSku: ResegmentacionLumaro[];
}
