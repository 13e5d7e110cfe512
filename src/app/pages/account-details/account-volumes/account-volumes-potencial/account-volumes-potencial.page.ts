import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import { flcDerVerde, iconBorrarGris, iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { isOwnProduct, type VolumenPotencial } from '../../../../models/potential-volume';
import { JerarquiaMaterialesDataService } from '../../../../services/data/jerarquia-materiales-data.service';
import { lookup } from '../../../../services/data/lookup';
import { ApexService } from '../../../../services/org/apex.service';
import type { Task } from '../../../../services/saving/saving.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import {
  ChangedElsewhere,
  failedRequestMessage,
  withReason,
} from '../../../../services/utils/messages';
import { formatLitresAYear } from '../../../../services/utils/numbers';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { AddPotencialModalComponent } from './add-potencial-modal/add-potencial-modal.component';
import {
  existCategory,
  formatSegmento,
  getTipo,
  getTotalCompetencia,
  materialsOf,
  changeError,
  creationError,
} from './potential-lines';
import { PotentialVolumesService } from './potential-volumes.service';
import { SalesImportService } from './sales-import.service';

/** "Potencial": the litres that a point of sale could buy in a year, from the brewer and from competitors. */
@Component({
  selector: 'page-account-volumes-potencial',
  templateUrl: 'account-volumes-potencial.page.html',
  styleUrls: ['potential-table.css', 'account-volumes-potencial.page.css'],
  host: { class: 'full-height' },
  imports: [AmountCellComponent, EmptyRowComponent, IconButtonComponent, IonButton, RetryComponent],
})
export class AccountVolumesPotencialPage {
  readonly account = input.required<Account>();

  protected readonly pictures = { flcDerVerde, iconBorrarGris, iconCruzVerde };

