import { Injectable } from '@angular/core';
import type { Event } from '../../models/event';

interface OpenForm {
  /** Sends the user's unsaved input in the form. Returns false if the org has not accepted it. */
  saveUnsavedInput(visit: Event): Promise<boolean>;
  /** Returns a message for the user if the input is invalid, otherwise undefined. */
  findValidationError?(visit: Event): string | undefined;
}

/**
 * Forms about a visit, such as its checklist, which the org stores separately from the visit. When a visit is
 * closed, their unsaved input is saved first.
 */
@Injectable({ providedIn: 'root' })
export class VisitFormRegistry {
  private readonly forms: OpenForm[] = [];

  register(form: OpenForm): void {
    this.forms.push(form);
  }

  /**
   * Returns a message about the first mistake in the forms that the user has to correct before they can be
   * saved.
   */
  findValidationError(visit: Event): string | undefined {
    for (const form of this.forms) {
      const error = form.findValidationError?.(visit);
      if (error) return error;
    }
    return undefined;
  }

  async saveUnsavedInput(visit: Event): Promise<boolean> {
    for (const form of this.forms) if (!(await form.saveUnsavedInput(visit))) return false;
    return true;
  }
}
