import { Injectable } from '@angular/core';
import type { Waiting } from '../../../models/pending-change';
import { Drafts } from '../../../services/drafts';
import type { UnidadesRegaladas } from './unidades';

/** The units and concepts that the user has changed and the org has not accepted yet, of whatever distributor. */
@Injectable({ providedIn: 'root' })
export class UnidadesModificadas extends Drafts<UnidadesRegaladas> {
  /**
   * By the choice of a distributor, the rows that were sent last and not accepted. The org may have settled them all the
   * same: its answer alone may have been lost.
   */
  readonly unanswered = new Map<string, UnidadesRegaladas[]>();

  protected override describe = (
    _key: string,
    { nombrePdv, descripcionProducto }: Partial<UnidadesRegaladas>,
  ): Waiting => ({
    object: 'Unidades regaladas',
    name: [nombrePdv, descripcionProducto].filter(Boolean).join(', '),
  });

  override clear(): void {
    super.clear();
    this.unanswered.clear();
  }
}
