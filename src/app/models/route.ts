/** A round of visits that a user makes in a week. */
export interface Ruta {
  descrip: string;
  idRuta: string;
  nombreRuta: string;
  rutasPdv: RutaPdv[];
}

/** One visit of a route. */
export interface RutaPdv {
  /** Nobody fills this one and `idRuta`, but the org expects them. */
  nameRutaPdv: string;
  /** Empty until the org has saved the line. */
  idRutaPdv: string;
  idRuta: string;
  /** The account to visit. */
  pdv: string;
  /** Local times of day, as HH:mm. An end that is not later than the start is on the next day. */
  horaInicio: string;
  horaFin: string;
  /** "1" is Monday, "5" Friday. */
  dia: string;
}

type Answered<Field extends string> = Partial<Record<Field, string | null>>;

export type RouteRow = Answered<'idRuta' | 'nombreRuta' | 'descrip'> & { rutasPdv?: LineRow[] };
type LineRow = Answered<
  | 'Id'
  | 'Velmo_fld_pdv__c'
  | 'Velmo_fld_horaInicio__c'
  | 'Velmo_fld_horaFin__c'
  | 'Velmo_fld_dia__c'
>;

/** A route as the org answers it; an empty one without a row. */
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

/** The org writes "09:00:00.000Z" for nine o'clock on the tablet. */
const timeOf = (text?: string | null) => text?.slice(0, 5) ?? '';

/** Whether the line can be saved, and planned. */
export const isComplete = ({ pdv, dia, horaInicio, horaFin }: RutaPdv) =>
  !!(pdv && dia && horaInicio && horaFin);

/** Weekdays of a line. */
export const dias = ['Lunes', 'Martes', 'Miercoles', 'Jueves', 'Viernes'].map((label, at) => ({
  value: `${at + 1}`,
  label,
}));
