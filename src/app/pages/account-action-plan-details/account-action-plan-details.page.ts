import { Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton, IonContent, IonRouterOutlet, NavController } from '@ionic/angular';
import { PlanDraftsService } from '../../components/accounts/account-action-plans/plan-drafts.service';
import {
  newPlanFields,
  editableFields,
} from '../../components/accounts/account-action-plans/plan-fields';
import { EmailAddressComponent } from '../../components/accounts/email-address.component';
import { DateInputComponent } from '../../components/basics/inputs/date-input/date-input.component';
import { NumberInputComponent } from '../../components/basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../components/basics/inputs/select-input/select-input.component';
import { TextareaInputComponent } from '../../components/basics/inputs/textarea-input.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { EstadoPlanAccion } from '../../constants/codes';
import type { ActionPlan } from '../../models/action-plan';
import { refreshCopy } from '../../models/record';
import { AccountActionPlansService } from '../../services/data/account-action-plans.service';
import { AccountDataService } from '../../services/data/account-data.service';
import { EventDataService } from '../../services/data/event-data.service';
import { UserDataService } from '../../services/data/user-data.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { SavingService } from '../../services/saving/saving.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { once } from '../../services/utils/once';
import { getLabelByPicklistValue } from '../../services/utils/picklists';
import { PlanFollowUpsComponent } from './plan-follow-ups/plan-follow-ups.component';

type PlanState = (typeof EstadoPlanAccion)[keyof typeof EstadoPlanAccion];

const { ANULAR, FINALIZAR, TRATAMIENTO } = EstadoPlanAccion;

/**
 * For each new state of an action plan: the question that the user has to confirm before the change, and the
 * name of the task in error messages.
 */
const buttons: Record<PlanState, { question?: [string, string]; task: string }> = {
  [TRATAMIENTO]: { task: 'guardar el plan de acción' },
  [FINALIZAR]: {
    question: ['Finalizar', '¿Seguro que quieres finalizar el plan de acción?'],
    task: 'finalizar el plan de acción',
  },
  [ANULAR]: {
    question: ['Anular', '¿Seguro que quieres anular el plan de acción?'],
    task: 'anular el plan de acción',
  },
};

/**
 * Page of an action plan for a distributor, with the follow-ups that record its progress. If the URL contains
 * no plan ID, the page creates a new plan.
 */
