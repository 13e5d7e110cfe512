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
import type { ReadOptions } from '../../../../services/programme/read-options';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { OrgResource } from '../org-resource';
import { PolicyDrafts } from './policy-drafts';
import { isUnsaved, mergeUnsavedLines } from './unsaved-lines';

/** Commercial policy of a point of sale: the org's lines with the user's unsaved changes. */
export class PolicyNegotiation extends OrgResource<Policy> {
  protected readonly data = inject(PoliticaComercialService);
  private readonly negotiated = inject(PolicyDrafts);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  private readonly unsaved = computed(() => this.negotiated.of(this.id()));
  readonly isUnsaved = computed(() => isUnsaved(this.unsaved()));
  /** Comment of the last approval request if it has failed, otherwise empty. */
  readonly comment = computed(() => this.unsaved().comment ?? '');
  /** Lines of all formats, including those that the user has deleted. */
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? (this.unsaved().lines ?? held.lines) : [];
  });
  readonly distributors = computed(() => this.held.value()?.distribuidores ?? []);

  private readonly isSending = signal(false);
  /** Whether the lines are being saved or downloaded. Changes made meanwhile would be lost. */
  readonly isBusy = computed(() => this.isSending() || this.held.isLoading());

  change(lines: PoliticaComercialSF[]): void {
    if (lines === this.lines()) return;
    const held = this.orgLines();
    // A line changed back to its original values needs no update.
    const orgLineIfSame = (line: PoliticaComercialSF) =>
      held.find((one) => one.Id === line.Id && isSameLine(one, line)) ?? line;
    this.negotiated.note(this.id(), { held, lines: lines.map(orgLineIfSame) });
  }

  add(line: PoliticaComercialSF): void {
    this.change(withAdded(this.lines(), line, this.orgLines()));
  }

  save(): Promise<void> {
    return this.whileBusy(() => this.send('0', linesToSave));
  }

  /** Whether there are lines that need approval. */
  hasLinesToRequest(): boolean {
    return !!this.linesToSend(linesToRequest).length;
  }

  requestApproval(comment: string): Promise<void> {
    return this.whileBusy(() => this.send('1', linesToRequest, comment));
  }

  /** Discards the comment after the user has cancelled the approval request. */
  forgetComment(): void {
    const { comment } = this.unsaved();
    if (comment) this.negotiated.forget(this.id(), { comment });
  }

  private orgLines(): PoliticaComercialSF[] {
    return this.unsaved().held ?? this.held.value()?.lines ?? [];
  }

  /**
   * Returns the lines that differ from the org's. Takes them from the draft if there is one, because `lines`
   * is empty once the user has left the page.
   */
  private linesToSend(linesOf: typeof linesToSave): PoliticaComercialSF[] {
    const held = this.orgLines();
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
    // The sent lines count as the org's until they have been read again.
    this.held.update((held) => held && { ...held, lines });
    this.negotiated.forget(accountId);
    if (outcome === 'saved') await this.data.tellSaved();
    this.held.reload();
  }

  /** Reads the lines again, because a colleague may have changed them, and then sends those that differ. */
  private async sendChanged(
    tipo: '0' | '1',
    linesOf: typeof linesToSave,
    comment = '',
  ): Promise<'saved' | 'unchanged' | 'unseen' | 'overtaken' | 'failed'> {
    const accountId = this.id();
    const wanted = this.linesToSend(linesOf);
    const isRead = await this.readAgain(savingPolicies);
    if (comment) this.negotiated.note(accountId, { comment });
    if (!isRead) return 'failed';

    const changed = this.linesToSend(linesOf);
    if (!changed.length) {
      if (!wanted.length) return 'unchanged';
      // An earlier save has succeeded although its response was lost, or a colleague has changed the lines.
      return wanted.every((line) => isIn(this.orgLines(), line)) ? 'saved' : 'overtaken';
    }
    // A request includes colleagues' open lines, so the user must have seen all of them.
    const isSeen = (line: PoliticaComercialSF) => wanted.some((one) => isSameLine(one, line));
    if (tipo === '1' && !changed.every(isSeen)) return 'unseen';

    const { sent = [] } = this.unsaved();
    const added = changed.filter(({ Id }) => !Id);
    this.negotiated.note(accountId, { sent: [...sent, ...added] });
    return (await this.data.guardarListadoPoliticas(accountId, changed, comment, tipo))
      ? 'saved'
      : 'failed';
  }

  protected async read(accountId: string, reading: ReadOptions): Promise<Policy | undefined> {
    const policy = await this.data.getPoliticaComercial(accountId, reading);
    if (!policy) return undefined;
    const { held, lines, sent } = this.negotiated.of(accountId);
    const own = { held: policy.lines, lines: policy.lines };
    if (held && lines) {
      const unsaved = mergeUnsavedLines(policy.lines, { held, lines, sent });
      own.lines = unsaved.lines;
      if (unsaved.hasConflict)
        void this.notifications.showAlertAceptar(
          'Aviso',
          'Una condición que usted había cambiado ya está negociada de otra forma. Se muestra la actual.',
        );
    }
    if (isUnsaved(own)) this.negotiated.note(accountId, own);
    // Nothing is unsaved. The comment is only kept while there are lines that still need approval.
    else if (linesToRequest(own.lines).every((line) => own.lines.includes(line)))
      this.negotiated.forget(accountId);
    else this.negotiated.forget(accountId, { held, lines, sent });
    return policy;
  }
}
