import { inject, Injectable } from '@angular/core';
import { developerNames, EstadoVisita } from '../../constants/codes';
import type { Account } from '../../models/account';
import type { homeAccount } from '../../models/home-account';
import { AccountDataService } from '../../services/data/account-data.service';
import { EventDataService, near } from '../../services/data/event-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { SegmentacionDataService } from '../../services/data/segmentacion-data.service';
import { HttpService } from '../../services/http.service';
import { LoadingService } from '../../services/loading.service';
import { NotificationsService } from '../../services/notifications.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { GeneralUtilsService } from '../../services/utils/general-utils.service';
import { failedRequest } from '../../services/utils/messages';
import { homeAccountOf, type SegmentationLabels } from './home-rows';

type Figures = Pick<
  homeAccount,
  'diferenciaAcVentaActualYAnterior' | 'acumuladoAcVentaAnioActual' | 'cumplimientoPicos'
>;
type KpiAnswer = Record<string, { [Name in keyof Figures]?: number | null } | undefined>;

const { GCC, PRO_QVR } = developerNames.profile;

/** Makes the lists of the home page out of what was downloaded. */
@Injectable({ providedIn: 'root' })
export class HomeListsService {
  private readonly accounts = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly events = inject(EventDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly dates = inject(DateUtilsService);
  private readonly utils = inject(GeneralUtilsService);

  private labels: SegmentationLabels = { fronts: [], executions: [] };

  /** An account for each visit of these days, whoever makes it, in the order of the days. */
  reloadAccounts(days: Date[]): Promise<homeAccount[]> {
    return this.loading.during('Descargando información de la semana', async () => {
      await this.cargarPickList();
      const visits = this.getVisits(days);
      const figures = visits.length
        ? await this.getKPI(visits.map(({ account }) => account.Id))
        : {};
      return visits.map(({ account, fecha }) => ({
        ...this.rowOf(account),
        fecha,
        ...figuresOf(figures[account.Id]),
      }));
    });
  }

  /** The user's own accounts of a type: all distributors, and the points of sale he looks after. */
  dameMisCuentasMejor(recordTypeId: string): homeAccount[] {
    const ofType = this.accounts.getAccountsByRecordType(recordTypeId);
    return ofType.filter((account) => this.isOwn(account)).map((account) => this.rowOf(account));
  }

  private async cargarPickList(): Promise<void> {
    const [fronts, executions] = await Promise.all(
      ['KX_fld_frente__c', 'KX_fld_ejecucion__c'].map((field) =>
        this.utils.cargarPicklist2(this.segmentations.apiName, field),
      ),
    );
    this.labels = { fronts, executions };
  }

  private getVisits(days: Date[]): { account: Account; fecha: string }[] {
    const week = new Set(days.map((day) => this.dates.getDayFromSFDate(day)));
    const events = this.events.getEvents().filter(near(days[0], days.at(-1)));
    return events.flatMap((event) => {
      const account = this.accounts.getAccountById(event.Velmo_fld_cuenta__c);
      if (!account || event.Velmo_fld_estado__c === EstadoVisita.NULA) return [];
      const fecha = this.dates.getDayFromSFDate(event.StartDateTime);
      return week.has(fecha) ? [{ account, fecha }] : [];
    });
  }

  /** Without an answer the cards show no figures. */
  private async getKPI(ids: string[]): Promise<KpiAnswer> {
    try {
      return (await this.http.postApexRest<KpiAnswer | null>('home', ids)) || {};
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar('Error', failedRequest('obtener los KPI'));
      return {};
    }
  }

  private isOwn(account: Account): boolean {
    const profile = this.profiles.myProfile;
    if (this.accounts.getAccountType(account.RecordTypeId) !== developerNames.account.Pdv)
      return true;
    if (profile === PRO_QVR) return account.KX_fld_desarrollo__c;
    const front = this.segmentations.getSegmentacionByPdv(account.Id).KX_fld_frente__c;
    return profile !== GCC || front === 'KM' || front === 'CB';
  }

  private rowOf(account: Account): homeAccount {
    const segmentation = this.segmentations.getSegmentacionByPdv(account.Id);
    return homeAccountOf(account, segmentation, this.labels);
  }
}

const figuresOf = (answer: KpiAnswer[string]): Figures => ({
  diferenciaAcVentaActualYAnterior: answer?.diferenciaAcVentaActualYAnterior ?? 0,
  acumuladoAcVentaAnioActual: answer?.acumuladoAcVentaAnioActual ?? 0,
  cumplimientoPicos: answer?.cumplimientoPicos ?? 0,
});
