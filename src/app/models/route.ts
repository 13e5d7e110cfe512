/** A weekly route: visits that the user repeats every week. */
export interface Ruta {
  descrip: string;
  idRuta: string;
  nombreRuta: string;
  rutasPdv: RutaPdv[];
}

/** A visit that belongs to a weekly route. */
export interface RutaPdv {
  /** Always empty, but the org's service requires it in requests. */
  nameRutaPdv: string;
  /** ID of this visit in the org. Empty until the route is saved. */
  idRutaPdv: string;
  /** Always empty, but the org's service requires it in requests. */
  idRuta: string;
  /** ID of the account to visit. */
  pdv: string;
  /** Start in local time, as HH:mm. */
  horaInicio: string;
  /** End in local time, as HH:mm. If it isn't later than the start, it is on the next day. */
  horaFin: string;
  /** Weekday, from "1" for Monday to "5" for Friday. */
  dia: string;
}

type NullableTexts<Field extends string> = Partial<Record<Field, string | null>>;

export type RouteRow = NullableTexts<'idRuta' | 'nombreRuta' | 'descrip'> & {
  rutasPdv?: LineRow[];
};
type LineRow = NullableTexts<
  | 'Id'
  | 'Velmo_fld_pdv__c'
  | 'Velmo_fld_horaInicio__c'
  | 'Velmo_fld_horaFin__c'
  | 'Velmo_fld_dia__c'
>;

/** Converts a weekly route from the org's response. Without an argument, returns an empty route. */
export const routeOf = (row: RouteRow = {}): Ruta => ({
  descrip: row.descrip ?? '',
  idRuta: row.idRuta ?? '',
  nombreRuta: row.nombreRuta ?? '',
  rutasPdv: (row.rutasPdv ?? []).map(lineOf),
});

export const lineOf = (row: LineRow = {}): RutaPdv => ({
  nameRutaPdv: '',
  idRutaPdv: row.Id ?? '',
  idRuta: '',
  pdv: row.Velmo_fld_pdv__c ?? '',
  horaInicio: timeOf(row.Velmo_fld_horaInicio__c),
  horaFin: timeOf(row.Velmo_fld_horaFin__c),
  dia: row.Velmo_fld_dia__c ?? '',
});

/**
 * Converts a time from the org to HH:mm. Ignores the "Z" at its end, because the time is a local one, not
 * UTC.
 */
const timeOf = (text?: string | null) => text?.slice(0, 5) ?? '';

/**
 * Whether the visit of a route has an account, a weekday, a start and an end. Otherwise, it can't be saved.
 */
export const isComplete = ({ pdv, dia, horaInicio, horaFin }: RutaPdv) =>
  !!(pdv && dia && horaInicio && horaFin);

/** Weekdays for visits of a route, as options for a drop-down list. */
export const dias = ['Lunes', 'Martes', 'Miercoles', 'Jueves', 'Viernes'].map((label, index) => ({
  value: `${index + 1}`,
  label,
}));
