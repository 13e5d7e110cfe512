/** Why the org is asked for something. */
export interface Reading {
  /** Signal of the page that shows the answer. */
  left?: AbortSignal;
  /** Completes "Error en la peticion para …". A save that reads first names itself here. */
  task?: string;
}
