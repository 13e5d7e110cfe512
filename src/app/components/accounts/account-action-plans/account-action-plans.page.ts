import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton, IonCheckbox } from '@ionic/angular';
import { filter } from 'rxjs';
import { btnSpinnerAcceder } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import type { ActionPlan } from '../../../models/action-plan';
import type { Event } from '../../../models/event';
import { AccountActionPlansService } from '../../../services/data/account-action-plans.service';
import { lookup } from '../../../services/data/lookup';
import { UserDataService } from '../../../services/data/user-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { FollowUpService } from '../../../services/saving/follow-up.service';
import { SavingService } from '../../../services/saving/saving.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { withSelection } from '../../../services/utils/lists';
import { once } from '../../../services/utils/once';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { IconButtonComponent } from '../../basics/icon-button.component';
import { WhenReadDirective } from '../../basics/when-read.directive';
import { SendPlanModalComponent } from '../send-plan-modal/send-plan-modal.component';
import { PlanDraftsService } from './plan-drafts.service';

/**
 * Tab "Planes de Acción", with the action plans agreed with a distributor. To send a plan by email, this page
 * marks it as sent. The org then sends the email.
 */
@Component({
  selector: 'page-account-action-plans',
  templateUrl: 'account-action-plans.page.html',
  styleUrl: 'account-action-plans.page.css',
  host: { class: 'full-height' },
  imports: [IconButtonComponent, IonButton, IonCheckbox, WhenReadDirective],
})
export class AccountActionPlansPage {
  /** Distributor whose plans are shown. */
  readonly account = input<Account>();
  /** Visit whose distributor's plans are shown if `account` is missing. */
  readonly eventSF = input<Event>();

  protected readonly drafts = inject(PlanDraftsService);
  private readonly dates = inject(DateUtilsService);
  private readonly followUps = inject(FollowUpService);
  private readonly notifications = inject(NotificationsService);
  private readonly plans = inject(AccountActionPlansService);
  private readonly saving = inject(SavingService);
  private readonly screens = inject(ScreensService);
  private readonly users = inject(UserDataService);

  protected readonly btnSpinnerAcceder = btnSpinnerAcceder;
  private readonly estadosSelect = inject(PicklistsService).of(
    this.plans.apiName,
    'Velmo_fld_estado__c',
  );
  /**
   * ID of the distributor whose plans are shown. Empty for visits without a distributor, such as those on
   * which the user accompanies a sales manager.
   */
  protected readonly distribuidorId = computed(
    () => this.account()?.Id ?? this.eventSF()?.Velmo_fld_distribuidor__c ?? '',
  );
  protected readonly actionPlans = lookup(() =>
    this.plans.getPlanesDeAccionById(this.distribuidorId()),
  );
  /** Whether the page shows checkboxes, with which the user selects the plans to send. */
  protected readonly sendElements = signal(false);
  /** IDs of the plans that the user has selected to send. */
  protected readonly actionPlansToSend = signal<ReadonlySet<string>>(new Set());

  constructor() {
    this.plans.updatePlans.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(() => {
      this.plans.updatePlans.next(false);
      this.selectCurrent();
    });
  }

  protected goToActionPlanDetail(plan?: ActionPlan): void {
    this.screens.openActionPlan(
      plan ? { id: plan.Id! } : { distribuidorId: this.distribuidorId() },
    );
  }

  protected sendPlanButton(): void {
    this.selectCurrent();
    this.sendElements.set(true);
  }

  protected tick({ Id }: ActionPlan, isTicked: boolean): void {
    this.actionPlansToSend.update((ids) => withSelection(ids, [Id!], isTicked));
  }

  /** Sends the selected plans by email. Plans that the org has rejected stay selected for another attempt. */
  protected sent(): Promise<void> {
    return once(this, async () => {
      const selectedPlans = this.actionPlans().filter(({ Id }) =>
        this.actionPlansToSend().has(Id!),
      );
      if (!selectedPlans.length)
        return this.notifications.showToast('Debe seleccionar al menos un plan de acción');
      const email = await this.notifications.openModal(SendPlanModalComponent, {
        distribuidorId: this.distribuidorId(),
        page: 'plan',
      });
      if (!email || !(await this.sendToSF(selectedPlans, email))) return;
      this.sendElements.set(false);
      await this.notifications.showToast('Plan de acción enviado correctamente');
    });
  }

  protected datesOf({ Velmo_fld_inicio__c, Velmo_fld_fin__c }: ActionPlan): string {
    return [Velmo_fld_inicio__c, Velmo_fld_fin__c]
      .map((day) => this.dates.formatDateToTables(day))
      .join(' ')
      .trim();
  }

  protected ownerOf({ OwnerId = '' }: ActionPlan): string {
    return this.users.getOwnerName(OwnerId);
  }

  protected stateOf({ Velmo_fld_estado__c = '' }: ActionPlan): string {
    return getLabelByPicklistValue(Velmo_fld_estado__c, this.estadosSelect());
  }

  /**
   * Marks the plans as sent, so that the org sends them by email. The page "Sincronizar" doesn't list plans
   * that the org has rejected, even if the user doesn't try again.
   */
  private async sendToSF(plans: ActionPlan[], email: string): Promise<boolean> {
    const changes: Partial<ActionPlan> = {
      Velmo_fld_fechaultimoenvio__c: this.dates.formatMomentToString(new Date(), 1),
      Velmo_fld_email__c: email,
      Velmo_fld_estadodeenvio__c: '1',
    };
    const isSent = await this.followUps.save(
      'Enviando…',
      plans.map((plan) => ({
        task: `enviar «${plan.Velmo_fld_descripcion__c || 'plan sin descripción'}»`,
        save: async (task) => {
          const isSent = await this.saving.update(this.plans, plan, changes, task, {
            withUnchangedFields: true,
          });
          if (isSent) this.tick(plan, false);
          return isSent;
        },
      })),
    );
    for (const plan of plans) this.saving.discardRejected(this.plans, plan, changes);
    return isSent;
  }

  private selectCurrent(): void {
    const currentPlans = this.actionPlans().filter((plan) => this.isPlanVigente(plan));
    this.actionPlansToSend.set(new Set(currentPlans.map(({ Id }) => Id!)));
  }

  /**
   * Whether today is in the period of the plan, which includes its first and last day. Plans without a last
   * day don't count.
   */
  private isPlanVigente({ Velmo_fld_inicio__c, Velmo_fld_fin__c }: ActionPlan): boolean {
    return this.dates.isDateBetweenDates(new Date(), Velmo_fld_inicio__c, Velmo_fld_fin__c);
  }
}
