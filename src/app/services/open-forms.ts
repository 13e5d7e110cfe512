import { Injectable } from '@angular/core';
import type { Event } from '../models/event';

interface OpenForm {
  /** Sends what was typed over the visit's form, and tells whether the org has it. */
  saveTyped(visit: Event): Promise<boolean>;
}

/** Every form about visits that the org keeps apart from them. */
@Injectable({ providedIn: 'root' })
export class OpenForms {
  private readonly forms: OpenForm[] = [];

  register(form: OpenForm): void {
    this.forms.push(form);
  }

  async saveTyped(visit: Event): Promise<boolean> {
    for (const form of this.forms) if (!(await form.saveTyped(visit))) return false;
    return true;
  }
}
