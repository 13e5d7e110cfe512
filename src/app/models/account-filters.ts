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

/** Filter values of an account list, as entered in the filter form. An empty text means no filter. */
export type AccountFilters = Record<(typeof keys)[number], string>;

export const noAccountFilters = () =>
  Object.fromEntries(keys.map((key) => [key, ''])) as AccountFilters;
