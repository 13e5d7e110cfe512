/** Category by which the user can filter a list. Each category is a tab. */
export interface Category {
  key: number | string;
  /** Label of the tab. */
  value: string;
}
