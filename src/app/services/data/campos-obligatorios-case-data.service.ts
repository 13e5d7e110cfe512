import { Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { RowStore } from './row-store';

@Injectable()
abstract class CaseRuleStore extends RowStore {
  /** The rules of one group of support requests; those of all groups when none is given. */
  protected ofGroup(group?: string): Row[] {
    return group ? this.where('Velmo_fld_grupo__c', group) : this.rows;
  }
}

/** What each kind of support request must name. */
@Injectable({ providedIn: 'root' })
export class CamposObligatoriosCaseDataService extends CaseRuleStore {
  readonly setMandatoryFields = this.set;
  readonly getMandatoryFieldsByGroup = this.ofGroup;
}

/** What the user is told about each kind of support request. */
@Injectable({ providedIn: 'root' })
export class TextoAyudaDataService extends CaseRuleStore {
  readonly setTexts = this.set;
  readonly getHelpTextsByGroup = this.ofGroup;
}
