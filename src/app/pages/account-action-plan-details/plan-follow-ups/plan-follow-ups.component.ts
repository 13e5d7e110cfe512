import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { ModalComponent } from '../../../components/basics/modal/modal.component';
import { RowActionsComponent } from '../../../components/basics/tables/row-actions.component';
import { iconCruzVerde } from '../../../constants/pictures';
import { SeguimientoPlan } from '../../../models/action-plan';
import type { DataModalProvider } from '../../../models/modal-field';
import { AccountActionPlansService } from '../../../services/data/account-action-plans.service';
import { lookup } from '../../../services/data/lookup';
import { SeguimientoPlanAccionesService } from '../../../services/data/seguimiento-plan-acciones.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { isLocalId } from '../../../services/utils/local-id';

/** Fields that are sent to the org when the user adds a follow-up, even if the fields are empty. */
const newFollowUpFields = SeguimientoPlan.fieldNames.filter((name) => name !== 'Id');

const task = 'guardar el seguimiento';
const planDeletedMessage = 'El plan de acción ya no existe: alguien lo ha eliminado.';

/**
 * "Seguimiento": list of follow-ups, which record the progress of an action plan. A follow-up is saved as
 * soon as the user confirms its form, not together with the plan.
 */
@Component({
  selector: 'app-plan-follow-ups',
  templateUrl: 'plan-follow-ups.component.html',
  styleUrl: 'plan-follow-ups.component.css',
  imports: [IonButton, RowActionsComponent],
})
export class PlanFollowUpsComponent {
  /** ID of the action plan. A new plan has a local ID, such as "local_1", until the org has accepted it. */
  readonly planId = input.required<string>();

  protected readonly dates = inject(DateUtilsService);
  private readonly followUps = inject(SeguimientoPlanAccionesService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly plans = inject(AccountActionPlansService);
  private readonly saving = inject(SavingService);

  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly seguimientos = lookup(() => this.followUps.getSeguimientosById(this.planId()));

  protected async add(): Promise<void> {
    if (isLocalId(this.planId())) {
      await this.notifications.showToast(
        'Para crear un seguimiento, primero debes guardar el plan de acción',
      );
      return;
    }
    const followUp = Object.assign(this.followUps.create(), {
      Fecha__c: '',
      Finalizado__c: false,
      Plan_de_Accion__c: this.planId(),
      Resultado__c: 0,
    });
    const plan = this.plans.find(this.planId());
    await this.openMonitoringModal(
      followUp,
      2,
      async (values) =>
        (!plan || (await this.saving.exists(this.plans, plan, planDeletedMessage))) &&
        this.saving.create(
          this.followUps,
          Object.assign(followUp, values),
          task,
          newFollowUpFields,
        ),
    );
  }

  protected edit(followUp: SeguimientoPlan): Promise<void> {
    return this.openMonitoringModal(followUp, 1, (values) =>
      this.saving.update(this.followUps, followUp, values, task),
    );
  }

  protected async deleteMonitoring(followUp: SeguimientoPlan): Promise<void> {
    await this.loading.during('Eliminando…', () =>
      this.saving.delete(this.followUps, followUp, 'eliminar el seguimiento'),
    );
  }

  /**
   * Opens the form of a follow-up and saves the input. After a failed save, opens the form again with the
   * same input, until a save succeeds or the user cancels. Also stops if a colleague has deleted the
   * follow-up or its action plan.
   */
  private async openMonitoringModal(
    followUp: SeguimientoPlan,
    mode: 1 | 2,
    save: (values: Partial<SeguimientoPlan>) => Promise<boolean>,
  ): Promise<void> {
    const [title, buttonText] =
      mode === 1 ? ['Seguimiento', 'Modificar'] : ['Añadir seguimiento', 'Añadir seguimiento'];
    const fields: DataModalProvider[] = [
      { name: 'Fecha__c', title: 'Fecha', type: 'date', data: followUp.Fecha__c },
      {
        name: 'Finalizado__c',
        title: 'Finalizado',
        type: 'checkbox',
        data: followUp.Finalizado__c,
      },
      {
        name: 'Resultado__c',
        title: 'Resultado Seguimiento',
        type: 'number',
        data: followUp.Resultado__c,
      },
    ];
    const inputs = { mode, title, buttonText, fields };
    while (await this.notifications.openModal(ModalComponent, inputs)) {
      const values = Object.fromEntries(fields.map(({ name, data }) => [name, data]));
      if (await this.loading.during('Guardando…', () => save(values))) return;
      if (this.followUps.wasDeleted(followUp.Id!) || this.plans.wasDeleted(this.planId())) return;
    }
    this.saving.discardRejected(this.followUps, followUp);
  }
}
