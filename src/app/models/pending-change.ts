export const sincroOperation = { Create: 'Crear', Update: 'Modificar', Delete: 'Borrar' } as const;

export const sincroStatus = {
  Pending: 'Pendiente de sincronizar',
  Error: 'Error de sincronización',
} as const;

/** A record changed on the tablet, as the synchronization screen lists it. */
export interface SincroRecord {
  /** Label of the kind of record. */
  object: string;
  /** What identifies the record to the user. */
  name: string;
  status: string;
  operation: string;
  fechaCreacion: string;
}
