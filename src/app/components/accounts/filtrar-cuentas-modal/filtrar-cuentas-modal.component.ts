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

/** Filter in the form. It is a text field unless it has options or is a day. */
interface FilterField {
  key: keyof AccountFilters;
  title: string;
  options?: SelectOption[];
  isDay?: boolean;
}

const yesNoOptions = optionsOf('Si', 'No', 'Todos');
/** Filters for codes in the segmentation of an account. */
const codeFilters = ['ejecucion', 'frente', 'opb', 'canal', 'perfil'] as const;
const originOptions = optionsOf('ZCRM', 'ZORQ', 'ZPH1', 'ZFST');

/**
 * Filters for a list of accounts. Closes with the edited filters, which the caller has to apply, or with
 * nothing if the user cancels. The caller's object stays unchanged.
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
    SelectInputComponent,
  ],
})
export class FiltrarCuentasModalComponent extends OverlayDirective<AccountFilters> {
  readonly filtros = input(noAccountFilters());
  readonly distribuidorSelect = input<SelectOption[]>([]);
  /** Whether the accounts are for a route. Then a filter for the route replaces the sign-up date. */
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
   * Closes with the filters. For filters by code, downloads a missing segmentation first, because no account
   * would match without it.
   */
  protected async filtrar(): Promise<void> {
    const filtros = this.editedFilters();
    const hasCodeFilter = codeFilters.some((code) => filtros[code]);
    if (!hasCodeFilter || (await this.downloads.ensureComplete('segmentacion')))
      await this.close(filtros);
  }

  /** Scrolls to the field, so that the on-screen keyboard has enough space below it. */
  protected showAboveKeyboard({ target }: Event): void {
    if (target instanceof HTMLInputElement) target.parentElement!.scrollIntoView();
  }

  /** Returns the options for a code of the segmentation, or none if its picklist is missing. */
  private codeOptions(field: string, ...extraValues: string[]): SelectOption[] {
    const entries = this.picklists.of('KX_obj_segmentacion__c', field)();
    return entries.length ? [...entries, ...optionsOf(...extraValues)] : [];
  }
}
