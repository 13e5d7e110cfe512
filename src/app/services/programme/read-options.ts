/** Options for reading data from the org. */
export interface ReadOptions {
  /** Signal that aborts the request when the user leaves the page. */
  abortSignal?: AbortSignal;
  /**
   * Text of the loading indicator. Empty if the data is read as part of a save, which has its own indicator.
   */
  loading?: string;
  /**
   * Text for the end of the message "Error en la peticion para …", such as "recuperar la resegmentación". If
   * the data is read as part of a save, the text names the save instead.
   */
  task?: string;
}
