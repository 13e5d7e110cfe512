export const sincroOperation = { Create: 'Crear', Update: 'Modificar', Delete: 'Borrar' } as const;

export const sincroStatus = {
  Pending: 'Pendiente de sincronizar',
  Error: 'Error de sincronización',
} as const;

/** An entry on the page "Sincronizar", which lists changes that exist only on the tablet. */
export interface SincroRecord {
  /** ID of the changed record. If several entries have the same ID, the list shows only one of them. */
  id?: string;
  /** Name of the record's type for the user, such as "Contacto". */
  object: string;
  /** Name or description by which the user recognizes the record. */
  name: string;
  status: string;
  operation: string;
  fechaCreacion: string;
}

/** A draft: something that the user has written and the org doesn't have yet. */
export interface PendingDraft {
  object: string;
  name: string;
  /** ID of the record. The list of pending changes shows each record only once. */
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
