/** Filter for the points of sale in the carousel. An empty text means no filter. */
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
