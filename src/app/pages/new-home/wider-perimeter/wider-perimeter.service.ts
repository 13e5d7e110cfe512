import { inject, Injectable } from '@angular/core';
import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import { HttpFailure } from '../../../device/native-http';
import { Account } from '../../../models/account';
import type { homeAccount } from '../../../models/home-account';
import type { Row } from '../../../models/record';
import { Segmentacion } from '../../../models/segmentation';
import { AccountDownloadService } from '../../../services/accounts/account-download.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { ApexService } from '../../../services/org/apex.service';
import { HttpService } from '../../../services/org/http.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService, untilEnd } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { Stores } from '../../../services/screen/stores';
import { WebviewService } from '../../../services/screen/webview.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { groupBy, removeDuplicates } from '../../../services/utils/lists';
import { failedRequestMessage, withReason } from '../../../services/utils/messages';
import { soqlText } from '../../../services/utils/soql-text';
import { homeAccountOf } from '../home-rows';
import { FiltrarAccountsHomeComponent } from './filtrar-accounts-home/filtrar-accounts-home.component';
import { perimeterQueries, type PerimeterFilters } from './perimeter-queries';

/**
 * Change that adds an account to the user's perimeter. Promoters switch on the mark "Desarrollo de botella",
 * and GCC users select the front "Campo Base" or "Km Cero".
 */
export type PerimeterChange = Pick<homeAccount, 'desarrollo'> | Pick<homeAccount, 'frente'>;

const segmentationObject = 'KX_obj_segmentacion__c';
/** Maximum number of accounts to download at once. If there are more, the user has to filter them first. */
const maxAccounts = 20_000;
const failedDownloadMessage =
  'No se ha podido consultar sus cuentas en la Base de Datos, por favor, vuelva a intentarlo';

/**
 * Service for the tab "Ver todo", which lists the accounts outside the user's perimeter. Downloads these
 * accounts when the user opens the tab. Also adds an account to the perimeter when the user taps a control on
 * its card. Only users with the profiles GCC and PRO QVR have this tab.
 */
@Injectable()
export class WiderPerimeterService {
  allCuentas: homeAccount[] = [];
  isLoading = false;
  /** Whether the latest download of the accounts for the tab "Ver todo" has failed. */
  hasDownloadFailed = false;
  /**
   * Whether there were too many accounts to download all of them. From then on, the tab "Ver todo" has a
   * button that opens the filter dialog.
   */
  muchasCuentas = false;
  readonly gcaSelect: SelectOption[] = [];
  readonly disSelect: SelectOption[] = [];
  readonly isPro = inject(ProfileDataService).isPro;

  private readonly accountDownload = inject(AccountDownloadService);
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  private readonly webview = inject(WebviewService);
  /** Keeps track of running saves, so that a sign-out waits for them. */
  private readonly stores = inject(Stores);
  private readonly dates = inject(DateUtilsService);
  private readonly fronts = inject(PicklistsService).of(segmentationObject, 'KX_fld_frente__c');

  private filters: PerimeterFilters = { codigoPostal: '', gca: '', dis: '', frente: '' };
  private readonly queries = perimeterQueries(this.isPro);
  /** Segmentations of the accounts in the tab "Ver todo", by account ID. */
  private segmentations = new Map<string, Segmentacion[]>();
  /** IDs of the accounts that are being added to the user's perimeter. */
  private readonly changingIds = new Set<string>();

  /**
   * Downloads the accounts outside the user's perimeter or, if there are too many, only the options for the
   * filter dialog. In both cases, clears two filters that the user may have set earlier: owner and postal
   * code. The filters for distributor and front stay.
   */
  async load(): Promise<void> {
    this.filters = { ...this.filters, codigoPostal: '', gca: '' };
    this.allCuentas = [];
    this.hasDownloadFailed = false;
    this.isLoading = true;
    const count = await this.count();
    if (count > maxAccounts) this.muchasCuentas = true;
    else if (count) this.allCuentas = await this.download();
    this.isLoading = false;
  }

  /**
   * Opens the filter dialog and downloads the accounts that match the filters. Returns false if the user
   * cancels.
   */
  async filter(): Promise<boolean> {
    const filters = await this.notifications.openModal(FiltrarAccountsHomeComponent, {
      ...this.filters,
      gcaSelect: this.gcaSelect,
      disSelect: this.disSelect,
      frenteSelect: this.fronts(),
    });
    if (!filters) return false;
    this.filters = filters;
    this.hasDownloadFailed = false;
    this.allCuentas = Object.values(filters).some(Boolean) ? await this.download() : [];
    return true;
  }

