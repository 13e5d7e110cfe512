import { computed, inject, signal } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import {
  PoliticaComercialService,
  type Policy,
} from '../../../../services/data/politica-comercial.service';
import { NotificationsService } from '../../../../services/notifications.service';
import { linesToRequest, linesToSave } from '../../../../services/policy/policy-lines';
import { HeldInOrg } from '../held-in-org';
import { NegotiatedPolicies } from './negotiated-policies';
import { withUnsaved } from './unsaved-lines';

/** The commercial policy of a point of sale, as the org has it and as the user has changed it. */
export class PolicyNegotiation extends HeldInOrg<Policy> {
  protected readonly data = inject(PoliticaComercialService);
  private readonly negotiated = inject(NegotiatedPolicies);
  private readonly notifications = inject(NotificationsService);

  private readonly unsaved = computed(() => this.negotiated.of(this.id()));
  readonly isUnsaved = computed(() => !!this.unsaved().lines);
  /** That of a request that has failed. */
  readonly comment = computed(() => this.unsaved().comment ?? '');
  /** Of every format, and those that the user has deleted too. */
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? (this.unsaved().lines ?? held.lines) : [];
  });
  readonly distributors = computed(() => this.held.value()?.distribuidores ?? []);

  private readonly isSending = signal(false);
  /** Other lines are about to take the place of those on show: what is done to these would be lost. */
  readonly isBusy = computed(() => this.isSending() || this.held.isLoading());

  change(lines: PoliticaComercialSF[]): void {
    if (lines === this.lines()) return;
    const { held = this.held.value()?.lines } = this.unsaved();
    this.negotiated.note(this.id(), { held, lines });
  }

  save(): Promise<void> {
    return this.whileBusy(() => this.send('0', linesToSave));
  }

  requestApproval(comment: string): Promise<void> {
    this.negotiated.note(this.id(), { comment });
    return this.whileBusy(() => this.send('1', linesToRequest, comment));
  }

  private async whileBusy(send: () => Promise<void>): Promise<void> {
    this.isSending.set(true);
    await send().finally(() => this.isSending.set(false));
  }

  private async send(tipo: '0' | '1', linesOf: typeof linesToSave, comment = ''): Promise<void> {
    if (this.isOutdated() && !(await this.readAgain())) return;
    const accountId = this.id();
    const lines = this.lines();
    if (!(await this.data.guardarListadoPoliticas(accountId, linesOf(lines), comment, tipo)))
      return;
    // What was sent is what the org has, until it has been read again.
    this.held.update((held) => held && { ...held, lines });
    this.negotiated.forget(accountId);
    this.held.reload();
  }

  protected async read(accountId: string, left?: AbortSignal): Promise<Policy | undefined> {
    const policy = await this.data.getPoliticaComercial(accountId, left);
    if (!policy) return undefined;
    const { held, lines } = this.negotiated.of(accountId);
    if (!held || !lines) return policy;
    const unsaved = withUnsaved(policy.lines, { held, lines });
    if (unsaved.isOvertaken)
      void this.notifications.showAlertAceptar(
        'Aviso',
        'Una política que había cambiado ya se ha tramitado con otras condiciones. Se muestran las actuales.',
      );
    // What the org has as well is not waiting to be saved.
    if (unsaved.lines.every((line) => policy.lines.includes(line)))
      this.negotiated.forget(accountId);
    else this.negotiated.note(accountId, { held: policy.lines, lines: unsaved.lines });
    return policy;
  }
}
