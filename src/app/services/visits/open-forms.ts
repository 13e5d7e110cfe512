import { Injectable } from '@angular/core';
import type { Event } from '../../models/event';

interface OpenForm {
  /** Sends what was typed over the visit's form, and tells whether the org has it. */
  saveTyped(visit: Event): Promise<boolean>;
  /** Why it could not be sent as it is, in words for the user. */
  mistakeBefore?(visit: Event): string | undefined;
}

/** Every form about visits that the org keeps apart from them. */
@Injectable({ providedIn: 'root' })
export class OpenForms {
  private readonly forms: OpenForm[] = [];

  register(form: OpenForm): void {
    this.forms.push(form);
  }

  /** The first thing that the user has to correct before all can be saved. */
  mistakeBefore(visit: Event): string | undefined {
    for (const form of this.forms) {
      const mistake = form.mistakeBefore?.(visit);
      if (mistake) return mistake;
    }
    return undefined;
  }

  async saveTyped(visit: Event): Promise<boolean> {
    for (const form of this.forms) if (!(await form.saveTyped(visit))) return false;
    return true;
  }
}
