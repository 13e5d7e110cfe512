/** Filter for the points of sale in the carousel. Fields with an empty text have no effect. */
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
