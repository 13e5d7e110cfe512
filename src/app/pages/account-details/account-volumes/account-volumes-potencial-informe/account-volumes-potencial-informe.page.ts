/*
 * Downloads the sales report of a point of sale, shows its lines with their materials and litres,
 * and hands them over to the page with the potential volumes. The resource loads the report for
 * the customer code of the account, and `informe` turns its lines into texts for the table. Every
 * way back to the potential volumes goes through `goToVol`, which stores the lines and the wish to
 * import them in `AccountDetailsService`. A failed download also takes that way, but without an
 * import.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import { BackButtonComponent } from '../../../../components/basics/back-button.component';
import { iconCruzBlanca } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { InformeVentas } from '../../../../models/potential-volume';
import { JerarquiaMaterialesDataService } from '../../../../services/data/jerarquia-materiales-data.service';
import { lookup } from '../../../../services/data/lookup';
import { ApexService } from '../../../../services/org/apex.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { withReason } from '../../../../services/utils/messages';
import { formatLitresAYear } from '../../../../services/utils/numbers';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { formatSegmento, getTipo } from '../account-volumes-potencial/potential-lines';
import { litresOf, materialOf } from '../account-volumes-potencial/sales-import';

/**
 * "Informe de Ventas": the volumes billed to a point of sale. The user can import
 * them as its potential volumes.
 */
@Component({
  selector: 'page-account-volumes-potencial-informe',
  templateUrl: 'account-volumes-potencial-informe.page.html',
  styleUrl: '../account-volumes-potencial/potential-table.css',
  styles: `
    [wayBack] {
      margin: 0 auto 0 0;
      align-self: center;
    }
  `,
  host: { class: 'full-height' },
  imports: [AmountCellComponent, EmptyRowComponent, IonButton, BackButtonComponent],
})
export class AccountVolumesPotencialInformePage {
  readonly account = input.required<Account>();

  protected readonly iconCruzBlanca = iconCruzBlanca;
  protected readonly tipo = getTipo('2');

  private readonly apex = inject(ApexService);
  private readonly details = inject(AccountDetailsService);
  private readonly loading = inject(LoadingService);
  private readonly materials = inject(JerarquiaMaterialesDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);

  /** Lines of the sales report, or null if they could not be loaded. The user has been told in that case. */
  protected readonly report = resource({
    // Only the customer code matters here: another account object with the same code doesn't start
    // a new download.
    params: () => this.account().KX_fld_id__c,
    loader: ({ params, abortSignal }) => this.obtenerInforme(params, abortSignal),
  });
  /**
   * Turns a missing report into an empty list, so that the table and `goToVol` need no case for
   * null or undefined.
   */
  private readonly informeVentas = computed(() => this.report.value() ?? []);
  /**
   * Each line gets one text for each of the four levels of the material hierarchy, from 0 to 3,
   * and its litres as formatted text. The raw lines stay in `informeVentas`, because the import
   * needs them and not these texts.
   */
  protected readonly informe = lookup(() =>
    this.informeVentas().map((line) => ({
      materials: ([0, 1, 2, 3] as const).map((level) =>
        formatSegmento(this.materials.getFieldFromInformeVentas(materialOf(line), level).field),
      ),
      litres: formatLitresAYear(litresOf(line)),
    })),
  );

  /** Returns to the page with the potential volumes, which imports the report if `volcar` is true. */
  protected goToVol(volcar: boolean): void {
    // The data is stored before the page changes, so that the page with the potential volumes
    // finds it when it opens. `volcar` is written each time, which also clears a true value left
    // by an earlier import.
    Object.assign(this.details, { volcar, informeVentas: this.informeVentas() });
    this.details.optVolume.set(VolumePage.Potential);
  }

  /**
   * Asks first, because the import changes existing values. If the user declines, the report stays
   * open and nothing is stored.
   */
  protected async alertVolcadoDeDatos(): Promise<void> {
    const isConfirmed = await this.notifications.confirmLoss(
      '¿Seguro que quieres realizar el volcado de datos?',
      'Los valores ya existentes se modificarán',
    );
    if (isConfirmed) this.goToVol(true);
  }

  /**
   * Returns the lines, or null if the device is offline or the download fails. Failures are
   * handled here, so the resource doesn't enter its error state because of them.
   */
  private async obtenerInforme(
    crm: string,
    abortSignal: AbortSignal,
  ): Promise<InformeVentas[] | null | undefined> {
    // Being offline doesn't close the page, in contrast to a failed download.
    if (!this.webview.isOnline()) return null;
    try {
      // The `await` is needed: without it, a rejected download would leave the method without
      // reaching the `catch` block.
      return await this.loading.whileReading(
        'Descargando informe de ventas...',
        () =>
          this.apex.requestList<InformeVentas>(`getInformeVentas/${encodeURIComponent(crm)}`, {
            extraParses: 1,
          }),
        abortSignal,
      );
    } catch (error) {
      console.error(error);
      await this.notifications.showAlertAceptar(
        'Error',
        withReason('Error durante la descarga del Informe de Ventas', error),
      );
      // The signal is aborted when the page is destroyed or the account code changes. It is
      // checked after the alert, since the user may have left in the meantime, and `goToVol` would
      // then replace the page they have chosen.
      if (!abortSignal.aborted) this.goToVol(false);
      return null;
    }
  }
}
