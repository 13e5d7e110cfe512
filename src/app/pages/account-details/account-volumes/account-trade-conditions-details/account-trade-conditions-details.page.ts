import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DateInputComponent } from '../../../../components/inputs/date-input/date-input.component';
import { GenericInputComponent } from '../../../../components/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../../../components/inputs/select-input/select-input.component';
import { ModalComponent } from '../../../../components/modal/modal.component';
import { flcDerVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { TradeCondition } from '../../../../models/trade-condition';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { LoadingService } from '../../../../services/loading.service';
import { NotificationsService } from '../../../../services/notifications.service';
import { PicklistsService } from '../../../../services/picklists.service';
import { SavingService } from '../../../../services/saving.service';
import { once } from '../../../../services/utils/once';
import { getLabelByMultiPicklistValue } from '../../../../services/utils/picklists';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { sendingTo, type Sending } from '../account-trade-conditions/sending';
import { BegunConditionsService } from './begun-conditions.service';
import { changesOf } from './condition-changes';
import { endAfter, isTradeConditionValid } from './condition-periods';
import { allowedEntries, withJoined } from './picklist-entries';
import { TypedFieldsComponent } from './typed-fields.component';
import { competenceFields, contributionFields, termFields } from './typed-fields';

const task = 'guardar la condición comercial';

/** One trade condition, new or changed. The list of conditions says which. */
@Component({
  selector: 'page-account-trade-conditions-details',
  templateUrl: 'account-trade-conditions-details.page.html',
  styleUrl: 'account-trade-conditions-details.page.css',
  imports: [
    DateInputComponent,
    GenericInputComponent,
    IonButton,
    SelectInputComponent,
    TranslatePipe,
    TypedFieldsComponent,
  ],
})
export class AccountTradeConditionsDetailsPage {
  readonly account = input.required<Account>();

  private readonly begun = inject(BegunConditionsService);
  private readonly conditions = inject(TradeConditionDataService);
  private readonly details = inject(AccountDetailsService);
  private readonly injector = inject(Injector);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly saving = inject(SavingService);
  private readonly translate = inject(TranslateService);

  protected readonly allowed = allowedEntries;
  protected readonly fields = { competenceFields, contributionFields, termFields };
  protected readonly flcDerVerde = flcDerVerde;
  protected readonly label = getLabelByMultiPicklistValue;
  protected readonly withJoined = withJoined;
  protected readonly tipoSelect = this.picklist('Tipo__c');
  protected readonly envaseSelect = this.picklist('Tipo_de_Envase__c');
  protected readonly marcaSelect = this.picklist('Marca__c');
  protected readonly materialDesSelect = this.picklist('Material_Descripcion__c');
  protected readonly estadoSelect = this.picklist('Estado_envio__c');

  /** As it is in the org; a new one is not there yet. */
  protected stored = this.details.tradeCondition!;
  private editMode = this.details.tradeEditMode;
  /** A new condition is known by whose it is. */
  private key = this.editMode ? this.stored.Id : `${this.stored.Cuenta__c} ${this.stored.Tipo__c}`;
  private form = this.begun.formOf(this.key, this.stored);
  protected readonly isOwn = this.stored.Tipo__c === 'Propia';
  /** From then on the form shows which days are missing. */
  protected isTried = false;
  private readonly period = viewChild.required<ElementRef<HTMLElement>>('period');
  /** To the address that was typed last, until the org has taken it. */
  private unfinished?: Sending;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.begun.endUnchanged(this.key));
  }

  /** The user edits it here. */
  protected get tradeCondition(): TradeCondition {
    return this.form.condition;
  }

  protected save(): Promise<void> {
    return once(this, () => this.saveWith({}));
  }

  /** The condition is sent without another address too. */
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
            data: this.unfinished?.Cc__c ?? '',
          },
        ],
      });
      if (!fields) return;
      this.unfinished = sendingTo(fields[0].data as string, 1, this.unfinished);
      await this.saveWith(this.unfinished);
    });
  }

  protected goBack(): void {
    this.begun.end(this.key);
    this.details.optVolume.set(VolumePage.TradeConditions);
  }

  protected onSelectFechaInicio(day: string | null): void {
    this.tradeCondition.Fecha_inicio__c = day;
    this.tradeCondition.Fecha_fin__c = endAfter(day, this.tradeCondition.Fecha_fin__c);
  }

  private async saveWith(sending: Partial<Sending>): Promise<void> {
    this.isTried = true;
    const mistake = this.checkValidation();
    if (mistake) {
      this.showPeriod();
      return this.notifications.showToast(this.text(`errors.${mistake}`));
    }
    const isSaved = await this.loading.during('Guardando…', () =>
      this.editMode ? this.update(sending) : this.create(sending),
    );
    if (isSaved) this.goBack();
  }

  /** It stands at the end of a long form. */
  private showPeriod(): void {
    const { nativeElement: period } = this.period();
    afterNextRender(() => period.scrollIntoView({ behavior: 'smooth' }), {
      injector: this.injector,
    });
  }

  private checkValidation(): 'errorMandatoryFields' | 'errorValidity' | null {
    const { Cuenta__c, Fecha_inicio__c, Fecha_fin__c } = this.tradeCondition;
    if (!Fecha_inicio__c || !Fecha_fin__c) return 'errorMandatoryFields';
    const others = this.conditions.getTradeConditionsByAccountId(Cuenta__c);
    return isTradeConditionValid(this.tradeCondition, others) ? null : 'errorValidity';
  }

  private async update(sending: Partial<Sending>): Promise<boolean> {
    const changes = { ...changesOf(this.tradeCondition, this.form.before), ...sending };
    if (!Object.keys(changes).length) return true;
    const name = sending.Estado_envio__c ? 'enviar la condición comercial' : task;
    return this.saving.update(this.conditions, this.tradeCondition, changes, name);
  }

  /**
   * It is sent once the org has it: a creation whose answer is lost can reach the org twice, and would be mailed
   * twice. From then on the form changes what is there.
   */
  private async create(sending: Partial<Sending>): Promise<boolean> {
    const created = this.tradeCondition;
    if (!(await this.saving.create(this.conditions, created, task))) return false;
    this.begun.end(this.key);
    this.stored = created;
    this.editMode = true;
    this.key = created.Id;
    this.form = this.begun.formOf(this.key, created);
    return this.update(sending);
  }

  private text(key: string): string {
    return this.translate.instant(`accountTradeConditions.${key}`) as string;
  }

  private picklist(field: keyof TradeCondition) {
    return this.picklists.of(this.conditions.apiName, field);
  }
}
