import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonCheckbox } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { SendPlanModalComponent } from '../../../../components/accounts/send-plan-modal/send-plan-modal.component';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { btnSpinnerAcceder, flcDerVerde, iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { TradeCondition } from '../../../../models/trade-condition';
import { lookup } from '../../../../services/data/lookup';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { FollowUpService } from '../../../../services/saving/follow-up.service';
import { SavingService } from '../../../../services/saving/saving.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { withSelection } from '../../../../services/utils/lists';
import { once } from '../../../../services/utils/once';
import { labelsOrValues } from '../../../../services/utils/picklists';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import {
  ConditionDraftsService,
  newDraftKey,
} from '../account-trade-conditions-details/condition-drafts.service';
import { sendingTo, type Sending } from './sending';

const typeOf = (own: boolean) => (own ? 'Propia' : 'Competencia');

/**
 * "Condiciones Comerciales": trade conditions, such as discounts, that the brewer has agreed with a point of
 * sale or that a competitor offers it. The org emails every condition that Velmo marks as sent.
 */
@Component({
  selector: 'page-account-trade-conditions',
  templateUrl: 'account-trade-conditions.page.html',
  styleUrl: 'account-trade-conditions.page.css',
  imports: [IconButtonComponent, IonButton, IonCheckbox, NgTemplateOutlet, TranslatePipe],
})
export class AccountTradeConditionsPage {
  readonly account = input.required<Account>();

  protected readonly drafts = inject(ConditionDraftsService);
  private readonly conditions = inject(TradeConditionDataService);
  private readonly details = inject(AccountDetailsService);
  private readonly followUps = inject(FollowUpService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly saving = inject(SavingService);

  protected readonly pictures = { btnSpinnerAcceder, flcDerVerde, iconCruzVerde };
  private readonly envaseSelect = this.picklist('Tipo_de_Envase__c');
  private readonly marcaSelect = this.picklist('Marca__c');
  private readonly materialSelect = this.picklist('Material_Descripcion__c');

  private readonly tradeConditions = lookup(() =>
    this.conditions.getTradeConditionsByAccountId(this.account().Id),
  );
  protected readonly ownConditions = computed(() => this.conditionsOfType(typeOf(true)));
  protected readonly competitorConditions = computed(() => this.conditionsOfType(typeOf(false)));
  /** Whether the user is selecting conditions to email. */
  protected readonly sendElements = signal(false);
  protected readonly tradeConditionsToSend = signal<ReadonlySet<string>>(new Set());
  /** Fields of the last email if the org has not accepted all of its conditions. A retry uses them again. */
  private unfinishedSending?: Sending;

  /** Whether the user has typed something for a new condition and not saved it yet. */
  protected hasDraft(own: boolean): boolean {
    return this.drafts.hasChanges(newDraftKey(this.account().Id, typeOf(own)));
  }

  protected goToTradeConditionDetail(own: boolean, condition?: TradeCondition): void {
    this.details.tradeCondition = condition ?? this.newCondition(own);
    this.details.tradeEditMode = !!condition;
    this.details.optVolume.set(VolumePage.TradeConditionDetails);
  }

  protected setSendMode(isOn: boolean): void {
    this.setSelection(new Set());
    this.sendElements.set(isOn);
  }

  protected toggleSelection({ Id }: TradeCondition, isSelected: boolean): void {
    this.setSelection(withSelection(this.tradeConditionsToSend(), [Id], isSelected));
  }

  /** Emails the selected conditions. Conditions that the org rejects stay selected. */
  protected sent(): Promise<void> {
    return once(this, async () => {
      const selectedConditions = this.ownConditions().filter(({ Id }) =>
        this.tradeConditionsToSend().has(Id),
      );
      if (!selectedConditions.length)
        return this.notifications.showToast('Debe seleccionar al menos una condición comercial');
      const email = await this.notifications.openModal(SendPlanModalComponent, {
        page: 'condicion',
        email: this.unfinishedSending?.Cc__c ?? '',
      });
      if (!email) return;
      const sending = sendingTo(email, selectedConditions.length, this.unfinishedSending);
      if (!(await this.send(selectedConditions, sending))) {
        this.unfinishedSending = sending;
        return;
      }
      this.setSendMode(false);
      await this.notifications.showToast('Condición comercial enviada correctamente');
    });
  }

  /** Returns the texts by which the user recognises a trade condition: pack, brand and pack format. */
  protected cellsOf(condition: TradeCondition): string[] {
    return condition.Tipo__c === 'Propia'
      ? [
          labelsOrValues(condition.Tipo_de_Envase__c, this.envaseSelect()),
          labelsOrValues(condition.Marca__c, this.marcaSelect()),
          labelsOrValues(condition.Material_Descripcion__c, this.materialSelect()),
        ]
      : [
          condition.Tipo_de_Envase_Texto__c,
          condition.Marca_Texto__c,
          condition.Material_Descripcion_Texto__c,
        ];
  }

  /**
   * Marks the conditions as sent. If the user declines a retry, the rejected changes are discarded, so that
   * they aren't listed as unsaved work.
   */
  private async send(selectedConditions: TradeCondition[], sending: Sending): Promise<boolean> {
    const isSent = await this.followUps.save(
      'Enviando…',
      selectedConditions.map((condition) => ({
        task: 'enviar las condiciones que siguen marcadas',
        save: async (task) => {
          const isSent = await this.saving.update(this.conditions, condition, sending, task, {
            withUnchangedFields: true,
          });
          if (isSent)
            this.tradeConditionsToSend.update((ids) => withSelection(ids, [condition.Id], false));
          return isSent;
        },
      })),
    );
    for (const condition of selectedConditions)
      this.saving.discardRejected(this.conditions, condition, sending);
    return isSent;
  }

  /**
   * Changes which conditions are selected for emailing. The next email is then a new one, even if the
   * previous one has failed.
   */
  private setSelection(ids: ReadonlySet<string>): void {
    this.unfinishedSending = undefined;
    this.tradeConditionsToSend.set(ids);
  }

  private newCondition(own: boolean): TradeCondition {
    return Object.assign(this.conditions.create(), {
      Cuenta__c: this.account().Id,
      Estado_envio__c: '3',
      Tipo__c: typeOf(own),
    });
  }

  private conditionsOfType(type: string): TradeCondition[] {
    return this.tradeConditions().filter(({ Tipo__c }) => Tipo__c === type);
  }

  private picklist(field: keyof TradeCondition) {
    return this.picklists.of(this.conditions.apiName, field);
  }
}
