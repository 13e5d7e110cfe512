import { Injectable } from '@angular/core';
import { CaseRuleStore } from './case-rule-store';

/** In-memory store of the mandatory fields for each kind of support request. */
@Injectable({ providedIn: 'root' })
export class CamposObligatoriosCaseDataService extends CaseRuleStore {
  readonly setMandatoryFields = this.set;
  readonly getMandatoryFieldsByGroup = this.ofGroup;
}
