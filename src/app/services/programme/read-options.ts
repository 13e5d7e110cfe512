/** Options for reading data from the org. */
export interface ReadOptions {
  /** Signal that aborts the request when the user leaves the page. */
  abortSignal?: AbortSignal;
  /**
   * End of the message "Error en la peticion para …". If the data is only read for a save, the text names the
   * save.
   */
  task?: string;
}
