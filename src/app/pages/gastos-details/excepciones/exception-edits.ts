import { inject, Injectable, signal } from '@angular/core';
import type { Waiting } from '../../../models/pending-change';
import type { PoliticaComercialSF } from '../../../models/policy';
import { DescuentosService } from '../../../services/programme/descuentos.service';
import { Drafts } from '../../../services/saving/drafts';
import { withTicked } from '../../../services/utils/lists';
import { nameOf } from './excepcion';

interface ExceptionEdit {
  line: PoliticaComercialSF;
  /** The org has it so. It stays the line of its discount, which can still be sent. */
  isSaved: boolean;
}

/** What the user does with the exceptions, by the ids of their discounts, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class ExceptionEdits extends Drafts<ExceptionEdit> {
  private readonly discounts = inject(DescuentosService);
  readonly ticked = signal<ReadonlySet<string>>(new Set());

  override clear(): void {
    super.clear();
    this.ticked.set(new Set());
  }

  protected override describe = (
    id: string,
    { line, isSaved }: Partial<ExceptionEdit>,
  ): Waiting | undefined => {
    const discount = this.discounts.find(id);
    return isSaved || !discount
      ? undefined
      : { object: 'Excepción', name: nameOf({ discount, line }) };
  };

  tick(ids: string[], isTicked: boolean): void {
    this.ticked.update((ticked) => withTicked(ticked, ids, isTicked));
  }
}
