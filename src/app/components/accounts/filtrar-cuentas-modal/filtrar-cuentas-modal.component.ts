import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { withoutChannel, withoutProfile } from '../../../services/utils/account-filters';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { DateInputComponent } from '../../basics/inputs/date-input/date-input.component';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { optionsOf, type SelectOption } from '../../basics/inputs/select-input/select-option';
import { ScrollToFocusDirective } from '../../basics/scroll-to-focus.directive';

/**
 * A field of the filter form: a drop-down list if it has options, a calendar if `isDay` is set, otherwise a
 * text field.
 */
interface FilterField {
  key: keyof AccountFilters;
  title: string;
  options?: SelectOption[];
  isDay?: boolean;
}

const yesNoOptions = optionsOf('Si', 'No', 'Todos');
/** Filters that need the segmentation of the accounts. */
const codeFilters = ['ejecucion', 'frente', 'opb', 'canal', 'perfil'] as const;
const originOptions = optionsOf('ZCRM', 'ZORQ', 'ZPH1', 'ZFST');

/**
 * Form with filters for a list of accounts. It returns the filters that the user has set, or nothing if they
 * cancel. The caller has to apply the filters to its list.
 */
@Component({
  selector: 'filtrar-cuentas-modal',
  templateUrl: 'filtrar-cuentas-modal.component.html',
  styleUrl: 'filtrar-cuentas-modal.component.css',
  host: { role: 'search' },
  imports: [
    DateInputComponent,
    DialogComponent,
    GenericInputComponent,
    IonButton,
    ScrollToFocusDirective,
    SelectInputComponent,
  ],
})
export class FiltrarCuentasModalComponent extends OverlayDirective<AccountFilters> {
  readonly filtros = input(noAccountFilters());
  readonly distribuidorSelect = input<SelectOption[]>([]);
  /**
   * Whether the user selects accounts for a route. The form then has a filter for accounts that are already
   * selected for this route, instead of the filter for the registration date.
   */
  readonly isRuta = input(false);

  private readonly downloads = inject(DownloadsService);
  private readonly picklists = inject(PicklistsService);

  protected readonly editedFilters = linkedSignal(() => ({ ...this.filtros() }));
  protected readonly columns = computed<FilterField[][]>(() => [
    [
      { key: 'nombre', title: 'Nombre' },
      { key: 'direccion', title: 'Dirección' },
      { key: 'localidad', title: 'Localidad' },
      { key: 'codigoPostal', title: 'Código Postal' },
      { key: 'provincia', title: 'Provincia' },
      { key: 'telefono', title: 'Teléfono' },
      this.isRuta()
        ? { key: 'ruta', title: 'Asignado a Ruta', options: yesNoOptions }
        : { key: 'fechaAlta', title: 'Fecha alta (desde)', isDay: true },
      { key: 'checkBloqueado', title: 'Marcado para baja', options: yesNoOptions },
      { key: 'checkDesBotella', title: 'Desarrollo de botella', options: yesNoOptions },
    ],
    [
      { key: 'origen', title: 'Tipo Origen', options: originOptions },
      { key: 'codOrigen', title: 'Código Origen' },
      { key: 'distribuidor', title: 'Distribuidor', options: this.distribuidorSelect() },
      { key: 'ejecucion', title: 'Ejecución', options: this.codeOptions('KX_fld_ejecucion__c') },
      { key: 'frente', title: 'Frente', options: this.codeOptions('KX_fld_frente__c') },
      { key: 'opb', title: 'Opb', options: this.codeOptions('KX_fld_opb__c') },
      {
        key: 'canal',
        title: 'Canal',
        options: this.codeOptions('KX_fld_canal__c', withoutChannel),
      },
      {
        key: 'perfil',
        title: 'Perfil',
        options: this.codeOptions('KX_fld_perfil__c', withoutProfile),
      },
    ],
  ]);

  protected limpiarFiltros(): void {
    this.editedFilters.update(({ ruta }) => ({ ...noAccountFilters(), ruta }));
  }

  /**
   * Closes the form and returns the filters. If one of them needs the segmentation but its download has
   * failed, repeats the download first. Otherwise, no account would match.
   */
  protected async filtrar(): Promise<void> {
    const filtros = this.editedFilters();
    const hasCodeFilter = codeFilters.some((code) => filtros[code]);
    if (!hasCodeFilter || (await this.downloads.ensureComplete('segmentacion')))
      await this.close(filtros);
  }

  /** Returns the options of a filter from the org's picklist, or none if the picklist was not downloaded. */
  private codeOptions(field: string, ...extraValues: string[]): SelectOption[] {
    const entries = this.picklists.of('KX_obj_segmentacion__c', field)();
    return entries.length ? [...entries, ...optionsOf(...extraValues)] : [];
  }
}
