import { inject, Injectable } from '@angular/core';
import { inOrder } from '../../../services/utils/in-order';
import { EstadoVisita } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService, near } from '../../../services/data/event-data.service';
import { HttpService } from '../../../services/http.service';
import { LoadingService } from '../../../services/loading.service';
import { NotificationsService } from '../../../services/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { failedRequest } from '../../../services/utils/messages';
import { HomeRowsService } from '../home-rows.service';
import { workingWeek } from '../working-week';

type Figures = Pick<
  homeAccount,
  'diferenciaAcVentaActualYAnterior' | 'acumuladoAcVentaAnioActual' | 'cumplimientoPicos'
>;
type KpiAnswer = Record<string, { [Name in keyof Figures]?: number | null } | undefined>;

/** The accounts that are visited in the week, with their figures. They are read once for a home page. */
@Injectable()
export class WeekAccountsService {
  /** In the order that the user gave them last. */
  listaSemana: homeAccount[] = [];
  /** Before, an empty week means nothing. */
  isKnown = false;

  private readonly accounts = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly rows = inject(HomeRowsService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly dates = inject(DateUtilsService);

  /** Makes the list: an account for each visit of the week, whoever makes it, from the first to the last. */
  async reloadAccounts(): Promise<void> {
    this.listaSemana = await this.loading.during(
      'Descargando información de la semana',
      async () => {
        const visits = this.getVisits(workingWeek(new Date()).days);
        const figures = visits.length
          ? await this.getKPI(visits.map(({ account }) => account.Id))
          : {};
        return visits.map(({ account, fecha }) => ({
          ...this.rows.rowOf(account),
          fecha,
          ...figuresOf(figures[account.Id]),
        }));
      },
    );
    this.isKnown = true;
  }

  private getVisits(days: Date[]): { account: Account; fecha: string }[] {
    const week = new Set(days.map((day) => this.dates.getDayFromSFDate(day)));
    const events = this.events.getEvents().filter(near(days[0], days.at(-1)));
    return inOrder(events, { by: 'StartDateTime', descending: false }).flatMap((event) => {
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
      void this.notifications.showAlertAceptar('Error', failedRequest('obtener los KPI', error));
      return {};
    }
  }
}

const figuresOf = (answer: KpiAnswer[string]): Figures => ({
  diferenciaAcVentaActualYAnterior: answer?.diferenciaAcVentaActualYAnterior ?? 0,
  acumuladoAcVentaAnioActual: answer?.acumuladoAcVentaAnioActual ?? 0,
  cumplimientoPicos: answer?.cumplimientoPicos ?? 0,
});
