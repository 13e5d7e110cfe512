import { Injectable } from '@angular/core';
import type { Waiting } from '../../../models/pending-change';
import { Drafts } from '../../../services/saving/drafts';
import { filaDe, type UnidadesRegaladas } from './unidades';

interface KnownRows {
  rows: UnidadesRegaladas[];
  /** Whether these rows were sent and the response was lost. */
  isInDoubt: boolean;
}

/** Unsaved units and concepts of all distributors' free units. */
@Injectable({ providedIn: 'root' })
export class UnidadesModificadas extends Drafts<UnidadesRegaladas> {
  /** Latest known rows by distributor ID. A row that is missing from the next download has been settled. */
  readonly known = new Map<string, KnownRows>();

  protected override describe = (key: string): Waiting => {
    const { nombrePdv, descripcionProducto } = filaDe(key);
    // Deleted products have no name.
    const name = [nombrePdv, descripcionProducto].filter(Boolean).join(', ');
    return { object: 'Unidad regalada', name };
  };

  override clear(): void {
    super.clear();
    this.known.clear();
  }
}
