export const sincroOperation = { Create: 'Crear', Update: 'Modificar', Delete: 'Borrar' } as const;

export const sincroStatus = {
  Pending: 'Pendiente de sincronizar',
  Error: 'Error de sincronización',
} as const;

/** An entry in the list of changes that only exist on the tablet. The synchronization page shows the list. */
export interface SincroRecord {
  /** ID of the record. Entries with the same ID are listed only once. */
  id?: string;
  /** Label of the record's object. */
  object: string;
  /** Text by which the user recognizes the record. */
  name: string;
  status: string;
  operation: string;
  fechaCreacion: string;
}

/** A draft: something that the user has written and the org doesn't have yet. */
export interface PendingDraft {
  object: string;
  name: string;
  /** ID of the record, used to list each record as pending only once. */
  id?: string;
  isNew?: boolean;
}

export const pendingRow = (
  { object, name, id, isNew }: PendingDraft,
  fechaCreacion: string,
): SincroRecord => ({
  id,
  object,
  name,
  operation: isNew ? sincroOperation.Create : sincroOperation.Update,
  status: sincroStatus.Pending,
  fechaCreacion,
});
