import { computed, inject, Injectable, signal } from '@angular/core';
import { EstadoVisita } from '../../../constants/codes';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService, mayOverlap } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { HttpService } from '../../../services/org/http.service';
import { LoadingService, untilEnd } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { sortRows } from '../../../services/utils/sort-rows';
import { failedRequestMessage } from '../../../services/utils/messages';
import { withTimeout } from '../../../services/utils/with-timeout';
import { HomeRowsService } from '../home-rows.service';
import { PagesService } from '../../../services/screen/pages.service';
import { TodayService } from '../../../services/screen/today.service';

type Figures = Pick<
  homeAccount,
  'diferenciaAcVentaActualYAnterior' | 'acumuladoAcVentaAnioActual' | 'cumplimientoPicos'
>;
type KpiAnswer = Record<string, { [Name in keyof Figures]?: number | null } | undefined>;

/** Update of `listaSemana` for the given visits, with the sales figures of the given day. */
interface Update {
  visits: homeAccount[];
  day: Date;
  end: Promise<void>;
}

/** Accounts with a visit in the current week, and their sales figures, which are downloaded on each day. */
@Injectable()
export class WeekAccountsService {
  listaSemana: homeAccount[] = [];

  private readonly accounts = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly rows = inject(HomeRowsService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly dates = inject(DateUtilsService);
  private readonly today = inject(TodayService);
  private readonly users = inject(UserDataService);
  private readonly figures = new Map<string, Figures>();
  /** Day on which the sales figures were downloaded. Undefined until the first download has succeeded. */
  private downloadDay?: Date;
  /** Whether the user has seen that the figures could not be downloaded. */
  private isFailureShown = false;

  /**
   * Accounts with a visit in the current week, in the order of the visits. Includes visits of colleagues. An
   * account with two visits is listed twice.
   */
  readonly visits = computed(() => this.getVisits(this.today.week().days), {
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  /**
   * Visits whose accounts are in `listaSemana`. After a visit was planned or annulled, they differ from
   * `visits` until `listaSemana` is updated. Undefined until the first download has ended.
   */
  private loadedVisits?: homeAccount[];
  /**
   * Latest update of `listaSemana`, while it is running. Further calls for the same visits and day share it. An update
   * for others waits for it, so that it only downloads figures that are still missing.
   */
  private update?: Update;
  /** Changes when the figures have to be downloaded again. */
  readonly retryCount = signal(0);

  /**
   * Whether the first download of the week's accounts has ended. Before that, `listaSemana` is empty even if
   * there are visits in the current week.
   */
  get isLoaded(): boolean {
    return !!this.loadedVisits;
  }

  /** Downloads figures that are missing because an earlier download has failed. */
  retryFailure(): void {
    if (this.isLoaded && this.missingFigures().length) this.retryCount.update((count) => count + 1);
  }

  /**
   * Updates the accounts in `listaSemana` if the visits of the week have changed, or if the figures are not of
   * today. Returns whether `listaSemana` has changed meanwhile.
   */
  async reloadAccounts(): Promise<boolean> {
    const previousList = this.listaSemana;
    const visits = this.visits();
    const day = this.today.day();
    if (visits !== this.update?.visits || day !== this.update.day)
      this.update = { visits, day, end: this.loadAccounts(this.update) };
    const { update } = this;
    await update.end;
    if (update === this.update) this.update = undefined;
    return this.listaSemana !== previousList;
  }

  private async loadAccounts(previousUpdate?: Update): Promise<void> {
    // Don't wait long, because some responses never arrive.
    if (previousUpdate && this.missingFigures().length)
      await withTimeout(previousUpdate.end, 5000).catch(console.error);
    // Show the loading indicator only for the first download. During later ones, the previous list stays
    // visible.
    const hasNewFigures =
      this.missingFigures().length > 0 &&
      (await this.loading.whileReading(
        this.isLoaded ? '' : 'Descargando información de la semana',
        () => this.readFigures(),
        untilEnd,
      ));
    // The visits may have changed during the download. The next update then downloads the missing figures.
    const visits = this.visits();
    if (visits === this.loadedVisits && !hasNewFigures) return;
    this.loadedVisits = visits;
    this.listaSemana = visits.map((row) => ({
      ...row,
      ...(this.figures.get(row.id) ?? figuresOf(undefined)),
    }));
  }

  /**
   * Returns the IDs of the accounts whose sales figures have to be downloaded. On a new day, these are all accounts: the
   * figures cover the time until the end of the previous month, so some cards would otherwise show older figures than
   * others after the first of a month.
   */
  private missingFigures(): string[] {
    const isNewDay = this.today.day() !== this.downloadDay;
    const accounts = this.visits().map(({ id }) => id);
    return isNewDay ? accounts : accounts.filter((id) => !this.figures.has(id));
  }

  private getVisits(days: Date[]): homeAccount[] {
    const week = new Set(days.map((day) => this.dates.getDayFromSFDate(day)));
    const events = this.events.getEvents().filter(mayOverlap(days[0], days.at(-1)));
    return sortRows(events, { by: 'StartDateTime', descending: false }).flatMap((event) => {
      const { OwnerId, Velmo_fld_cuenta__c: id } = event;
      // Accounts outside the user's perimeter are only relevant if the user visits them.
      const account =
        OwnerId === this.users.userId
          ? this.accounts.getAccountById(id)
          : this.accounts.findInPerimeter(id);
      if (!account || event.Velmo_fld_estado__c === EstadoVisita.NULA) return [];
      const fecha = this.dates.getDayFromSFDate(event.StartDateTime);
      return week.has(fecha) ? { ...this.rows.rowOf(account), fecha } : [];
    });
  }

  /**
   * Downloads missing sales figures, and returns whether that has succeeded. If not, the cards keep their previous
   * figures. If there are none, tells the user.
   */
  private async readFigures(): Promise<boolean> {
    const visits = this.visits();
    const day = this.today.day();
    const ids = this.missingFigures();
    try {
      const answer = (await this.http.postApexRest<KpiAnswer | null>('home', ids)) ?? {};
      // Ignore yesterday's figures. The next update downloads those of today.
      if (day !== this.today.day()) return false;
      if (day !== this.downloadDay) this.figures.clear();
      for (const id of ids) this.figures.set(id, figuresOf(answer[id]));
      this.downloadDay = day;
      this.isFailureShown = false;
      return true;
    } catch (error) {
      console.error(error);
      const hasFigures = ids.every((id) => this.figures.has(id));
      // Don't tell the user if the next update is about to repeat the download.
      const isRepeated = visits !== this.visits() || day !== this.today.day();
      if (hasFigures || isRepeated || this.isFailureShown || this.pages.hasLeftPage) return false;
      this.isFailureShown = true;
      void this.notifications.showAlertAceptar(
        'Error',
        failedRequestMessage('obtener los KPI', error),
      );
      return false;
    }
  }
}

const figuresOf = (answer: KpiAnswer[string]): Figures => ({
  diferenciaAcVentaActualYAnterior: answer?.diferenciaAcVentaActualYAnterior ?? null,
  acumuladoAcVentaAnioActual: answer?.acumuladoAcVentaAnioActual ?? null,
  cumplimientoPicos: answer?.cumplimientoPicos ?? null,
});
