import { inject, Injectable } from '@angular/core';
import { developerNames, TipoEjecucion } from '../../constants/codes';
import { syncDownDistributors } from '../../constants/downloads';
import { Account } from '../../models/account';
import type { SincroRecord, PendingDraft } from '../../models/pending-change';
import type { Row } from '../../models/record';
import { ApexService } from '../org/apex.service';
import { EventsService } from '../screen/events.service';
import { isStr2IncludedInStr1 } from '../utils/texts';
import { ProfileDataService } from './profile-data.service';
import { isAlive, RecordStore } from './record-store';
import { RecordTypeDataService } from './record-type-data.service';
import { SegmentacionDataService } from './segmentacion-data.service';

const { account: accountTypes, profile: profileNames } = developerNames;

/**
 * In-memory store of the accounts that the user works with: points of sale and distributors. It also has accounts
 * outside the user's perimeter if other records need them, such as a visit. No list contains these.
 */
@Injectable({ providedIn: 'root' })
export class AccountDataService extends RecordStore<Account> {
  readonly apiName = 'Account';
  protected readonly type = Account;

  readonly getAccounts = this.list;
  readonly getAccountById = this.findAlive;

  private readonly events = inject(EventsService);
  private readonly apex = inject(ApexService);
  private readonly profiles = inject(ProfileDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  /** IDs of the accounts that were not in the sign-in download. */
  private readonly additionalIds = new Set<string>();

  override clear(): void {
    super.clear();
    this.additionalIds.clear();
  }

  /** Returns all accounts in the user's perimeter. */
  override list(): Account[] {
    return super.list().filter((account) => this.isInPerimeter(account));
  }

  override merge(rows: Row[]): void {
    for (const { Id } of rows) if (!this.find(Id as string)) this.additionalIds.add(Id as string);
    super.merge(rows);
  }

  /** Returns the account with this ID if it is in the user's perimeter. */
  findInPerimeter(id: string): Account | undefined {
    const account = this.findAlive(id);
    return account && this.isInPerimeter(account) ? account : undefined;
  }

  /**
   * Stores the downloaded accounts. For GCC users, the download contains no distributors, so a second request
   * fetches them. If that request fails, the points of sale are stored nevertheless.
   */
  async setAccounts(rows: Row[], profileName: string): Promise<void> {
    this.set(rows);
    if (profileName === profileNames.GCC)
      await this.downloads
        .run('distribuidoresGCC', () => this.appendDistributors())
        .catch((error: unknown) => console.error('error en la peticion de cuentas', error));
    if (
      profileName === profileNames.GCA &&
      this.list().some((account) => account.Lum_fld_incluidoEnLumaro__c)
    )
      this.events.event.next({ eventName: 'verGastos' });
  }

  getAccountByIdCRM(id: string): Account | undefined {
    return this.findBy('KX_fld_id__c', id).find(isAlive);
  }

  /** Returns the first account whose name contains the text, ignoring accents and case. */
  getAccountByName(name: string): Account | undefined {
    return this.list().find((account) => isStr2IncludedInStr1(account.Name, name));
  }

  getAccountName(id: string): string {
    return this.getAccountById(id)?.Name ?? '';
  }

  nameOf(id: string): string {
    return this.getAccountName(id);
  }

  getAccountsByRecordType(id: string): Account[] {
    return this.findBy('RecordTypeId', id).filter(
      (account) => isAlive(account) && this.isInPerimeter(account),
    );
  }

  getAccountsDis(): Account[] {
    return this.getAccountsByRecordType(this.recordTypeIdOf(accountTypes.Distribuidor));
  }

  getAccountsNoDis(): Account[] {
    const distributor = this.recordTypeIdOf(accountTypes.Distribuidor);
    return this.list().filter(({ RecordTypeId }) => RecordTypeId !== distributor);
  }

  /**
   * Returns the ID of an account record type. `developerName` is its fixed name in the org, such as
   * "KX_rt_pdv".
   */
  recordTypeIdOf(developerName: string): string {
    return this.recordTypes.getRecordTypeByDeveloperName(developerName, this.apiName)?.Id ?? '';
  }

  /**
   * Returns the fixed name of an account's record type: "KX_rt_pdv" for points of sale, or
   * "KX_rt_distribuidor".
   */
  getAccountType(accountRecordTypeId: string): string {
    return this.recordTypes.getRecordTypeDeveloperName(accountRecordTypeId);
  }

  /** Whether the account is a point of sale. */
  isPdv({ RecordTypeId }: Account): boolean {
    return this.getAccountType(RecordTypeId) === accountTypes.Pdv;
  }

  /** Whether the account is a point of sale with recurring visits. */
  isRecurring(account: Account): boolean {
    const { KX_fld_ejecucion__c } = this.segmentations.getSegmentacionByPdv(account.Id);
    return this.isPdv(account) && KX_fld_ejecucion__c === TipoEjecucion.EC;
  }

  /**
   * Whether the user looks after the account. GCC users look after points of sale with the fronts KM and CB, and
   * promoters after those with the mark "Desarrollo de botella".
   */
  isOwn(account: Account): boolean {
    if (!this.isPdv(account)) return true;
    if (this.profiles.isPro) return account.KX_fld_desarrollo__c;
    const front = this.segmentations.getSegmentacionByPdv(account.Id).KX_fld_frente__c;
    return !this.profiles.isGCC || front === 'KM' || front === 'CB';
  }

  /**
   * Returns the points of sale that are due for a recurring visit, except those for which the visit is
   * already planned.
   */
  getRecurrenceAccount(): Account[] {
    const now = new Date();
    return this.getAccountsByRecordType(this.recordTypeIdOf(accountTypes.Pdv)).filter(
      (account) =>
        account.KX_fld_fechadeAlerta__c &&
        !account.KX_fld_isRecurrencyPlanned__c &&
        !account.KX_fld_bloqueado__c &&
        !account.Velmo_fld_motivoCierreVisitaRec__c &&
        this.segmentations.isEC(account.Id) &&
        this.dates.getDateFromString(account.KX_fld_fechadeAlerta__c) <= now,
    );
  }

  /**
   * Returns the points of sale that are enabled for remote visits. Empty for users without the profile GCA,
   * because they make no remote visits.
   */
  getVisitasVirtuales(): Account[] {
    if (!this.profiles.isGCA) return [];
    return this.getAccountsByRecordType(this.recordTypeIdOf(accountTypes.Pdv)).filter(
      (account) => account.Velmo_fld_habilitadoParaTelematicas__c,
    );
  }

  obtenerNumeroDeCuentasConVisitaVirtual(): number {
    return this.list().filter((account) => account.Velmo_fld_visitaVirtual__c).length;
  }

  isAccountCanalSet(idAccount: string): boolean {
    return !!this.segmentations.getSegmentacionByPdv(idAccount).KX_fld_canal__c;
  }

  /** Returns a function that describes unsaved input for an account in the list of pending changes. */
  draftDescriber(object: string): (id: string) => PendingDraft {
    return (id) => ({ object, name: this.getAccountName(id) });
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Cuenta', ({ Name }) => Name);
  }

  /**
   * Whether lists contain the account. Accounts of the sign-in download stay in the lists until the next sign-in, even
   * if their segmentation could not be downloaded.
   */
  private isInPerimeter(account: Account): boolean {
    return !this.additionalIds.has(account.Id) || this.isOwn(account);
  }

  private async appendDistributors(): Promise<void> {
    const distributors = await this.apex.verTodo(syncDownDistributors.target.query);
    // Skip distributors that `AccountDownloadService` has already added.
    this.append(distributors.filter(({ Id }) => !this.find(Id as string)));
  }
}
