import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import { EnlaceDataService } from '../../../services/data/enlace-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { ListEndComponent } from '../../basics/tables/list-end.component';
import { RenderedRows } from '../../basics/tables/rendered-rows';
import { AlertsFilterComponent } from '../alerts-filter/alerts-filter.component';
import type { Category } from '../alerts-filter/category';
import { AlertAnswersService } from './alert-answers.service';
import { AlertCardComponent } from './alert-card/alert-card.component';
import { categoriesOf, matchesSearch, isInCategory, initialCategory, reportOf } from './alert-list';
import type { AlertRow } from './alert-row';
import { AlertRowsService } from './alert-rows.service';

const alertObject = 'Velmo_obj_alertas__c';

/** List of unanswered alerts by category, for one point of sale or for all points of sale. */
@Component({
  selector: 'app-alertas2',
  templateUrl: 'alertas2.component.html',
  styleUrl: 'alertas2.component.css',
  host: { class: 'full-height' },
  imports: [AlertCardComponent, AlertsFilterComponent, IonButton, ListEndComponent],
})
export class Alertas2Component {
  /**
   * ID of the point of sale whose alerts are listed. If it is empty, the alerts of all points of sale are
   * listed.
   */
  readonly pdv = input('');
  /** Number of unanswered alerts in all categories. */
  readonly total = output<number>();

  private readonly answers = inject(AlertAnswersService);
  private readonly downloads = inject(DownloadsService);
  private readonly links = inject(EnlaceDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly alertRows = inject(AlertRowsService);
  private readonly webview = inject(WebviewService);

  private readonly onlyOpenings = this.profiles.isGCC || this.profiles.isPro;
  protected readonly filterCategories = categoriesOf(
    inject(RecordTypeDataService).getRecordTypesByObject(alertObject),
    this.onlyOpenings,
  );
  /**
   * Alerts that were unanswered when the list appeared. Alerts that are closed later stay for a few seconds,
   * so that the list doesn't move under the user's finger.
   */
  private readonly alertasAuxPdv = linkedSignal({
    source: this.pdv,
    computation: (pdv) => untracked(() => this.alertRows.rowsOf(pdv, this.onlyOpenings)),
  });
  protected readonly categoria = linkedSignal({
    source: this.pdv,
    computation: () =>
      untracked(() => initialCategory(this.filterCategories, this.alertasAuxPdv())),
  });
  protected readonly inputSearchbar = signal('');

  private readonly alertasPdv = computed(() =>
    this.alertasAuxPdv()
      .filter(isInCategory(this.categoria()))
      .filter(matchesSearch(this.inputSearchbar())),
  );
  protected readonly renderedRows = new RenderedRows(this.alertasPdv, {
    step: 10,
    source: () => [this.categoria(), this.inputSearchbar()],
  });
  protected readonly totalAlertas = computed(() => this.countOpen(this.alertasPdv()));
  protected readonly openAlertCount = computed(() => this.countOpen(this.alertasAuxPdv()));
  private readonly report = computed(() => reportOf(this.categoria()));
  protected readonly hasReport = computed(() => {
    const { link, isAlwaysOffered } = this.report() ?? {};
    return isAlwaysOffered || (link && this.links.getEnlaceByName(link));
  });
  /** Whether the user is touching the list of alerts. */
  protected readonly isTouched = signal(false);

  constructor() {
    effect(() => this.total.emit(this.openAlertCount()));
  }

  protected isDone({ alerta }: AlertRow): boolean {
    return this.answers.doneAlerts().has(alerta);
  }

  /**
   * Whether the card of an alert can disappear, because the org has closed the alert and the user isn't
   * touching the list.
   */
  protected isLeaving({ alerta }: AlertRow): boolean {
    return !alerta.Velmo_fld_alertaActiva__c && !this.isTouched();
  }

  protected remove(row: AlertRow): void {
    this.alertasAuxPdv.update((rows) => rows.filter((one) => one !== row));
  }

  protected onInput(search: string): void {
    this.inputSearchbar.set(search);
    this.resetList();
  }

  protected changeFilters(category: Category['key']): void {
    this.categoria.set(category);
    this.resetList();
  }

  protected async openPower(): Promise<void> {
    const { link } = this.report()!;
    if (await this.downloads.ensureComplete('enlaces'))
      await this.webview.openSafari(this.links.getEnlaceByName(link));
  }

  private countOpen(rows: AlertRow[]): number {
    return rows.filter((row) => !this.isDone(row)).length;
  }

  private resetList(): void {
    this.alertasAuxPdv.update((rows) =>
      rows.filter(({ alerta }) => alerta.Velmo_fld_alertaActiva__c),
    );
  }
}