@Component({
  selector: 'page-account-action-plan-details',
  templateUrl: 'account-action-plan-details.page.html',
  styleUrl: 'account-action-plan-details.page.css',
  imports: [
    DateInputComponent,
    EmailAddressComponent,
    IonButton,
    IonContent,
    NumberInputComponent,
    PageHeaderComponent,
    PlanFollowUpsComponent,
    SelectInputComponent,
    TextareaInputComponent,
    WhenReadDirective,
  ],
})
export class AccountActionPlanDetailsPage {
  private readonly accounts = inject(AccountDataService);
  private readonly drafts = inject(PlanDraftsService);
  private readonly events = inject(EventDataService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly loading = inject(LoadingService);
  private readonly navigation = inject(NavController);
  private readonly notifications = inject(NotificationsService);
  private readonly outlet = inject(IonRouterOutlet);
  private readonly picklists = inject(PicklistsService);
  private readonly plans = inject(AccountActionPlansService);
  private readonly saving = inject(SavingService);
  private readonly users = inject(UserDataService);

  protected readonly dates = inject(DateUtilsService);
  protected readonly labelOf = getLabelByPicklistValue;
  protected readonly states = EstadoPlanAccion;
  protected readonly estadoSelect = this.picklist('Velmo_fld_estado__c');
  protected readonly tipoSelect = this.picklist('Velmo_fld_tipo__c');
  protected readonly estadoEnvioSelect = this.picklist('Velmo_fld_estadodeenvio__c');

  private readonly parameters = inject(ActivatedRoute).snapshot.paramMap;
  protected readonly actionPlanExists = this.parameters.has('id');
  /**
   * Key of the draft: the ID of the action plan or, for a new plan, the ID of the visit or distributor for
   * which the user writes it.
   */
  private readonly key =
    this.parameters.get('id') ??
    this.parameters.get('idVisita') ??
    this.parameters.get('distribuidorId') ??
    '';
  /**
   * Draft of the action plan. The user edits only this copy, and the in-memory store keeps the values that
   * the org has.
   */
  protected readonly actionPlan = this.actionPlanExists ? this.storedPlan() : this.newPlan();
  protected readonly isOwnedPlan = this.actionPlan?.OwnerId === this.users.userId;
  protected readonly distribuidor =
    this.accounts.getAccountById(this.actionPlan?.Velmo_fld_distribuidor__c ?? '')?.Name ?? '';
  protected readonly gestor = this.users.getOwnerName(this.actionPlan?.Velmo_fld_gestor__c ?? '');

  constructor() {
    this.destroyRef.onDestroy(() => this.drafts.discardUnchanged(this.key));
  }

  /** Refreshes the plan each time it appears, because the page stays open if the user leaves it by the menu. */
  ionViewWillEnter(): void {
    if (this.actionPlanExists) this.refresh().catch(console.error);
  }

  /** Whether the action plan has changes that the org does not have yet. */
  protected get isUnsaved(): boolean {
    return this.drafts.hasUnsavedText(this.key);
  }

  protected updateStatus(plan: ActionPlan, state: PlanState): Promise<void> {
    return once(this, async () => {
      const { question, task } = buttons[state];
      const isConfirmed =
        !question ||
        (await (state === ANULAR
          ? this.notifications.confirmLoss(...question)
          : this.notifications.showAlert(...question)));
      if (!isConfirmed) return;
      const isSaved = await this.loading.during('Guardando…', () => this.save(plan, state, task));
      // In the URL, `aux=1` means that the user has opened the action plan from a visit. In this case, go
      // back two pages, past the visit.
      if (isSaved || this.plans.wasDeleted(this.key))
        await this.leave(this.parameters.get('aux') === '1' ? 2 : 1);
    });
  }

  protected goBack(): Promise<void> {
    return once(this, async () => {
      const isLeaving =
        !this.actionPlan ||
        (await this.notifications.confirmLoss(
          'Aviso',
          'Si vuelves sin guardar el Plan de Acción, los cambios se perderán',
          'Volver',
        ));
      if (!isLeaving) return;
      if (this.actionPlan) this.saving.discardRejected(this.plans, this.actionPlan);
      this.drafts.end(this.key);
      await this.leave(1);
    });
  }

  private async save(plan: ActionPlan, state: PlanState, task: string): Promise<boolean> {
    const isSaved =
      state === ANULAR
        ? await this.saving.delete(this.plans, plan, task)
        : await this.send(plan, state, task);
    if (!isSaved) return false;
    this.drafts.end(this.key);
    // Refresh the list of action plans while the user goes on. Ignore errors of this download, because the
    // plan itself is already saved.
    this.plans.getPlansFromSf().catch(console.error);
    return true;
  }

  /**
   * Creates a new action plan, or saves the user's changes to an existing one. These changes don't include
   * the plan's state, because an old state could reopen a plan that a colleague has finished. If the user
   * finishes the plan, a second request sends the new state.
   */
  private async send(plan: ActionPlan, state: PlanState, task: string): Promise<boolean> {
    if (!this.actionPlanExists) return this.create(plan, state, task);
    const isSaved = await this.saving.update(this.plans, plan, editableFields(plan), task);
    if (!isSaved || state !== FINALIZAR) return isSaved;
    const finalState = { Velmo_fld_estado__c: state };
    return this.saving.update(this.plans, plan, finalState, task, { withUnchangedFields: true });
  }

  /**
   * Creates the action plan with the given state, such as "finished". If the save fails, resets the state, so
   * that the page doesn't show the plan as finished.
   */
  private async create(plan: ActionPlan, state: PlanState, task: string): Promise<boolean> {
    plan.Velmo_fld_estado__c = state;
    const isSaved = await this.saving.create(this.plans, plan, task);
    if (!isSaved) plan.Velmo_fld_estado__c = TRATAMIENTO;
    return isSaved;
  }

  /**
   * Goes back one or two pages. Resolves only after this page has closed. Until then, `once` ignores further
   * taps, because each of them would go back another page.
   */
  private async leave(steps: 1 | 2): Promise<void> {
    // Do nothing if the user has already left the page with the browser's back button.
    if (this.destroyRef.destroyed) return;
    const pageClosed = new Promise<void>((resolve) => this.destroyRef.onDestroy(resolve));
    if (!(await this.outlet.pop(steps))) await this.navigation.pop();
    await pageClosed;
  }

  /** Shows what colleagues have changed since the sign-in, except in fields that the user has changed too. */
  private async refresh(): Promise<void> {
    await this.plans.refreshRecord(this.key);
    const plan = this.plans.findAlive(this.key);
    if (plan && this.actionPlan) refreshCopy(this.actionPlan, plan);
  }

  private storedPlan(): ActionPlan | undefined {
    const plan = this.plans.findAlive(this.key);
    return plan && this.drafts.draftOf(plan);
  }

  private newPlan(): ActionPlan | undefined {
    const visit = this.events.getEventById(this.parameters.get('idVisita') ?? '');
    const distribuidorId =
      this.parameters.get('distribuidorId') ?? visit?.Velmo_fld_distribuidor__c;
    if (!distribuidorId) return undefined;
    const fields = newPlanFields(this.users.userId, distribuidorId, visit?.Id);
    return this.drafts.of(this.key, () => Object.assign(this.plans.create(), fields));
  }

  private picklist(field: keyof ActionPlan) {
    return this.picklists.of(this.plans.apiName, field);
  }
}
