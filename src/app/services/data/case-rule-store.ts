import { Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { RowStore } from './row-store';

@Injectable()
export abstract class CaseRuleStore extends RowStore {
  /**
   * Returns the rules, such as mandatory fields, for one group of support requests or, without a group, for
   * all.
   */
  protected ofGroup(group?: string): Row[] {
    return group ? this.where('Velmo_fld_grupo__c', group) : this.rows;
  }
}
