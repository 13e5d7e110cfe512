import { inject, Injectable } from '@angular/core';
import type { Account } from '../../models/account';
import type { homeAccount } from '../../models/home-account';
import { AccountDataService } from '../../services/data/account-data.service';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { WebviewService } from '../../services/screen/webview.service';
import { AddDeduplicadoModal } from './add-deduplicado-modal/add-deduplicado-modal.component';

/**
 * Lets the user merge duplicate accounts of the same customer. The merge itself happens on a web page of the
 * org.
 */
@Injectable({ providedIn: 'root' })
export class DuplicatesService {
  private readonly accounts = inject(AccountDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly links = inject(EnlaceDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);

  /**
   * Lets the user review the accounts that they have marked as duplicates, and then opens the org's web page
   * that merges them.
   */
  async deduplicar(rows: homeAccount[]): Promise<void> {
    const accounts = this.getSeleccionados(rows);
    if (!accounts.length) return;
    const reviewed = await this.notifications.openModal(AddDeduplicadoModal, { accounts });
    if (!reviewed) return;
    if (reviewed.merge && reviewed.accounts.length > 1) {
      if (await this.merge(reviewed.accounts)) unmark(rows);
      return;
    }
    if (reviewed.merge && reviewed.accounts.length) this.reportTooFew();
    unmark(rows, reviewed.accounts);
  }

  private getSeleccionados(rows: homeAccount[]): Account[] {
    const accounts = rows
      .filter(({ value }) => value)
      .map(({ id }) => this.accounts.getAccountById(id))
      .filter((account) => account !== undefined);
    if (accounts.length > 1 && accounts.length <= 6) return accounts;
    if (accounts.length > 6)
      void this.notifications.showToast('No se puede deduplicar más de 6 cuentas');
    else this.reportTooFew();
    return [];
  }

  /**
   * Opens the org's web page that merges accounts. Removes all parameters from the page's URL, and adds the
   * IDs of the accounts as new ones. Returns false if the URL is unknown.
   */
  private async merge(accounts: Account[]): Promise<boolean> {
    if (!(await this.downloads.ensureComplete('enlaces'))) return false;
    const url = this.links.getEnlaceByName('deduplicados');
    if (!url) {
      void this.notifications.showToast('No se ha encontrado, la url');
      return false;
    }
    const ids = accounts.map(({ Id }, index) => `id${index + 1}=${Id}`).join('&');
    void this.webview.openSFOAuth(`${url.split('?')[0]}?${ids}`);
    return true;
  }

  private reportTooFew(): void {
    void this.notifications.showToast('Tienes que seleccionar al menos 2 cuentas');
  }
}

function unmark(rows: homeAccount[], except: Account[] = []): void {
  const keptIds = new Set(except.map(({ Id }) => Id));
  for (const row of rows) row.value &&= keptIds.has(row.id);
}