  /**
   * Adds an account to the user's perimeter. Returns whether the org has accepted this. The account's card
   * shows the change immediately. If the save fails, it shows the previous value again.
   */
  async change(account: homeAccount, change: PerimeterChange): Promise<boolean> {
    const { id, desarrollo, frente } = account;
    if (this.changingIds.has(id) || !this.webview.isOnline()) return false;
    this.changingIds.add(id);
    Object.assign(account, change);
    const isAccepted = await this.stores.whileSaving(async () => {
      await this.notifications.showToast('Modificando...', { isInProgress: true });
      return this.saveChange(id, change);
    });
    if (!isAccepted) {
      this.changingIds.delete(id);
      Object.assign(account, { desarrollo, frente });
      return false;
    }
    this.allCuentas = this.allCuentas.filter((other) => other.id !== id);
    void this.stores.whileSaving(() => this.stampRelated(id));
    const hint = await this.downloadAccount(id);
    this.changingIds.delete(id);
    void this.notifications.showToast(`La modificación fue exitosa. ${hint}`);
    return true;
  }

  /**
   * Downloads the account that the user has added to their perimeter, so that it appears in the tab "Mis
   * Clientes". Returns a message that tells the user whether it is already there, or only after the next
   * sign-in.
   */
  private async downloadAccount(id: string): Promise<string> {
    try {
      await this.accountDownload.download([id]);
      return 'La cuenta ya está en «Mis Clientes».';
    } catch (error) {
      console.error(error);
      return 'La cuenta aparecerá en «Mis Clientes» cuando vuelva a iniciar sesión.';
    }
  }

  isChanging({ id }: homeAccount): boolean {
    return this.changingIds.has(id);
  }

  private async count(): Promise<number> {
    try {
      const accountCount = await this.loading.whileReading(
        'Comprobando cuentas...',
        async () => {
          const { records } = await this.http.get<{ expr0: number }>(this.queries.count);
          const count = records[0]?.expr0 ?? 0;
          if (!count) this.showMessage('Aviso', 'No tienes ninguna cuenta asignada');
          if (count > maxAccounts) void this.fillOptions();
          return count;
        },
        untilEnd,
      );
      this.hasDownloadFailed = accountCount === undefined;
      return accountCount ?? 0;
    } catch (error) {
      console.error(error);
      this.hasDownloadFailed = true;
      this.showMessage('Error', withReason(`${failedDownloadMessage} mas tarde`, error));
      return 0;
    }
  }

  private async fillOptions(): Promise<void> {
    const owners = await this.lanzarQuery<{ OwnerId: string; Name: string }>(this.queries.owners);
    if (!owners.length) return;
    addOptions(
      this.gcaSelect,
      owners.map(({ OwnerId, Name }) => ({ value: OwnerId, label: Name })),
    );
    const distributors = await this.lanzarQuery<{ Id: string; Name: string }>(
      this.queries.distributors,
    );
    addOptions(
      this.disSelect,
      distributors.map(({ Id, Name }) => ({ value: Id, label: Name })),
    );
  }

  private async lanzarQuery<T>(soql: string): Promise<T[]> {
    try {
      return await this.http.getAll<T>(soql);
    } catch (error) {
      console.error(error);
      const failure =
        error instanceof HttpFailure
          ? 'No se ha podido consultar sus GCAs en la Base de Datos, por favor, vuelva a intentarlo mas tarde'
          : `${failedDownloadMessage} más tarde`;
      this.showMessage('Error', withReason(failure, error));
      return [];
    }
  }

  /**
   * Downloads the accounts that match the filters. If there are none or the download fails, tells the user
   * and returns an empty list.
   */
  private async download(): Promise<homeAccount[]> {
    let task = 'obtener las cuentas';
    let emptyMessage = '';
    const fetchRows = (soql: string) =>
      this.apex.verTodo(soql, (message) => (emptyMessage ||= message));
    try {
      const rows = await this.loading.whileReading(
        'Descargando cuentas...',
        async () => {
          const segmentationsRequest = this.isPro
            ? undefined
            : fetchRows(this.queries.segmentations);
          // If both requests fail, the user is only told about the accounts.
          segmentationsRequest?.catch(() => undefined);
          const accounts = await fetchRows(this.queries.accounts(this.filters));
          if (accounts.length) {
            task = 'obtener la segmentacion';
            const segmentations = (await segmentationsRequest) ?? [];
            if (this.isPro || segmentations.length) return this.rowsOf(accounts, segmentations);
          }
          if (emptyMessage)
            this.showMessage('Aviso', this.isPro ? this.noMatchMessage : emptyMessage);
          return [];
        },
        untilEnd,
      );
      this.hasDownloadFailed = !rows;
      return rows ?? [];
    } catch (error) {
      console.error(error);
      this.hasDownloadFailed = true;
      this.showMessage('Error', failedRequestMessage(task, error));
      return [];
    }
  }

