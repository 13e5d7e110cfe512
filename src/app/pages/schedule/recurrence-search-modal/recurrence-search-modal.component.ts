import { Component, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../../components/basics/inputs/generic-input/generic-input.component';
import { noRecurrenceFilter, type RecurrenceFilter } from './recurrence-filter';

/**
 * Asks which points of sale the carousel is to offer. It closes with the filter, or with nothing. What
 * was typed stays in the opener's record all the same, and is there when the form opens again.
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
