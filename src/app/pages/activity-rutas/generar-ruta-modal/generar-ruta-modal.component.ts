import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { isSameDay } from 'date-fns';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { TodayService } from '../../../services/screen/today.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { planningDay } from '../../../services/utils/working-week';

interface Schedule {
  /** Any day of the selected week. */
  fechaRuta: string;
  rutaId: string;
}

/** Dialog to select a route, and the week in which its points of sale will be visited. */
@Component({
  selector: 'generar-ruta-modal',
  templateUrl: 'generar-ruta-modal.component.html',
  styleUrl: 'generar-ruta-modal.component.css',
  imports: [DialogComponent, IonButton, SelectInputComponent],
})
export class GenerarRutaModalComponent extends OverlayDirective<Schedule> {
  readonly ruta = input<SelectOption[]>([]);
  readonly lunes = input<SelectOption[]>([]);

  protected rutaId = '';
  protected readonly selectedWeek = signal('');
  /**
   * Monday of the selected week. The default is the current week or, on a weekend, the next one. The default
   * also changes if the dialog stays open over a weekend.
   */
  protected readonly fechaRuta = computed(() => {
    const monday = this.dates.getMonday(planningDay(this.today.day()));
    const week = this.lunes().find(({ value }) => isSameDay(value, monday)) ?? this.lunes()[0];
    return this.selectedWeek() || week?.value;
  });
  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly today = inject(TodayService);

  protected volcar(): void {
    if (this.refusedFields.markMissing(['idRuta', 'Ruta', this.rutaId]))
      void this.notifications.showToast('Debe seleccionar una ruta');
    else void this.close({ fechaRuta: this.fechaRuta(), rutaId: this.rutaId });
  }
}
