import { Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { RowStore } from './row-store';

@Injectable()
export abstract class CaseRuleStore extends RowStore {
  /** Returns the rules for one group of support requests, or for all groups if none is given. */
  protected ofGroup(group?: string): Row[] {
    return group ? this.where('Velmo_fld_grupo__c', group) : this.rows;
  }
}
