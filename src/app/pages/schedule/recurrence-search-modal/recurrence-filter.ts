/** What narrows the points of sale of the carousel; an empty text narrows nothing. */
export interface RecurrenceFilter {
  localidad: string;
  codPostal: string;
  distribuidorName: string;
  pdvName: string;
}

export const noRecurrenceFilter = (): RecurrenceFilter => ({
  localidad: '',
  codPostal: '',
  distribuidorName: '',
  pdvName: '',
});