  private readonly apex = inject(ApexService);
  private readonly details = inject(AccountDetailsService);
  private readonly imports = inject(SalesImportService);
  private readonly loading = inject(LoadingService);
  private readonly materials = inject(JerarquiaMaterialesDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly volumes = inject(PotentialVolumesService);
  private readonly webview = inject(WebviewService);

  /** Potential volumes, or null if they could not be loaded. The user has been told in that case. */
  protected readonly volumenPotencial = resource({
    params: () => this.account().Id,
    loader: ({ params, abortSignal }) => this.refreshVolumenPotencial(params, abortSignal),
  });
  /** State of the import of the sales report, or null if the page shows nothing about an import. */
  protected readonly volcado = signal<'running' | 'failed' | null>(null);

  protected readonly sePuedeCrear = lookup(() => !!this.materials.getJerarquiaMateriales().length);
  protected readonly rows = lookup(() =>
    (this.volumenPotencial.value() ?? []).map((line) => ({
      line,
      isOwn: isOwnProduct(line),
      tipo: getTipo(line.KX_fld_tipo__c),
      materials: materialsOf(this.materials, line).map(({ field }) => formatSegmento(field)),
      litres: formatLitresAYear(line.KX_fld_volumen__c),
    })),
  );
  protected readonly totals = computed(() => {
    const lines = this.volumenPotencial.value();
    const { propios, competencia } = getTotalCompetencia(lines ?? []);
    const formatLitres = (litres: number) => (lines ? formatLitresAYear(litres) : '–');
    return [
      { name: 'PROPIAS LITROS', litres: formatLitres(propios) },
      { name: 'COMPETENCIAS LITROS', litres: formatLitres(competencia), isCompetition: true },
      { name: 'TOTAL LITROS', litres: formatLitres(propios + competencia) },
    ];
  });

  /** Opens the dialog for a new or existing volume. It stays open until the org has accepted the input. */
  protected async showModal(line?: VolumenPotencial): Promise<void> {
    await this.notifications.openModal(AddPotencialModalComponent, {
      mode: line ? 1 : 0,
      potencial: line ?? this.volumes.newLine(this.account().Id),
      save: (draft) => (line ? this.modificarVolumen(line, draft) : this.crearVolumen(draft)),
    });
  }

  protected async borrarVol(line: VolumenPotencial): Promise<void> {
    void this.notifications.showToast('Borrando...', { isInProgress: true });
    const deletionError = 'No se ha podido borrar';
    if (!this.webview.isOnline()) return this.notifications.showToast(deletionError);
    if (!(await this.volumes.delete(line, this.failureToast(deletionError)))) return;
    this.volumenPotencial.update((lines) => withoutLine(line, lines));
    this.volumenPotencial.reload();
  }

  protected obtenerInforme(): void {
    this.details.optVolume.set(VolumePage.SalesReport);
  }

  /**
   * Retries the import of the sales report. The table is empty until the import has ended, so that the user
   * can't edit volumes during the import.
   */
  protected retryImport(): void {
    this.details.volcar = true;
    this.volumenPotencial.set(null);
    this.volumenPotencial.reload();
  }

  private async crearVolumen(draft: VolumenPotencial): Promise<boolean> {
    if (existCategory(draft, this.volumenPotencial.value() ?? [])) {
      await this.notifications.showToast(
        'Error al crear el registro. Ya se ha creado anteriormente.',
      );
      return false;
    }
    if (!this.webview.isOnline()) return false;
    void this.notifications.showToast('Creando...', { isInProgress: true });
    const line = await this.volumes.create(draft, this.failureToast(creationError));
    if (!line) return false;
    // If the list was refreshed during the save, it already contains the new volume, which must not be listed
    // twice.
    this.volumenPotencial.update((lines) => [...withoutLine(line, lines), line]);
    void this.notifications.showToast('¡Creado!');
    return true;
  }

  /**
   * Saves the litres of a volume. Returns whether the dialog can close, because the volume was changed or a
   * colleague has deleted it.
   */
  private async modificarVolumen(
    line: VolumenPotencial,
    { KX_fld_volumen__c }: VolumenPotencial,
  ): Promise<boolean> {
    if (!this.webview.isOnline()) return false;
    void this.notifications.showToast('Modificando...', { isInProgress: true });
    let isDeleted = false;
    const isChanged = await this.volumes.change(line, KX_fld_volumen__c, (failure) => {
      isDeleted = failure instanceof ChangedElsewhere;
      return this.notifications.showToast(withReason(changeError, failure));
    });
    if (isDeleted) this.volumenPotencial.update((lines) => withoutLine(line, lines));
    if (!isChanged) return isDeleted;
    this.volumenPotencial.update((lines) =>
      (lines ?? []).map((one) => (one.Id === line.Id ? line : one)),
    );
    void this.notifications.showToast('La modificacion fue exitosa');
    return true;
  }

  private failureToast(message: string): Task {
    return (failure) => this.notifications.showToast(withReason(message, failure));
  }

  /**
   * Loads the potential volumes, after a running import of the sales report has ended. If loading fails,
   * returns the volumes that are already on screen.
   */
  private async refreshVolumenPotencial(
    pdv: string,
    abortSignal: AbortSignal,
  ): Promise<VolumenPotencial[] | null> {
    const hasImported = await this.volcadoDeDatos(pdv, abortSignal);
    const currentLines = this.volumenPotencial.value() ?? null;
    if (abortSignal.aborted || !this.webview.isOnline()) return currentLines;
    const message = hasImported || currentLines ? '' : 'Descargando volumenes potenciales...';
    try {
      const read = () => this.volumes.read(pdv);
      return (await this.loading.whileReading(message, read, abortSignal)) ?? currentLines;
    } catch (error) {
      this.apex.showReason(error, failedRequestMessage('obtener los volumenes potenciales', error));
      return currentLines;
    }
  }

  /**
   * Starts the import of the sales report if the user has requested it. Waits until the running import has
   * ended. Returns whether there was an import.
   */
  private async volcadoDeDatos(pdv: string, abortSignal: AbortSignal): Promise<boolean> {
    const { informeVentas, volcar } = this.details;
    if (volcar) this.imports.start(pdv, informeVentas);
    this.details.volcar = false;
    const runningImport = this.imports.runningImport(pdv);
    if (!runningImport) return false;
    this.volcado.set('running');
    const isComplete = await runningImport;
    // A retry needs the sales report, which is only available if the user has opened it on this account page.
    const canRetry = !!informeVentas.length;
    if (!abortSignal.aborted) this.volcado.set(!isComplete && canRetry ? 'failed' : null);
    return true;
  }
}

const withoutLine = ({ Id }: VolumenPotencial, lines: VolumenPotencial[] | null | undefined) =>
  (lines ?? []).filter((line) => line.Id !== Id);
