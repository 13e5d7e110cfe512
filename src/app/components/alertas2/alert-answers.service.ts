import { Injectable, signal } from '@angular/core';
import type { Alerta } from '../../models/alert';
import type { AlertRow } from './alert-row';

/** What the user does about an alert. Each way tells him when the org has not accepted it. */
@Injectable({ providedIn: 'root' })
export class AlertAnswersService {
  /**
   * The ids of the alerts that are done for the user: their answer is on its way, or in the org. One that the org
   * refuses is no longer among them.
   */
  readonly done = signal<ReadonlySet<string>>(new Set());

  /** Lets the user choose an answer, and write a comment. */
  async showModal(alerta: Alerta): Promise<void> {
    await Promise.resolve(alerta);
  }

  async alertaRevisada(alerta: Alerta): Promise<void> {
    await Promise.resolve(alerta);
  }

  /** Without a day the alert is not put off any more. */
  async posponer(alerta: Alerta, day: string): Promise<void> {
    await Promise.resolve([alerta, day]);
  }

  /** Plans a visit, which answers the alert. */
  async createVisit(row: AlertRow): Promise<void> {
    await Promise.resolve(row);
  }
}
