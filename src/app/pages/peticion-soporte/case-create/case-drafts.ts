import { inject, Injectable } from '@angular/core';
import type { PendingDraft } from '../../../models/pending-change';
import { CaseDataService } from '../../../services/data/case-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { generateLocalId } from '../../../services/utils/local-id';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { hasInput, type CaseDraft } from './case-rules';

/**
 * Drafts of support requests, by the code of their group. A draft is kept until the org has accepted the
 * support request, or the user cancels it.
 */
@Injectable({ providedIn: 'root' })
export class CaseDrafts extends EditDrafts<CaseDraft> {
  private readonly cases = inject(CaseDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly groups = inject(PicklistsService).of(this.cases.apiName, 'Velmo_fld_grupo__c');
  /** Support requests that were sent, but whose response was lost, by the code of their group. */
  readonly lostResponses = new Map<string, CaseDraft>();

  /**
   * Names a draft in the list of pending changes by its subject or, if it has no subject yet, by its group.
   */
  protected override describe = (group: string, request: CaseDraft): PendingDraft | undefined => {
    const name = request.Subject || getLabelByPicklistValue(group, this.groups()) || group;
    return hasInput(request) ? { object: 'Petición de soporte', name, isNew: true } : undefined;
  };

  override clear(): void {
    super.clear();
    this.lostResponses.clear();
  }

  override update(group: string, changes: CaseDraft): void {
    super.update(group, this.has(group) ? changes : { ...this.newCase(group), ...changes });
  }

  end(group: string): void {
    this.lostResponses.delete(group);
    this.forget(group);
  }

  /**
   * Gives the draft a new key. The org identifies support requests by their key, so it creates another one
   * from this draft. Needed if the org already has the support request, but without the user's latest
   * changes.
   */
  startNewRequest(group: string): void {
    this.lostResponses.delete(group);
    this.update(group, { Velmo_fld_idVelmo__c: generateLocalId() });
  }

  private newCase(group: string): CaseDraft {
    const { apiName } = this.cases;
    const type = this.recordTypes.getRecordTypeByDeveloperName('Velmo_rt_ZOLK', apiName);
    return {
      ...this.cases.createCase(),
      RecordTypeId: type?.Id ?? undefined,
      Velmo_fld_grupo__c: group,
    };
  }
}
