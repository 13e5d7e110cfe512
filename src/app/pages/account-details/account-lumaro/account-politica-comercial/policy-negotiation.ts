import { computed, inject, signal } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import {
  isIn,
  isSameLine,
  linesToRequest,
  linesToSave,
  withAdded,
} from '../../../../services/programme/policy/policy-lines';
import {
  PoliticaComercialService,
  savingPolicies,
  type Policy,
} from '../../../../services/programme/politica-comercial.service';
import type { Reading } from '../../../../services/programme/reading';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { HeldInOrg } from '../held-in-org';
import { NegotiatedPolicies } from './negotiated-policies';
import { isUnsaved, withUnsaved } from './unsaved-lines';

/** The commercial policy of a point of sale, as the org has it and as the user has changed it. */
export class PolicyNegotiation extends HeldInOrg<Policy> {
  protected readonly data = inject(PoliticaComercialService);
  private readonly negotiated = inject(NegotiatedPolicies);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  private readonly unsaved = computed(() => this.negotiated.of(this.id()));
  readonly isUnsaved = computed(() => isUnsaved(this.unsaved()));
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
    const held = this.heldLines();
    // What the user has changed back is as the org has it.
    const asHeld = (line: PoliticaComercialSF) =>
      held.find((one) => one.Id === line.Id && isSameLine(one, line)) ?? line;
    this.negotiated.note(this.id(), { held, lines: lines.map(asHeld) });
  }

  add(line: PoliticaComercialSF): void {
    this.change(withAdded(this.lines(), line, this.heldLines()));
  }

  save(): Promise<void> {
    return this.whileBusy(() => this.send('0', linesToSave));
  }

  /** Whether there is something to ask for. */
  mayRequest(): boolean {
    return !!this.toSend(linesToRequest).length;
  }

  requestApproval(comment: string): Promise<void> {
    return this.whileBusy(() => this.send('1', linesToRequest, comment));
  }

  /** The user asks for nothing after all. */
  forgetComment(): void {
    const { comment } = this.unsaved();
    if (comment) this.negotiated.forget(this.id(), { comment });
  }

  private heldLines(): PoliticaComercialSF[] {
    return this.unsaved().held ?? this.held.value()?.lines ?? [];
  }

  /** What the org has as well does not go there again. Who has left the page shows no lines any more, but has sent them. */
  private toSend(linesOf: typeof linesToSave): PoliticaComercialSF[] {
    const held = this.heldLines();
    return linesOf(this.unsaved().lines ?? this.lines()).filter((line) => !held.includes(line));
  }

  private async whileBusy(send: () => Promise<void>): Promise<void> {
    this.isSending.set(true);
    await send().finally(() => this.isSending.set(false));
  }

  private async send(...request: Parameters<typeof this.sendChanged>): Promise<void> {
    const accountId = this.id();
    const outcome = await this.stores.whileSaving(() => this.sendChanged(...request));
    if (outcome === 'unseen')
      await this.notifications.showAlertAceptar(
        'Aviso',
        'Algunas condiciones han cambiado desde que las abrió. Revíselas y solicítelas de nuevo.',
      );
    if (outcome === 'unchanged') await this.notifications.showToast('No hay cambios que guardar.');
    if (outcome !== 'saved' && outcome !== 'overtaken') return;

    const lines = this.lines();
    // What was sent is what the org has, until it has been read again.
    this.held.update((held) => held && { ...held, lines });
    this.negotiated.forget(accountId);
    if (outcome === 'saved') await this.data.tellSaved();
    this.held.reload();
  }

  /** Others may have saved something since the lines were read: they are read again first. */
  private async sendChanged(
    tipo: '0' | '1',
    linesOf: typeof linesToSave,
    comment = '',
  ): Promise<'saved' | 'unchanged' | 'unseen' | 'overtaken' | 'failed'> {
    const accountId = this.id();
    const wanted = this.toSend(linesOf);
    const isRead = await this.readAgain(savingPolicies);
    if (comment) this.negotiated.note(accountId, { comment });
    if (!isRead) return 'failed';

    const changed = this.toSend(linesOf);
    if (!changed.length) {
      if (!wanted.length) return 'unchanged';
      // It was sent before, and the answer was lost.
      return wanted.every((line) => isIn(this.heldLines(), line)) ? 'saved' : 'overtaken';
    }
    // Nobody asks for what he has not seen: what others negotiate would go with it.
    const isSeen = (line: PoliticaComercialSF) => wanted.some((one) => isSameLine(one, line));
    if (tipo === '1' && !changed.every(isSeen)) return 'unseen';

    const { sent = [] } = this.unsaved();
    const added = changed.filter(({ Id }) => !Id);
    this.negotiated.note(accountId, { sent: [...sent, ...added] });
    return (await this.data.guardarListadoPoliticas(accountId, changed, comment, tipo))
      ? 'saved'
      : 'failed';
  }

  protected async read(accountId: string, reading: Reading): Promise<Policy | undefined> {
    const policy = await this.data.getPoliticaComercial(accountId, reading);
    if (!policy) return undefined;
    const { held, lines, sent } = this.negotiated.of(accountId);
    const own = { held: policy.lines, lines: policy.lines };
    if (held && lines) {
      const unsaved = withUnsaved(policy.lines, { held, lines, sent });
      own.lines = unsaved.lines;
      if (unsaved.isOvertaken)
        void this.notifications.showAlertAceptar(
          'Aviso',
          'Una condición que usted había cambiado ya está negociada de otra forma. Se muestra la actual.',
        );
    }
    if (isUnsaved(own)) this.negotiated.note(accountId, own);
    // What the org has as well is not waiting to be saved, nor is a comment on what was asked for.
    else if (linesToRequest(own.lines).every((line) => own.lines.includes(line)))
      this.negotiated.forget(accountId);
    else this.negotiated.forget(accountId, { held, lines, sent });
    return policy;
  }
}
