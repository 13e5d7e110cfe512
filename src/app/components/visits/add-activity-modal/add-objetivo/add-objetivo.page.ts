import { Component, inject, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../../models/event';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { ObjectivesChoiceComponent } from '../../objectives-choice/objectives-choice.component';

/** Objectives for a visit that is not created yet. They are created after it. */
@Component({
  selector: 'page-add-objetivo',
  templateUrl: 'add-objetivo.page.html',
  styleUrl: '../../../basics/dialog/step.css',
  imports: [DialogComponent, IonButton, ObjectivesChoiceComponent],
})
export class AddObjetivoPage {
  readonly event = input.required<Event>();
  /** Codes, in the order of ticking. */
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
