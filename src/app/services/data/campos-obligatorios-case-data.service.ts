import { Injectable } from '@angular/core';
import { CaseRuleStore } from './case-rule-store';

/** What each kind of support request must name. */
@Injectable({ providedIn: 'root' })
export class CamposObligatoriosCaseDataService extends CaseRuleStore {
  readonly setMandatoryFields = this.set;
  readonly getMandatoryFieldsByGroup = this.ofGroup;
}
