/*
 * Lets the user edit the day, start and end of one route line, and hands the result to the parent
 * as a new object. The editable values are linked signals: they start from `linea` and start over
 * when that input changes, so the input object itself is not modified. Choosing a start moves the
 * end along. Saving first checks the values, and then either shows an alert or emits them through
 * `hoursChosen` with the ID of `account`.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { DateInputComponent } from '../../../components/basics/inputs/date-input/date-input.component';
import { GenericInputComponent } from '../../../components/basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { Account } from '../../../models/account';
import { dias, type RutaPdv } from '../../../models/route';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';

export type LineChanges = Pick<RutaPdv, 'pdv' | 'dia' | 'horaInicio' | 'horaFin'>;

/** Form for the day and hours at which a point of sale is visited on a route. */
@Component({
  selector: 'page-horario-ruta-modal',
  templateUrl: 'horario-ruta-modal.page.html',
  styleUrl: 'horario-ruta-modal.page.css',
  imports: [
    DateInputComponent,
    DialogComponent,
    GenericInputComponent,
    IonButton,
    SelectInputComponent,
  ],
})
export class HorarioRutaModalPage {
  readonly account = input.required<Account>();
  readonly linea = input.required<RutaPdv>();
  readonly hoursChosen = output<LineChanges>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);

  protected readonly minutes = [0, 10, 20, 30, 40, 50];
  protected readonly dias = dias;
  protected readonly horaInicio = linkedSignal(() => this.linea().horaInicio);
  protected readonly horaFin = linkedSignal(() => this.linea().horaFin);
  /**
   * Equals the end of the given line until a start is chosen. From then on it is that start plus
   * 40 minutes.
   */
  protected readonly minHoraFin = linkedSignal(() => this.linea().horaFin);
  protected readonly dia = linkedSignal(() => this.linea().dia);
  protected hasTriedToSave = false;

  protected setHoraInicio(hora: string): void {
    // Replaces an end that was chosen earlier: a start of 09:00 gives 09:40.
    const end = this.dates.addMinutesToTime(hora, 40);
    this.horaInicio.set(hora);
    this.horaFin.set(end);
    this.minHoraFin.set(end);
  }

  protected crearLinea(): void {
    this.hasTriedToSave = true;
    // The point of sale comes from `account` and not from `linea`, because it can differ from the
    // one that the line had.
    const line = {
      pdv: this.account().Id,
      dia: this.dia(),
      horaInicio: this.horaInicio(),
      horaFin: this.horaFin(),
    };
    // Hours come before the day, so only one alert appears if both are missing.
    if (!line.horaInicio || !line.horaFin)
      this.showMessage(
        'Horas obligatorias',
        'Horas de inicio y fin son obligatorias para crear la ruta',
      );
    else if (!line.dia)
      this.showMessage('Dia obligatorio', 'El dia es obligatorio para crear la ruta');
    else this.hoursChosen.emit(line);
  }

  private showMessage(header: string, message: string): void {
    void this.notifications.showAlertAceptar(header, message);
  }
}
