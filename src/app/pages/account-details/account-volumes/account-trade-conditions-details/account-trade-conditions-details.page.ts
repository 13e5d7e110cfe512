import { Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import { GenericInputComponent } from '../../../../components/basics/inputs/generic-input/generic-input.component';
import { ModalComponent } from '../../../../components/basics/modal/modal.component';
import { BackButtonComponent } from '../../../../components/basics/back-button.component';
import type { Account } from '../../../../models/account';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../../services/screen/refused-fields.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { once } from '../../../../services/utils/once';
import { getLabelByMultiPicklistValue } from '../../../../services/utils/picklists';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { sendingTo, type Sending } from '../account-trade-conditions/sending';
import { ProductSelectsComponent } from './product-selects.component';
import { validEndDate, isTradeConditionValid } from './condition-periods';
import { EditedConditionService } from './edited-condition.service';
import { competenceFields, contributionFields, termFields } from './input-fields';
import { ConditionInputsComponent } from './condition-inputs.component';

/** Form for a new or existing trade condition. */
@Component({
  selector: 'page-account-trade-conditions-details',
  templateUrl: 'account-trade-conditions-details.page.html',
  styleUrl: 'account-trade-conditions-details.page.css',
  host: { class: 'full-height' },
  imports: [
    ProductSelectsComponent,
    DateInputComponent,
    GenericInputComponent,
    IonButton,
    TranslatePipe,
    ConditionInputsComponent,
    BackButtonComponent,
  ],
  providers: [EditedConditionService],
})
export class AccountTradeConditionsDetailsPage {
  readonly account = input.required<Account>();

  private readonly conditions = inject(TradeConditionDataService);
  private readonly details = inject(AccountDetailsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly translate = inject(TranslateService);

  protected readonly dates = inject(DateUtilsService);
  protected readonly edited = inject(EditedConditionService);
  protected readonly fields = { competenceFields, contributionFields, termFields };
  protected readonly label = getLabelByMultiPicklistValue;
  protected readonly estadoSelect = this.picklists.of(this.conditions.apiName, 'Estado_envio__c');
  protected readonly tipoSelect = this.picklists.of(this.conditions.apiName, 'Tipo__c');
  protected readonly isOwn = this.edited.stored.Tipo__c === 'Propia';
  private readonly period = viewChild.required<ElementRef<HTMLElement>>('period');
  /** Fields of the last attempt to email the condition. The next attempt suggests the same address. */
  private unfinishedSending?: Sending;

  constructor() {
    // Remove the marks of rejected fields. They may belong to another condition: the user can also email
    // conditions from the list, and the org may have rejected one there.
    this.refusedFields.updateMarks();
  }

  protected save(): Promise<void> {
    return once(this, () => this.validateAndSave());
  }

  /**
   * Saves the condition and makes the org email it. Before that, a dialog asks for an additional email
   * address, which is optional.
   */
  protected saveAndSend(): Promise<void> {
    return once(this, async () => {
      const fields = await this.notifications.openModal(ModalComponent, {
        mode: 1,
        title: this.text('sendEmailTitle'),
        buttonText: this.text('sendEmailButton'),
        fields: [
          {
            name: 'newContact',
            title: 'Otro email:',
            type: 'email',
            data: this.unfinishedSending?.Cc__c ?? '',
          },
        ],
      });
      if (!fields) return;
      this.unfinishedSending = sendingTo(fields[0].data as string, 1, this.unfinishedSending);
      await this.validateAndSave(this.unfinishedSending);
    });
  }

  protected goBack(): void {
    this.edited.endDraft();
    this.details.optVolume.set(VolumePage.TradeConditions);
  }

  protected onSelectFechaInicio(day: string | null): void {
    const { condition } = this.edited;
    condition.Fecha_inicio__c = day;
    condition.Fecha_fin__c = validEndDate(day, condition.Fecha_fin__c);
  }

  private async validateAndSave(sending?: Sending): Promise<void> {
    let errorKey = this.checkValidation();
    // If the response to an earlier save was lost, the condition may overlap with itself.
    const mayBeCreated = errorKey === 'errorValidity';
    if (
      mayBeCreated &&
      (await this.loading.during('Guardando…', () => this.edited.assignIdIfCreated()))
    )
      errorKey = this.checkValidation();
    if (errorKey) {
      this.scrollTo(() => this.period().nativeElement);
      return this.notifications.showToast(this.text(`errors.${errorKey}`));
    }
    const isSaved = await this.loading.during('Guardando…', () => this.edited.save(sending));
    if (isSaved || this.edited.isDeleted) this.goBack();
    else this.scrollTo(() => this.host.nativeElement.querySelector('[data-refusal]'));
  }

  /** Scrolls to the first invalid field, because it may be outside the visible part of the long form. */
  private scrollTo(findField: () => HTMLElement | null): void {
    requestAnimationFrame(() => findField()?.scrollIntoView({ behavior: 'smooth' }));
  }

  private checkValidation(): 'errorMandatoryFields' | 'errorValidity' | null {
    const { condition } = this.edited;
    const { Cuenta__c, Fecha_inicio__c, Fecha_fin__c } = condition;
    const missing = this.refusedFields.markMissing(
      ['Fecha_inicio__c', 'Fecha de inicio', Fecha_inicio__c],
      ['Fecha_fin__c', 'Fecha de fin', Fecha_fin__c],
    );
    if (missing) return 'errorMandatoryFields';
    const others = this.conditions.getTradeConditionsByAccountId(Cuenta__c);
    return isTradeConditionValid(condition, others) ? null : 'errorValidity';
  }

  private text(key: string): string {
    return this.translate.instant(`accountTradeConditions.${key}`) as string;
  }
}
