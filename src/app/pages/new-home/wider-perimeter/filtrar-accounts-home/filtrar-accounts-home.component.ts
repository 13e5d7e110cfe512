import { Component, inject, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../../../components/basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../../components/basics/inputs/select-input/select-option';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import type { PerimeterFilters } from '../perimeter-queries';

/**
 * Dialog in which the user filters the accounts of the tab "Ver todo" before their download, because there
 * are too many to download all of them. Returns the filters, or undefined if the user cancels. The options of
 * the drop-down lists may still be downloading while the dialog is open.
 */
@Component({
  selector: 'filtrar-accounts-home',
  templateUrl: 'filtrar-accounts-home.component.html',
  styleUrl: 'filtrar-accounts-home.component.css',
  host: { role: 'search' },
  imports: [DialogComponent, GenericInputComponent, IonButton, SelectInputComponent],
})
export class FiltrarAccountsHomeComponent extends OverlayDirective<PerimeterFilters> {
  readonly codigoPostal = model('');
  /** ID of a sales manager. The filter keeps only the accounts that this manager owns. */
  readonly gca = model('');
  readonly gcaSelect = input<SelectOption[]>([]);
  readonly dis = model('');
  readonly disSelect = input<SelectOption[]>([]);
  readonly frente = model('');
  readonly frenteSelect = input<SelectOption[]>([]);

  protected readonly isGCC = inject(ProfileDataService).isGCC;

  protected limpiarFiltros(): void {
    for (const value of [this.codigoPostal, this.gca, this.dis, this.frente]) value.set('');
  }

  protected filtrar(): void {
    void this.close({
      codigoPostal: this.codigoPostal(),
      gca: this.gca(),
      dis: this.dis(),
      frente: this.frente(),
    });
  }
}
