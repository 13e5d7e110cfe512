import { Component, computed, inject, input, linkedSignal, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../../models/event';
import { EventDataService } from '../../../../services/data/event-data.service';
import { SavingService } from '../../../../services/saving/saving.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { withReason } from '../../../../services/utils/messages';
import { once } from '../../../../services/utils/once';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../../basics/dialog/overlay.directive';
import { DayAndHoursComponent } from '../../../basics/inputs/day-and-hours/day-and-hours.component';
import { areSameHours, type VisitHours } from '../../../basics/inputs/day-and-hours/visit-hours';
import { validateMove, lastBlockedDay } from './validate-move';

/** Dialog for moving a planned visit to another day or to other hours. */
@Component({
  selector: 'modificar-visita-modal',
  templateUrl: 'modificar-visita-modal.component.html',
  styles: 'ion-button { margin-inline-end: auto }',
  imports: [DayAndHoursComponent, DialogComponent, IonButton],
})
export class ModificarVisitaModalComponent extends OverlayDirective implements OnDestroy {
  readonly visita = input.required<Event>();

  private readonly dates = inject(DateUtilsService);
  private readonly edits = inject(VisitEditsService);
  private readonly events = inject(EventDataService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  protected readonly minDate = lastBlockedDay(this.dates);
  private readonly storedHours = computed(
    () => hoursOf(this.events.getEventById(this.visita().Id) ?? this.visita()),
    { equal: areSameHours },
  );
  /**
   * Start and end that the dialog shows. At first, they are the ones on the visit's page. If a colleague
   * moves the visit, they are replaced.
   */
  protected readonly hours = linkedSignal<VisitHours, VisitHours>({
    source: this.storedHours,
    computation: (stored, previous) => (previous ? stored : hoursOf(this.visita())),
  });

  /** Discards a change to the visit that the org has rejected, no matter how the user closes the dialog. */
  ngOnDestroy(): void {
    this.saving.discardRejected(this.events, this.visita(), this.hours());
  }

  protected modify(): Promise<void> {
    return once(this, () => this.checkAndSave());
  }

  private async checkAndSave(): Promise<void> {
    const error = validateMove(this.hours(), this.dates);
    if (error) {
      await this.notifications.showAlertAceptar('Aviso', error);
      return;
    }
    const isUnchanged = areSameHours(this.hours(), this.storedHours());
    const isMoved = await this.loading.during('Modificando visita', () =>
      this.edits.save(this.visita().Id, this.hours(), (failure) =>
        this.notifications.showToast(withReason('Error al modificar la visita', failure)),
      ),
    );
    const visit = this.events.findAlive(this.visita().Id);
    const canMove = visit && this.edits.isEditable(visit);
    if (isMoved || !canMove) await this.close();
    if (isMoved && !isUnchanged)
      await this.notifications.showAlertAceptar(
        'Modificado',
        'La fecha de la visita ha sido modificada correctamente',
      );
  }
}

const hoursOf = ({ StartDateTime, EndDateTime }: Event): VisitHours => ({
  StartDateTime,
  EndDateTime,
});
