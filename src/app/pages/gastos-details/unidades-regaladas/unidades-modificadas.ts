import { Injectable } from '@angular/core';
import type { Waiting } from '../../../models/pending-change';
import { Drafts } from '../../../services/saving/drafts';
import { filaDe, type UnidadesRegaladas } from './unidades';

interface KnownRows {
  rows: UnidadesRegaladas[];
  /** They were sent like this, and nobody knows whether the org has taken them. */
  isInDoubt: boolean;
}

/** The units and concepts that the user has changed and the org has not accepted yet, of whatever distributor. */
@Injectable({ providedIn: 'root' })
export class UnidadesModificadas extends Drafts<UnidadesRegaladas> {
  /** By the choice of a distributor, what is known of its rows. One that is gone the next time was settled. */
  readonly known = new Map<string, KnownRows>();

  protected override describe = (key: string): Waiting => {
    const { nombrePdv, descripcionProducto } = filaDe(key);
    // A deleted product has no name.
    const name = [nombrePdv, descripcionProducto].filter(Boolean).join(', ');
    return { object: 'Unidad regalada', name };
  };

  override clear(): void {
    super.clear();
    this.known.clear();
  }
}
