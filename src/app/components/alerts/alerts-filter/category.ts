/** One of the groups into which a list is divided. */
export interface Category {
  key: number | string;
  /** What the user reads. */
  value: string;
}
