import { inject, Injectable, type OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { startWith } from 'rxjs';
import type { TradeCondition } from '../../../../models/trade-condition';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { SavingService } from '../../../../services/saving/saving.service';
import { AccountDetailsService } from '../../account-details.service';
import type { Sending } from '../account-trade-conditions/sending';
import { ConditionDraftsService, newDraftKey } from './condition-drafts.service';
import { ConditionDraft } from './condition-draft';

const task = 'guardar la condición comercial';

/**
 * Edits and saves the trade condition that is open in the form. The list of conditions stores it in
 * `AccountDetailsService.tradeCondition` before it opens the form.
 */
@Injectable()
export class EditedConditionService implements OnDestroy {
  private readonly drafts = inject(ConditionDraftsService);
  private readonly conditions = inject(TradeConditionDataService);
  private readonly details = inject(AccountDetailsService);
  private readonly saving = inject(SavingService);

  /** Condition as it was before the user changed it in the form. */
  stored = this.details.tradeCondition!;
  private isNew = !this.details.tradeEditMode;
  private draft = this.openDraft();

  constructor() {
    this.details.pageEntered
      .pipe(startWith(undefined), takeUntilDestroyed())
      .subscribe(() => void this.refresh().catch(console.error));
  }

  ngOnDestroy(): void {
    this.drafts.discardUnchanged(this.key);
  }

  /** Copy of the condition that the user edits. */
  get condition(): TradeCondition {
    return this.draft.condition;
  }

  get hasChanges(): boolean {
    return this.draft.hasChanges();
  }

  /** Whether a colleague has deleted the condition. The user was told about it when they tried to save. */
  get isDeleted(): boolean {
    return this.conditions.wasDeleted(this.stored.Id);
  }

  /** Removes the draft, either because it was saved or because the user has discarded it. */
  endDraft(): void {
    this.saving.discardRejected(this.conditions, this.condition);
    this.drafts.end(this.key);
  }

  /** See `SavingService.assignIdIfCreated`. */
  assignIdIfCreated(): Promise<boolean> {
    return this.saving.assignIdIfCreated(this.conditions, this.condition);
  }

  /** Saves the condition. If `sending` is set, the org also emails the condition. */
  save(sending?: Sending): Promise<boolean> {
    return this.isNew ? this.create(sending) : this.update(sending);
  }

  /**
   * Creates the condition, and makes the org email it only with a second request. If a lost response leads to
   * a duplicate of the condition, the duplicate is therefore not emailed. Later saves update the created
   * condition.
   */
  private async create(sending?: Sending): Promise<boolean> {
    const created = this.condition;
    if (!(await this.saving.create(this.conditions, created, task))) return false;
    this.endDraft();
    this.stored = created;
    this.isNew = false;
    this.draft = this.openDraft();
    // If emailing fails and the user reopens the form later, the form must show the created condition instead
    // of a new one.
    this.details.tradeCondition = created;
    this.details.tradeEditMode = true;
    return this.update(sending);
  }

  private async update(sending?: Sending): Promise<boolean> {
    const { conditions, condition, saving } = this;
    const isSaved = await saving.update(conditions, condition, this.draft.fields(), task);
    if (!isSaved || !sending) return isSaved;
    return saving.update(conditions, condition, sending, 'enviar la condición comercial', {
      withUnchangedFields: true,
    });
  }

  /** Shows what colleagues have changed since the sign-in, except in fields that the user has changed too. */
  private async refresh(): Promise<void> {
    if (this.isNew) return;
    await this.conditions.refreshRecord(this.stored.Id);
    this.draft.refresh(this.stored);
  }

  private openDraft(): ConditionDraft {
    return this.drafts.of(this.key, () => new ConditionDraft(this.stored));
  }

  private get key(): string {
    const { Id, Cuenta__c, Tipo__c } = this.stored;
    return this.isNew ? newDraftKey(Cuenta__c, Tipo__c) : Id;
  }
}
