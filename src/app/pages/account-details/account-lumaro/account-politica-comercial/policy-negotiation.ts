import { computed, inject, signal } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import {
  isSavedIn,
  isSameLine,
  linesToRequest,
  linesToSave,
  withAdded,
} from '../../../../services/programme/policy/policy-lines';
import {
  PoliticaComercialService,
  savePoliciesTask,
  type Policy,
} from '../../../../services/programme/politica-comercial.service';
import type { ReadOptions } from '../../../../services/programme/read-options';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { OrgResource } from '../org-resource';
import { PolicyDrafts } from './policy-drafts';
import { isUnsaved, mergeUnsavedLines } from './unsaved-lines';

/** Commercial policy of a point of sale: the org's policy lines with the user's unsaved changes. */
export class PolicyNegotiation extends OrgResource<Policy> {
  protected readonly service = inject(PoliticaComercialService);
  private readonly drafts = inject(PolicyDrafts);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  private readonly draft = computed(() => this.drafts.of(this.id()));
  readonly isUnsaved = computed(() => isUnsaved(this.draft()));
  /** Comment that the user has typed for an approval request, if the request has failed. Otherwise empty. */
  readonly comment = computed(() => this.draft().comment ?? '');
  /** Policy lines of all pack formats, including lines that the user has deleted. */
  readonly lines = computed(() => {
    const policy = this.orgData.value();
    return policy ? (this.draft().lines ?? policy.lines) : [];
  });
  readonly distributors = computed(() => this.orgData.value()?.distribuidores ?? []);

  private readonly isSending = signal(false);
  /**
   * Whether the policy is being saved or downloaded. The page is locked meanwhile, because new changes would
   * be lost.
   */
  readonly isBusy = computed(() => this.isSending() || this.orgData.isLoading());

  change(lines: PoliticaComercialSF[]): void {
    if (lines === this.lines()) return;
    const orgLines = this.orgLines();
    // A line counts as changed if it is not the same object as the org's line. If the user has changed a line
    // back to its original values, replace it with the org's object.
    const orgLineIfSame = (line: PoliticaComercialSF) =>
      orgLines.find((one) => one.Id === line.Id && isSameLine(one, line)) ?? line;
    this.drafts.update(this.id(), { originalLines: orgLines, lines: lines.map(orgLineIfSame) });
  }

  add(line: PoliticaComercialSF): void {
    this.change(withAdded(this.lines(), line, this.orgLines()));
  }

  save(): Promise<void> {
    return this.whileBusy(() => this.send('0', linesToSave));
  }

  /** Whether the policy has lines for which the user can request approval. */
  hasLinesToRequest(): boolean {
    return !!this.linesToSend(linesToRequest).length;
  }

  requestApproval(comment: string): Promise<void> {
    return this.whileBusy(() => this.send('1', linesToRequest, comment));
  }

  /** Discards the comment of an approval request that the user has cancelled. */
  forgetComment(): void {
    const { comment } = this.draft();
    if (comment) this.drafts.forget(this.id(), { comment });
  }

  private orgLines(): PoliticaComercialSF[] {
    return this.draft().originalLines ?? this.orgData.value()?.lines ?? [];
  }

  /**
   * Returns the policy lines that the user has changed and `selectLines` selects. Takes them from the draft
   * if there is one, because `lines` is empty once the user has left the page.
   */
  private linesToSend(selectLines: typeof linesToSave): PoliticaComercialSF[] {
    const orgLines = this.orgLines();
    return selectLines(this.draft().lines ?? this.lines()).filter(
      (line) => !orgLines.includes(line),
    );
  }

  private async whileBusy(send: () => Promise<void>): Promise<void> {
    this.isSending.set(true);
    await send().finally(() => this.isSending.set(false));
  }

  private async send(...request: Parameters<typeof this.sendChangedLines>): Promise<void> {
    const accountId = this.id();
    const outcome = await this.loading.during('Guardando...', () =>
      this.stores.whileSaving(() => this.sendChangedLines(...request)),
    );
    if (outcome === 'unseen')
      await this.notifications.showAlertAceptar(
        'Aviso',
        'Algunas condiciones han cambiado desde que las abrió. Revíselas y solicítelas de nuevo.',
      );
    if (outcome === 'unchanged') await this.notifications.showToast('No hay cambios que guardar.');
    if (outcome !== 'saved' && outcome !== 'overtaken') return;

    const lines = this.lines();
    // Until the policy is downloaded again, assume that the org has exactly the lines that were sent.
    this.orgData.update((policy) => policy && { ...policy, lines });
    this.drafts.forget(accountId);
    if (outcome === 'saved') await this.service.showSavedMessage();
    this.orgData.reload();
  }

  /**
   * Downloads the policy lines again, because a colleague may have changed them. Then sends the lines that
   * differ from the org's.
   */
  private async sendChangedLines(
    tipo: '0' | '1',
    selectLines: typeof linesToSave,
    comment = '',
  ): Promise<'saved' | 'unchanged' | 'unseen' | 'overtaken' | 'failed'> {
    const accountId = this.id();
    const linesBeforeRefresh = this.linesToSend(selectLines);
    const refreshedPolicy = await this.refreshBeforeSave(savePoliciesTask);
    if (comment) this.drafts.update(accountId, { comment });
    if (!refreshedPolicy) return 'failed';

    const changedLines = this.linesToSend(selectLines);
    if (!changedLines.length) {
      if (!linesBeforeRefresh.length) return 'unchanged';
      // The download has shown that there is nothing left to send. Either the org already has the user's
      // changes, because an earlier save has succeeded although its response was lost. Or the changes were
      // discarded, because a colleague has deleted the lines or requested their approval.
      return linesBeforeRefresh.every((line) => isSavedIn(this.orgLines(), line))
        ? 'saved'
        : 'overtaken';
    }
    // An approval request includes the unapproved lines of colleagues, so the user must have seen them first.
    const isSeen = (line: PoliticaComercialSF) =>
      linesBeforeRefresh.some((one) => isSameLine(one, line));
    if (tipo === '1' && !changedLines.every(isSeen)) return 'unseen';

    const { sentLines = [] } = this.draft();
    const newLines = changedLines.filter(({ Id }) => !Id);
    this.drafts.update(accountId, { sentLines: [...sentLines, ...newLines] });
    return (await this.service.guardarListadoPoliticas(accountId, changedLines, comment, tipo))
      ? 'saved'
      : 'failed';
  }

  protected async read(accountId: string, options: ReadOptions): Promise<Policy | undefined> {
    const policy = await this.service.getPoliticaComercial(accountId, options);
    if (!policy) return undefined;
    const { originalLines, lines, sentLines } = this.drafts.of(accountId);
    const updatedDraft = { originalLines: policy.lines, lines: policy.lines };
    if (originalLines && lines) {
      const merged = mergeUnsavedLines(policy.lines, { originalLines, lines, sentLines });
      updatedDraft.lines = merged.lines;
      if (merged.hasConflict)
        void this.notifications.showAlertAceptar(
          'Aviso',
          'Una condición que usted había cambiado ya está negociada de otra forma. Se muestra la actual.',
        );
    }
    if (isUnsaved(updatedDraft)) this.drafts.update(accountId, updatedDraft);
    // If everything is saved, the draft is no longer needed. Only its comment for an approval request is kept
    // while some lines still need approval.
    else if (linesToRequest(updatedDraft.lines).every((line) => updatedDraft.lines.includes(line)))
      this.drafts.forget(accountId);
    else this.drafts.forget(accountId, { originalLines, lines, sentLines });
    return policy;
  }
}
