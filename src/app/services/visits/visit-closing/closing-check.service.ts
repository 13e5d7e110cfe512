import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../../constants/codes';
import type { StoreName } from '../../../constants/store-names';
import { accountFacts } from '../../../models/account-facts';
import type { Event, VisitIds } from '../../../models/event';
import { AccountDownloadService } from '../../accounts/account-download.service';
import { AccountDataService } from '../../data/account-data.service';
import { ContactDataService } from '../../data/contact-data.service';
import { EventDataService } from '../../data/event-data.service';
import { ProfileDataService } from '../../data/profile-data.service';
import { RecordTypeDataService } from '../../data/record-type-data.service';
import { SegmentacionDataService } from '../../data/segmentacion-data.service';
import { ApexService } from '../../org/apex.service';
import { DownloadsService } from '../../org/downloads.service';
import { LoadingService } from '../../screen/loading.service';
import { DateUtilsService } from '../../utils/date-utils.service';
import { ApexRefusal } from '../../utils/messages';
import { withTimeout } from '../../utils/with-timeout';
import { isOutletVisit } from '../../utils/visit-types';
import { ObjetivoResultadoDataService } from '../objetivo-resultado-data.service';
import {
  closingObstacle,
  type ClosingFacts,
  type ClosingRules,
  type ClosingState,
  type ContactWindow,
  type Obstacle,
} from './closing-rules';

interface Period {
  Velmo_fld_fechaDesde__c: string;
  Velmo_fld_fechaHasta__c: string;
}

/** Downloads that have to be complete before a visit to a point of sale is finished or annulled. */
const outletStores: Record<ClosingState, StoreName[]> = {
  [EstadoVisita.CERRADA]: ['accounts', 'segmentacion', 'contacts'],
  [EstadoVisita.NULA]: ['accounts', 'segmentacion'],
};

/** Checks whether a visit can be finished or annulled, by the rules of the current screen. */
@Injectable({ providedIn: 'root' })
export class ClosingCheckService {
  private readonly visits = inject(EventDataService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly accountDownload = inject(AccountDownloadService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly contacts = inject(ContactDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly apex = inject(ApexService);
  private readonly downloads = inject(DownloadsService);
  private readonly loading = inject(LoadingService);

  /**
   * Downloads data that could not be downloaded at the sign-in. Call this before `findObstacle`, because that
   * method would treat missing data, such as contacts, as if none existed. If the download fails again, tells
   * the user and returns false.
   */
  async downloadMissingData(id: string, state: ClosingState): Promise<boolean> {
    if (!(await this.downloads.ensureComplete('eventos', 'objetivos', 'resultados'))) return false;
    const { RecordTypeId = '' } = this.visits.getEventById(id) ?? {};
    const type = this.recordTypes.getRecordTypeDeveloperName(RecordTypeId);
    return !isOutletVisit(type) || !!(await this.downloads.ensureComplete(...outletStores[state]));
  }

  /**
   * Returns the first reason why the visit can't be closed, or undefined if it can. `visit` is the screen's
   * copy of the visit, which may contain unsaved changes. If the org has to be asked, a loading indicator
   * covers the page.
   *
   * If the account lacks a profile, channel or contact, downloads the account and checks it again, because a colleague
   * may have added what is missing.
   */
  async findObstacle(
    state: ClosingState,
    visit: Event,
    rules: ClosingRules,
  ): Promise<Obstacle | undefined> {
    let currentWindow: ContactWindow | undefined;
    const check = async () => {
      const facts = this.factsOf(visit, state);
      const obstacleWhen = (contactWindow: ContactWindow) =>
        closingObstacle(rules, { ...facts, contactWindow });
      // Only ask the org for the period in which email addresses are required if this decides whether the visit
      // can be closed.
      const strictest = obstacleWhen('inside');
      if (!strictest || obstacleWhen('outside')) return strictest;
      return obstacleWhen((currentWindow ??= await this.getSePuedeCerrarVisita()));
    };
    const obstacle = await check();
    if (!obstacle?.isAccountIncomplete) return obstacle;
    const account = visit.Velmo_fld_cuenta__c;
    const refresh = () =>
      this.accountDownload.download([account], ['accounts', 'segmentacion', 'contacts']);
    await this.loading
      .whileChecking('Comprobando la visita', () => withTimeout(refresh(), 5000))
      .catch(console.error);
    return check();
  }

  /**
   * Finds the visit in the in-memory store, by its ID in the org or by the ID that the tablet has given it.
   */
  findStored({ Id, Velmo_fld_idVelmo__c }: VisitIds): Event | undefined {
    return this.visits.getEventById(Id) ?? this.visits.getEventByIdApp(Velmo_fld_idVelmo__c);
  }

  /** Whether the visit itself or the planned next visit is on a weekend. */
  isOnWeekend({ StartDateTime, Velmo_fld_fechaProximaVisita__c }: Event): boolean {
    return [Velmo_fld_fechaProximaVisita__c, StartDateTime].some((date) =>
      this.dates.isWeekend(date),
    );
  }

  private factsOf(visit: Event, state: ClosingState): Omit<ClosingFacts, 'contactWindow'> {
    const { RecordTypeId } = visit;
    const { objetivos, resultados } = this.goals;
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    return {
      state,
      type: this.recordTypes.getRecordTypeDeveloperName(RecordTypeId),
      visit,
      isOnWeekend: this.isOnWeekend(visit),
      isInStore: !!this.findStored(visit),
      objectives: objetivos.of(visit).map((objective) => objective.Velmo_fld_objetivo__c),
      results: resultados.of(visit).map((result) => result.Velmo_fld_objetivos__c),
      account:
        account && accountFacts(account, this.segmentations.getSegmentacionByPdv(account.Id)),
      profile: this.profiles.myProfile,
      contacts: this.contacts.getContactsByAccountId(visit.Velmo_fld_cuenta__c),
    };
  }

  /**
   * Asks the org for the period in which a visit can only be closed if its account has a contact with an
   * email address. Returns whether today is "inside" or "outside" this period. Also returns "outside" if the
   * org reports an error code, and "unknown" if the request fails or the response contains no dates.
   */
  private async getSePuedeCerrarVisita(): Promise<ContactWindow> {
    try {
      const body = [
        'SELECT Velmo_fld_fechaDesde__c, Velmo_fld_fechaHasta__c from Velmo_cmt_fechaValidContactoVisita__mdt',
      ];
      const answer = await this.loading.whileChecking('Comprobando la visita', () =>
        this.apex.request<{ listaRegistros: Period[] }>('verTodo', { body }),
      );
      const [period] = answer?.listaRegistros ?? [];
      if (!period) return 'unknown';
      const { Velmo_fld_fechaDesde__c: from, Velmo_fld_fechaHasta__c: to } = period;
      return this.dates.isDateBetweenDates(new Date(), from, to) ? 'inside' : 'outside';
    } catch (error) {
      if (error instanceof ApexRefusal) return 'outside';
      console.error(error);
      return 'unknown';
    }
  }
}
