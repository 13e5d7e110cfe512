/** Category of a list, shown as a tab. */
export interface Category {
  key: number | string;
  /** Label of the tab. */
  value: string;
}
