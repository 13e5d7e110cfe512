/** Options for reading something from the org. */
export interface Reading {
  /** Signal of the page that shows the answer. */
  left?: AbortSignal;
  /** Completes "Error en la peticion para …". A save that reads first names itself here. */
  task?: string;
}
