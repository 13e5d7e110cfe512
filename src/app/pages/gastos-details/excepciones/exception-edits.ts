import { inject, Injectable, signal } from '@angular/core';
import type { PendingDraft } from '../../../models/pending-change';
import type { PoliticaComercialSF } from '../../../models/policy';
import { DescuentosService } from '../../../services/programme/descuentos.service';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { withSelection } from '../../../services/utils/lists';
import { nameOf } from './excepcion';

interface ExceptionEdit {
  line: PoliticaComercialSF;
  /**
   * Whether the org has saved the edited policy line. The line is still kept, because the user can send it
   * for approval later.
   */
  isSaved: boolean;
}

/**
 * Exceptions to the commercial policy that the user has selected, and policy lines that the user has edited
 * for them, by discount ID. They are kept when the user opens another page.
 */
@Injectable({ providedIn: 'root' })
export class ExceptionEdits extends EditDrafts<ExceptionEdit> {
  private readonly discounts = inject(DescuentosService);
  readonly selectedIds = signal<ReadonlySet<string>>(new Set());

  override clear(): void {
    super.clear();
    this.selectedIds.set(new Set());
  }

  protected override describe = (
    id: string,
    { line, isSaved }: Partial<ExceptionEdit>,
  ): PendingDraft | undefined => {
    const discount = this.discounts.find(id);
    return isSaved || !discount
      ? undefined
      : { object: 'Excepción', name: nameOf({ discount, line }) };
  };

  setSelected(ids: string[], isSelected: boolean): void {
    this.selectedIds.update((ticked) => withSelection(ticked, ids, isSelected));
  }
}
