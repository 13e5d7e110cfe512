import { Injectable } from '@angular/core';
import { CaseRuleStore } from './case-rule-store';

/** In-memory store of the help texts for each kind of support request. */
@Injectable({ providedIn: 'root' })
export class TextoAyudaDataService extends CaseRuleStore {
  readonly setTexts = this.set;
  readonly getHelpTextsByGroup = this.ofGroup;
}
