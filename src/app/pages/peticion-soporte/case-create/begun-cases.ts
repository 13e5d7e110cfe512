import { inject, Injectable } from '@angular/core';
import type { Waiting } from '../../../models/pending-change';
import { CaseDataService } from '../../../services/data/case-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { Drafts } from '../../../services/saving/drafts';
import { generateLocalId } from '../../../services/utils/local-id';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { isBegun, type CaseDraft } from './case-rules';

/**
 * New requests to the service desk, by their groups. Whoever leaves one finds it again, until the org has it or he has
 * cancelled it.
 */
@Injectable({ providedIn: 'root' })
export class BegunCases extends Drafts<CaseDraft> {
  private readonly cases = inject(CaseDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly groups = inject(PicklistsService).of(this.cases.apiName, 'Velmo_fld_grupo__c');
  /** As they were sent, where nobody has heard whether the org has them. */
  readonly inDoubt = new Map<string, CaseDraft>();

  /** Until it has a subject, the user knows it by its group. */
  protected override describe = (group: string, request: CaseDraft): Waiting | undefined => {
    const name = request.Subject || getLabelByPicklistValue(group, this.groups()) || group;
    return isBegun(request) ? { object: 'Petición de soporte', name, isNew: true } : undefined;
  };

  override clear(): void {
    super.clear();
    this.inDoubt.clear();
  }

  override note(group: string, changes: CaseDraft): void {
    super.note(group, this.has(group) ? changes : { ...this.newCase(group), ...changes });
  }

  end(group: string): void {
    this.inDoubt.delete(group);
    this.forget(group);
  }

  /** The org has the request as it was sent. What the user has written since goes as another one. */
  beginAnother(group: string): void {
    this.inDoubt.delete(group);
    this.note(group, { Velmo_fld_idVelmo__c: generateLocalId() });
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
