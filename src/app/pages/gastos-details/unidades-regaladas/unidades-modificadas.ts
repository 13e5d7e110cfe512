import { Injectable } from '@angular/core';
import type { PendingDraft } from '../../../models/pending-change';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { filaDe, type UnidadesRegaladas } from './unidades';

interface LatestRows {
  rows: UnidadesRegaladas[];
  /** Whether these rows were sent and the response was lost. */
  isResponseLost: boolean;
}

/** Unsaved units and concepts of all distributors' free units. */
@Injectable({ providedIn: 'root' })
export class UnidadesModificadas extends EditDrafts<UnidadesRegaladas> {
  /** Latest known rows by distributor ID. A row that is missing from the next download has been settled. */
  readonly latestRows = new Map<string, LatestRows>();

  protected override describe = (key: string): PendingDraft => {
    const { nombrePdv, descripcionProducto } = filaDe(key);
    // Deleted products have no name.
    const name = [nombrePdv, descripcionProducto].filter(Boolean).join(', ');
    return { object: 'Unidad regalada', name };
  };

  override clear(): void {
    super.clear();
    this.latestRows.clear();
  }
}
