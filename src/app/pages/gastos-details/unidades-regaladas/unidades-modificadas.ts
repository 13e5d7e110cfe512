import { Injectable } from '@angular/core';
import type { PendingDraft } from '../../../models/pending-change';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { clave, type UnidadesRegaladas } from './unidades';

interface LatestRows {
  rows: UnidadesRegaladas[];
  /** Whether the rows with free products were sent to the org, but the response was lost. */
  isResponseLost: boolean;
}

/**
 * Unsaved changes to the free products of all distributors: the number of units to settle, and the concept.
 */
@Injectable({ providedIn: 'root' })
export class UnidadesModificadas extends EditDrafts<UnidadesRegaladas> {
  /**
   * Rows with free products as they were after the latest download or save, by distributor ID. If a row is
   * missing in the next download, it was settled between the two.
   */
  readonly latestRows = new Map<string, LatestRows>();

  protected override describe = (key: string): PendingDraft => {
    const rows = [...this.latestRows.values()].flatMap((latest) => latest.rows);
    const row = rows.find((one) => one[clave] === key);
    // A deleted product has no name, so only the name of the point of sale is left.
    const name = [row?.nombrePdv, row?.descripcionProducto].filter(Boolean).join(', ');
    return { object: 'Unidad regalada', name };
  };

  override clear(): void {
    super.clear();
    this.latestRows.clear();
  }
}
