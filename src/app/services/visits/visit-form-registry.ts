import { Injectable } from '@angular/core';
import type { Event } from '../../models/event';
import type { ClosingState } from './visit-closing/closing-rules';

/** Part of a visit's page in which the user can type, such as its checklist. */
interface OpenForm {
  /**
   * Saves what the user has typed about a visit, because it can't be saved any more once the visit has the
   * given state. Returns false if the org has not accepted it. Passes the failure to `showError` or, without
   * this function, tells the user itself.
   */
  saveUnsavedInput?(visit: Event, state: ClosingState, showError?: ShowError): Promise<boolean>;
  /**
   * Returns a message for the user if the input is invalid, or if only the user can save it. Otherwise returns
   * undefined.
   */
  findValidationError?(visit: Event): string | undefined;
}

type ShowError = (failure: unknown) => unknown;

/** Everything that the user can type about a visit. When the visit is closed, unsaved input is saved first. */
@Injectable({ providedIn: 'root' })
export class VisitFormRegistry {
  private readonly forms: OpenForm[] = [];

  register(form: OpenForm): void {
    this.forms.push(form);
  }

  /** Returns the first message about input that the user has to correct or save before closing the visit. */
  findValidationError(visit: Event): string | undefined {
    for (const form of this.forms) {
      const error = form.findValidationError?.(visit);
      if (error) return error;
    }
    return undefined;
  }

  async saveUnsavedInput(
    visit: Event,
    state: ClosingState,
    showError?: ShowError,
  ): Promise<boolean> {
    const saved = await Promise.all(
      this.forms.map((form) => form.saveUnsavedInput?.(visit, state, showError) ?? true),
    );
    return saved.every(Boolean);
  }
}
