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

/** The filters of a list of accounts, as their form edits them. An empty text filters nothing. */
export type AccountFilters = Record<(typeof keys)[number], string>;

export const noAccountFilters = () =>
  Object.fromEntries(keys.map((key) => [key, ''])) as AccountFilters;