  private rowsOf(accounts: Row[], segmentations: Row[]): homeAccount[] {
    this.segmentations = groupBy(
      segmentations.map((row) => new Segmentacion(row)),
      'KX_fld_pdv__c',
    );
    const labels = { fronts: this.fronts(), executions: [] };
    return accounts.map((row) => {
      const account = new Account(row);
      const [segmentation = new Segmentacion()] = this.segmentations.get(account.Id) ?? [];
      return homeAccountOf(account, segmentation, labels);
    });
  }

  private get noMatchMessage(): string {
    const { codigoPostal, gca } = this.filters;
    const owner = this.gcaSelect.find(({ value }) => value === gca);
    const criteria = [
      codigoPostal && `con el codigo postal: ${codigoPostal}`,
      owner && `del GCA: ${owner.label}`,
    ];
    return `No tienes asignado ningun punto de venta ${criteria.filter(Boolean).join(' y ')}`;
  }

  private saveChange(id: string, change: PerimeterChange): Promise<boolean> {
    const errorMessage = 'Algo ha salido mal durante la modificacion';
    if ('desarrollo' in change)
      return this.save('Account', id, { KX_fld_desarrollo__c: change.desarrollo }, errorMessage);
    // If a colleague has deleted the segmentation of the account, the ID of the segmentation is unknown. The
    // save then fails, and the user sees the error message.
    const [segmentation] = this.segmentations.get(id) ?? [];
    return this.save(
      segmentationObject,
      segmentation?.Id ?? '',
      { KX_fld_frente__c: change.frente },
      errorMessage,
    );
  }

  /**
   * Writes the current time to the other records of an account that the user has added to their perimeter,
   * such as its contacts. Runs in the background, but a sign-out waits until it has ended.
   */
  private stampRelated(id: string): Promise<unknown> {
    const account = soqlText(id);
    return Promise.all([
      this.isPro
        ? this.stampMatching(segmentationObject, `KX_fld_pdv__r.Id = ${account}`, 'segmentacion')
        : this.stamp('Account', id, 'Account'),
      this.stampMatching('Contact', `AccountId = ${account}`),
      this.stampMatching('KX_obj_relPdvDis__c', `KX_fld_pdv__r.Id = ${account}`),
    ]);
  }

  private async stampMatching(object: string, condition: string, subject?: string): Promise<void> {
    try {
      const records = await this.http.getAll<{ Id: string }>(
        `SELECT Id FROM ${object} where (${condition}) LIMIT 10000`,
      );
      await Promise.all(records.map(({ Id }) => this.stamp(object, Id, subject)));
    } catch (error) {
      console.error(error);
    }
  }

  private stamp(object: string, id: string, subject?: string): Promise<boolean> {
    const stamp = { Velmo_fld_offlineVelmo__c: this.dates.formatCreatedDated() };
    return this.save(object, id, stamp, subject && `Algo ha salido mal durante la ${subject}`);
  }

  /**
   * Saves a record that is not in an in-memory store. If the save fails, shows `errorMessage` to the user,
   * unless it is empty.
   */
  private save(object: string, Id: string, fields: Row, errorMessage?: string): Promise<boolean> {
    const showError = (failure: unknown) =>
      errorMessage && this.notifications.showToast(withReason(errorMessage, failure));
    return this.saving.update<Row & { Id: string }>(object, { Id }, fields, showError, {
      withUnchangedFields: true,
    });
  }

  /**
   * Shows a message, but doesn't wait until the user closes it. The list of accounts behind the message is
   * then updated immediately.
   */
  private showMessage(title: string, message: string): void {
    void this.notifications.showAlertAceptar(title, message);
  }
}

/**
 * Adds options to a drop-down list of the filter dialog, without duplicates. Changes the array itself,
 * because the dialog may already be open and show it.
 */
function addOptions(options: SelectOption[], newOptions: SelectOption[]): void {
  options.push(...removeDuplicates([...options, ...newOptions], 'value').slice(options.length));
}
