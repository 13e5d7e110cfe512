/*
 * Downloads the origins of a point of sale and shows them in a table that grows as the user
 * scrolls. A resource starts the download for the account's ID, the result is sorted, and the
 * rendered rows are taken from it. A null result stands for a failed download and an empty list
 * for a point of sale without origins, so the two must not be mixed up.
 */
import { Component, inject, input, resource } from '@angular/core';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { ListEndComponent } from '../../../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../../../components/basics/tables/rendered-rows';
import type { Account } from '../../../../models/account';
import { ApexService } from '../../../../services/org/apex.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { soqlText } from '../../../../services/utils/soql-text';
import { ordenarOrigenes, type Origen } from './ordenar-origenes';

/**
 * "Origenes del PdV": codes of a point of sale in other systems, such as its customer code at a distributor.
 */
@Component({
  selector: 'page-account-origenes',
  templateUrl: 'account-origenes.page.html',
  styleUrl: 'account-origenes.page.css',
  host: { class: 'full-height' },
  imports: [ListEndComponent, RetryComponent],
})
export class AccountOrigenesPage {
  readonly account = input.required<Account>();

  private readonly apex = inject(ApexService);
  protected readonly dates = inject(DateUtilsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);

  /**
   * Depends on the ID alone, so a new account object with the same ID doesn't start another
   * download. If the ID changes, the signal aborts the download still running.
   */
  protected readonly origenes = resource({
    params: () => this.account().Id,
    loader: ({ params, abortSignal }) => this.obtenerOrigenes(params, abortSignal),
  });

  /**
   * The value is undefined during the first download and null after a failure. Both count as no
   * rows.
   */
  protected readonly renderedRows = new RenderedRows(() => this.origenes.value() ?? []);

  /** Fetches the origins. If that fails, it tells the user and returns null. */
  private async obtenerOrigenes(
    idCuenta: string,
    abortSignal: AbortSignal,
  ): Promise<Origen[] | null> {
    if (!this.webview.isOnline()) return null;
    // Wrapped in a function so that the loading service starts the request itself.
    const read = () =>
      this.apex.verTodo<Origen>(
        `SELECT KX_fld_tipo__c, KX_fld_id__c, KX_fld_distribuidor__r.KX_fld_id__c, KX_fld_distribuidor__r.Name, Name, KX_fld_dirCalle__c, KX_fld_dirCodigoPostal__c, KX_fld_dnFechaCreacion__c, KX_fld_dnFechaModificacion__c, KX_fld_dnFechaUltMovimiento__c, KX_fld_nif__c FROM KX_obj_origen__c where KX_fld_pdv__r.Id = ${soqlText(idCuenta)} LIMIT 10000`,
        (message) => void this.notifications.showAlertAceptar('Aviso', message),
      );
    try {
      const origins = await this.loading.whileReading('', read, abortSignal);
      // An empty array is truthy, so it is sorted and returned as an empty list. Only a missing
      // result becomes null.
      return origins ? ordenarOrigenes(origins) : null;
    } catch (error) {
      // The error is handled here instead of being thrown on, so the resource ends with the value
      // null rather than in its error state, where reading the value would throw.
      this.apex.showReason(error, failedRequestMessage('obtener los origenes', error));
      return null;
    }
  }
}
