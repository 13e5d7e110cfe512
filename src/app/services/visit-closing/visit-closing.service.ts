import { inject, Injectable } from '@angular/core';
import { VisitEditsService } from '../visit-edits.service';
import { ClosingCheckService } from './closing-check.service';
import type { ClosingRules, ClosingState } from './closing-rules';

/** Finishes or annuls a visit. */
@Injectable({ providedIn: 'root' })
export class VisitClosingService {
  private readonly check = inject(ClosingCheckService);
  private readonly edits = inject(VisitEditsService);

  /** Tells whether the org has it closed. */
  async close(id: string, state: ClosingState, rules: ClosingRules): Promise<boolean> {
    const visit = this.edits.visit(id)!;
    return !(await this.check.obstacleTo(state, visit, rules));
  }
}
