/** Options for reading data from the org. */
export interface ReadOptions {
  /** Signal that aborts the request when the user leaves the page. */
  abortSignal?: AbortSignal;
  /** Completes the message "Error en la peticion para …". For data needed by a save, names the save. */
  task?: string;
}
