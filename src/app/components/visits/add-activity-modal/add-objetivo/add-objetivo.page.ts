import { Component, inject, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../../models/event';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { ObjectivesChoiceComponent } from '../../objectives-choice/objectives-choice.component';

/**
 * Wizard step for choosing the objectives of a new visit. The org creates the visit first, and then the
 * objectives.
 */
@Component({
  selector: 'page-add-objetivo',
  templateUrl: 'add-objetivo.page.html',
  styleUrl: '../../../basics/dialog/step.css',
  imports: [DialogComponent, IonButton, ObjectivesChoiceComponent],
})
export class AddObjetivoPage {
  readonly event = input.required<Event>();
  /** Codes of the chosen objectives, in the order in which the user selected them. */
  readonly objectivesChosen = output<string[]>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly notifications = inject(NotificationsService);
  protected readonly objetivos = signal<string[]>([]);

  protected guardarObjetivo(): void {
    if (this.objetivos().length) this.objectivesChosen.emit(this.objetivos());
    else void this.notifications.showToast('Debe seleccionar un objetivo');
  }
}
