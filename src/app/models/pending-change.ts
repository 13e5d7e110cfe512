export const sincroOperation = { Create: 'Crear', Update: 'Modificar', Delete: 'Borrar' } as const;

export const sincroStatus = {
  Pending: 'Pendiente de sincronizar',
  Error: 'Error de sincronización',
} as const;

/** What the tablet alone has, as the synchronization screen lists it. */
export interface SincroRecord {
  /** Id of the record: it is listed once. */
  id?: string;
  /** Label of the kind of record. */
  object: string;
  /** What identifies the record to the user. */
  name: string;
  status: string;
  operation: string;
  fechaCreacion: string;
}

/** Something that the user has written and the org does not have. */
export interface Waiting {
  object: string;
  name: string;
  /** Of the record, where another list may name it too. */
  id?: string;
  isNew?: boolean;
}

export const waitingRow = (
  { object, name, id, isNew }: Waiting,
  fechaCreacion: string,
): SincroRecord => ({
  id,
  object,
  name,
  operation: isNew ? sincroOperation.Create : sincroOperation.Update,
  status: sincroStatus.Pending,
  fechaCreacion,
});
