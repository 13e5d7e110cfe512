import { Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { RowStore } from './row-store';

@Injectable()
export abstract class CaseRuleStore extends RowStore {
  /**
   * Returns rules for support requests, such as their mandatory fields. Each rule belongs to a group of
   * support requests. Without `group`, returns the rules of all groups.
   */
  protected ofGroup(group?: string): Row[] {
    return group ? this.where('Velmo_fld_grupo__c', group) : this.rows;
  }
}
