import {
  ChangeDetectorRef,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Account } from '../../../../models/account';
import { EnlaceDataService } from '../../../../services/data/enlace-data.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { sheetIdOf, type ImplementacionFrostel } from '../../../../services/trade/cooling-order';
import { obstacleOfSheets } from '../../../../services/trade/request-obstacles';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { once } from '../../../../services/utils/once';
import { AccountItemSelecComponent } from '../../../accounts/select-accounts/account-item-selec.component';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { RetryComponent } from '../../../basics/retry.component';
import { WhenReadDirective } from '../../../basics/when-read.directive';
import { FichasService, neededStores } from './fichas.service';

/**
 * List from which the user selects the promotional sheets with the material that a point of sale needs. When
 * they select one, its conditions are fetched from the org.
 */
@Component({
  selector: 'page-select-fichas',
  templateUrl: 'select-fichas.page.html',
  styleUrls: ['../../../basics/dialog/step.css', 'select-fichas.page.css'],
  imports: [
    AccountItemSelecComponent,
    DialogComponent,
    IonButton,
    RetryComponent,
    WhenReadDirective,
  ],
})
export class SelectFichasPage {
  readonly cuenta = input.required<Account>();
  /**
   * Promotional sheets of a material request that the user has not sent yet. The user's selection changes
   * these objects directly. If the array is empty, the list shows all sheets that suit the point of sale.
   */
  readonly implementaciones = input<ImplementacionFrostel[]>([]);
  /** Despite its name, true if the list has no back button. */
  readonly volver = input(false);
  /** Emits all promotional sheets in the list, each with whether it is selected. */
  readonly fichasAccepted = output<ImplementacionFrostel[]>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly fichas = inject(FichasService);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  protected readonly neededStores = neededStores;
  protected readonly perfilSelect = this.fichas.perfilSelect;
  protected readonly mostrarBack = computed(
    () => !this.volver() && !this.implementaciones().length,
  );
  /**
   * Promotional sheets that the user can select. At midnight, expired sheets disappear from the list and new
   * ones appear. Sheets that the user has selected stay selected if they are still valid.
   */
  private readonly offeredSheets = linkedSignal<ImplementacionFrostel[], ImplementacionFrostel[]>({
    source: () => this.fichas.cargarSelectFichasPromocionales(this.cuenta()),
    computation: (rows, previous) =>
      rows.map(
        (row) => previous?.value.find((one) => one.seleccionado && isSameSheet(one, row)) ?? row,
      ),
  });
  protected readonly rows = computed(() => {
    const draftSheets = this.implementaciones();
    return draftSheets.length ? draftSheets : this.offeredSheets();
  });
  /** Number of promotional sheets whose conditions are being fetched. */
  private checksInProgress = 0;

  protected async selectFicha(row: ImplementacionFrostel, seleccionado: boolean): Promise<void> {
    row.seleccionado = seleccionado;
    if (!seleccionado) return;
    // Update the screen now. If the selection were undone before the next update, the checkbox would not notice,
    // and would stay ticked.
    this.changeDetector.detectChanges();
    this.checksInProgress++;
    const isChecked = await this.loading.whileReading('Descargando datos adicionales', () =>
      this.fetchConditions(row),
    );
    this.checksInProgress--;
    if (!isChecked) row.seleccionado = false;
  }

  protected async aceptarFichas(): Promise<void> {
    // Ignore taps while conditions are being fetched. The loading indicator blocks taps, too, but only after
    // a moment.
    if (this.checksInProgress) return;
    await once(this, async () => {
      const obstacle = obstacleOfSheets(this.rows());
      if (obstacle) await this.notifications.showAlertAceptar('Aviso', obstacle);
      else this.fichasAccepted.emit(this.rows());
    });
  }

  protected async cargarPickListPerfil(): Promise<void> {
    await this.loading.whileReading('Descargando datos adicionales', () =>
      this.fichas.cargarPickListPerfil(),
    );
  }

  /** Fetches the conditions of a promotional sheet. If this fails, tells the user and returns false. */
  private async fetchConditions(row: ImplementacionFrostel): Promise<boolean> {
    if (!this.links.isOnline()) return false;
    try {
      await this.fichas.setInfoAdicional(row);
      return true;
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(failedRequestMessage('comprobar la ficha', error));
      return false;
    }
  }
}

/** Whether two rows contain the same promotional sheet for the same point of sale. */
const isSameSheet = (one: ImplementacionFrostel, other: ImplementacionFrostel) =>
  sheetIdOf(one) === sheetIdOf(other) &&
  one.implementacion.VELMO_fld_cuenta__c === other.implementacion.VELMO_fld_cuenta__c;
