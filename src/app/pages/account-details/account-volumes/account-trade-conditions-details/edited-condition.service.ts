import { inject, Injectable, type OnDestroy } from '@angular/core';
import type { TradeCondition } from '../../../../models/trade-condition';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { SavingService } from '../../../../services/saving/saving.service';
import { AccountDetailsService } from '../../account-details.service';
import type { Sending } from '../account-trade-conditions/sending';
import { BegunConditionsService, keyOfNew } from './begun-conditions.service';
import { ConditionForm } from './condition-form';

const task = 'guardar la condición comercial';

/** The condition that is open in the form, and its way into the org. The list of conditions says which it is. */
@Injectable()
export class EditedConditionService implements OnDestroy {
  private readonly begun = inject(BegunConditionsService);
  private readonly conditions = inject(TradeConditionDataService);
  private readonly details = inject(AccountDetailsService);
  private readonly saving = inject(SavingService);

  /** As it is in the org; a new one is not there yet. */
  stored = this.details.tradeCondition!;
  private isNew = !this.details.tradeEditMode;
  private form = this.begunForm();

  ngOnDestroy(): void {
    this.begun.endUnchanged(this.key);
  }

  /** The user edits it here. */
  get condition(): TradeCondition {
    return this.form.condition;
  }

  get isWritten(): boolean {
    return this.form.isWritten();
  }

  /** A colleague has deleted the condition. The user was told when saving it. */
  get isDeleted(): boolean {
    return !this.isNew && !this.conditions.findAlive(this.stored.Id);
  }

  /** The org has what was typed, or the user does not want it any more. */
  end(): void {
    this.saving.giveUp(this.conditions, this.condition);
    this.begun.end(this.key);
  }

  /** With a sending, the org mails it too. */
  save(sending?: Sending): Promise<boolean> {
    return this.isNew ? this.create(sending) : this.update(sending);
  }

  /**
   * It is sent once the org has it: a creation whose answer is lost can reach the org twice, and would be mailed
   * twice. From then on the form changes what is there.
   */
  private async create(sending?: Sending): Promise<boolean> {
    const created = this.condition;
    if (!(await this.saving.create(this.conditions, created, task))) return false;
    this.end();
    this.stored = created;
    this.isNew = false;
    this.form = this.begunForm();
    // The user can look at another page of the account before the sending succeeds, and come back to this form.
    this.details.tradeCondition = created;
    this.details.tradeEditMode = true;
    return this.update(sending);
  }

  private async update(sending?: Sending): Promise<boolean> {
    const { conditions, condition, saving } = this;
    const isSaved = await saving.update(conditions, condition, this.form.fields(), task);
    if (!isSaved || !sending) return isSaved;
    return saving.update(conditions, condition, sending, 'enviar la condición comercial', {
      isStep: true,
    });
  }

  private begunForm(): ConditionForm {
    return this.begun.of(this.key, () => new ConditionForm(this.stored));
  }

  private get key(): string {
    const { Id, Cuenta__c, Tipo__c } = this.stored;
    return this.isNew ? keyOfNew(Cuenta__c, Tipo__c) : Id;
  }
}
