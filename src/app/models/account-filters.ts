const keys = [
  'nombre',
  'direccion',
  'localidad',
  'codigoPostal',
  'provincia',
  'telefono',
  'opb',
  'origen',
  'codOrigen',
  'distribuidor',
  'alerta',
  'checkDesBotella',
  'checkBloqueado',
  'frente',
  'ejecucion',
  'canal',
  'fechaAlta',
  'ruta',
  'perfil',
] as const;

/** Values that the user has entered in the filter form for accounts. An empty text means no filter. */
export type AccountFilters = Record<(typeof keys)[number], string>;

export const noAccountFilters = () =>
  Object.fromEntries(keys.map((key) => [key, ''])) as AccountFilters;
