import { Component, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../../components/basics/inputs/generic-input/generic-input.component';
import { noRecurrenceFilter, type RecurrenceFilter } from './recurrence-filter';

/**
 * Dialog in which the user filters the points of sale in the carousel. Returns the filter, or undefined if
 * the user closes the dialog without applying it. In both cases, the dialog shows the same input the next
 * time, because it changes the object that it was opened with.
 */
@Component({
  selector: 'app-recurrence-search-modal',
  templateUrl: 'recurrence-search-modal.component.html',
  host: { role: 'search' },
  imports: [DialogComponent, GenericInputComponent, IonButton, TranslatePipe],
})
export class RecurrenceSearchModalComponent extends OverlayDirective<RecurrenceFilter> {
  readonly recurrenceFilterOptions = model(noRecurrenceFilter());

  protected readonly fields = [
    { key: 'localidad', title: 'localidad' },
    { key: 'codPostal', title: 'codigoPostal' },
    { key: 'distribuidorName', title: 'distribuidor' },
    { key: 'pdvName', title: 'nombrePDV' },
  ] as const;

  protected limpiarFiltro(): void {
    this.recurrenceFilterOptions.set(noRecurrenceFilter());
  }
}
