/**
 * Names of the in-memory stores in messages for the user, the most important ones first. If many downloads
 * have failed, the message names only the first five.
 */
export const storeNames = {
  accounts: 'las cuentas',
  eventos: 'las visitas',
  segmentacion: 'la segmentación',
  contacts: 'los contactos',
  avisos: 'las alertas',
  enlaces: 'los enlaces',
  activityLongTexts: 'los otros temas de las visitas',
  autoevaluacionGcc: 'las autoevaluaciones',
  barometroPerfil: 'los barómetros',
  camposObligatoriosCase: 'los campos de las peticiones de soporte',
  case: 'las peticiones de soporte',
  condicionesComerciales: 'las condiciones comerciales',
  descuentos: 'los descuentos',
  detallePuntosDia: 'los detalles de los puntos del día',
  detallesCupo: 'los cupos',
  distribuidores: 'los distribuidores de los puntos de venta',
  distribuidoresGCC: 'los distribuidores',
  implementaciones: 'las implementaciones',
  JerarquiaMateriales: 'los materiales',
  matrizDescuento: 'la matriz de descuentos',
  objetivos: 'los objetivos',
  ocultarPicklistValue: 'las listas de opciones',
  picklists: 'las listas de opciones',
  planAccionesSeguimiento: 'los seguimientos de los planes de acción',
  planAccionVisitas: 'las acciones de las visitas',
  planDeAcciones: 'los planes de acción',
  planMes: 'los planes del mes',
  promociones: 'las fichas promocionales',
  puntosDia: 'los puntos del día',
  puntosEspecificos: 'los puntos de las reuniones',
  relatedAccounts: 'otras cuentas de sus visitas',
  recordType: 'los tipos de visita y de cuenta',
  recurrenciaVisitasDistribuidores: 'las visitas recurrentes a distribuidores',
  resultados: 'los resultados de los objetivos',
  resultadosVisita: 'los resultados de las visitas',
  segmentadorCanal: 'los segmentadores de canal',
  textoAyuda: 'los textos de ayuda',
  userRole: 'los puestos de los usuarios',
  valoracionVisitas: 'las valoraciones de las visitas',
  versions: 'las versiones',
  wall: 'los mensajes',
} as const;

export type StoreName = keyof typeof storeNames;

export const isStoreName = (name: string): name is StoreName => Object.hasOwn(storeNames, name);
