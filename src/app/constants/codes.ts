/** Returns an object whose keys and values are the given names. */
const toNameMap = <const Name extends string>(...list: Name[]) =>
  Object.fromEntries(list.map((name) => [name, name])) as { readonly [N in Name]: N };

const shades = (rgb: string) => ({ light: `rgba(${rgb},0.5)`, dark: `rgba(${rgb},1)` });

/**
 * Types of activities, each with its colours in the calendar: dark for planned activities, light for closed
 * and annulled ones.
 */
const eventTypes = {
  Velmo_rt_visitaTelematica: shades('199,199,84'),
  Velmo_rt_visitaPdv: shades('2,79,23'),
  Velmo_rt_visitaGenerica: shades('10,184,247'),
  Velmo_rt_oficinaZOLK: shades('6,95,127'),
  Velmo_rt_despachoAMGCA: shades('9,246,60'),
  Velmo_rt_salidaDeAcompanamientoAMGCA: shades('119,57,3'),
  Velmo_rt_salidaAcompanamientoDistribuidor: shades('243,126,24'),
  Velmo_rt_reunionCierreConDistribuidor: shades('10,184,247'),
  Velmo_rt_reunionComercialDistribuidor: shades('98,6,137'),
  Velmo_rt_reunionDeEquipo: shades('248,149,20'),
  Velmo_rt_visitaDistribuidor: shades('243,126,24'),
  Velmo_rt_visitaPromotorBH: shades('10,184,247'),
  Velmo_rt_actividadGenerica: shades('10,184,247'),
};
export type EventType = keyof typeof eventTypes;

/**
 * Names and codes that the application compares with texts from the org, such as the names of visit types.
 */
export const developerNames = {
  event: toNameMap(...(Object.keys(eventTypes) as EventType[])),
  account: {
    Distribuidor: 'KX_rt_distribuidor',
    Pdv: 'KX_rt_pdv',
    Origen: 'Origen',
  },
  profile: {
    GCA: 'GCA',
    GCC: 'GCC',
    KAM: 'KAM',
    DT: 'DT',
    AM: 'AM',
    PRO_QVR: 'PRO QVR',
    TRADE: 'TRADE',
  },
  activityActionPlan: toNameMap(
    'Formacion_Accion_Puesto',
    'Acompanamiento_Otros_Roles',
    'Formacion_Escuela_de_Ventas',
  ),
  activityValoracion: toNameMap('Puntos_a_trabajar', 'Puntos_fuertes'),
  detalleLectura: toNameMap(
    'Productos_Quenvar',
    'Puntos_del_dia_propuestos',
    'Salida_Acompa_amiento_AM_GC',
    'Configuracion',
  ),
  jerarquiaMateriales: toNameMap(
    'KX_rt_competenciaFormato',
    'KX_rt_competenciaMaterial',
    'KX_rt_propio',
  ),
  relaciones: toNameMap(
    'Relacion_Distribuidor_Gestor',
    'Relacion_Distribuidor_PDV',
    'Relacion_Distribuidor_Preventa',
    'Relacion_Gestor_PDV',
    'Relacion_Preventa_PDV',
    'Relacion_Promotor_Gestor',
    'Relacion_Promotor_Jefe_de_Equipo',
  ),
  politicaComercial: {
    estado: {
      PTE_ENVIO: '01',
      PTE_APROB: '02',
      PTE_APROB2: '03',
      VALIDADA: '04',
      APRO_HIST: '05',
      RECHAZADA: '06',
      RECH_HIST: '07',
    },
  },
} as const;

/** States of a visit: planned, closed and annulled. The org has no state "2". */
export const EstadoVisita = { PLANIFICADA: '1', CERRADA: '3', NULA: '4' } as const;
export const EstadoPlanAccion = { TRATAMIENTO: '1', ANULAR: '2', FINALIZAR: '3' } as const;
export const TipoEjecucion = { EC: 'EC', ED: 'ED' } as const;
/** Kinds of documents in the catalogue. The name of each document contains one of these codes. */
export const staticResourceType = { GUI: 'GUI', HLP: 'HLP', AUX: 'AUX' } as const;
export const RespuestasCanalSegmentador = { R3: 'R3', R4: 'R4', R5: 'R5', R6: 'R6' } as const;

/** Colours in the calendar. Appointments from Outlook have the default colour. */
export const ActivityColors = { ...eventTypes, Default: '#878787' };
