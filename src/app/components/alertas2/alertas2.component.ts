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
  viewChild,
  type ElementRef,
} from '@angular/core';
import { IonButton, IonInfiniteScroll } from '@ionic/angular';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { WebviewService } from '../../services/webview.service';
import { AlertsFilterComponent } from '../alerts-filter/alerts-filter.component';
import type { Category } from '../alerts-filter/category-width';
import { DrawnRows } from '../drawn-rows';
import { AlertAnswersService } from './alert-answers.service';
import { AlertCardComponent } from './alert-card/alert-card.component';
import { categoriesOf, isFoundBy, isOf, preselected, reportOf } from './alert-list';
import type { AlertRow } from './alert-row';
import { AlertRowsService } from './alert-rows.service';

const object = 'Velmo_obj_alertas__c';
/** How long the hand has to be away before the cards that are done leave, in milliseconds. */
const pause = 3000;

/** The alerts that wait for an answer, of all points of sale or of one, by category. */
@Component({
  selector: 'app-alertas2',
  templateUrl: 'alertas2.component.html',
  styleUrl: 'alertas2.component.css',
  imports: [AlertCardComponent, AlertsFilterComponent, IonButton, IonInfiniteScroll],
})
export class Alertas2Component {
  /** The id of a point of sale. */
  readonly pdv = input('');
  /** How many there are to answer, in all categories. */
  readonly total = output<number>();

  private readonly answers = inject(AlertAnswersService);
  private readonly links = inject(EnlaceDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly rows = inject(AlertRowsService);
  private readonly webview = inject(WebviewService);

  private readonly onlyOpenings = this.profiles.isGCC || this.profiles.isPro;
  protected readonly filterCategories = categoriesOf(
    inject(RecordTypeDataService).getRecordTypesByObject(object),
    this.onlyOpenings,
  );
  /** As they stood when the list was opened: what is saved later, here or elsewhere, moves no card. */
  protected readonly alertasAuxPdv = computed(() => {
    const pdv = this.pdv();
    return untracked(() => this.rows.rowsOf(pdv, this.onlyOpenings));
  });
  protected readonly categoria = linkedSignal({
    source: this.pdv,
    computation: () => untracked(() => preselected(this.filterCategories, this.alertasAuxPdv())),
  });
  protected readonly inputSearchbar = signal('');

  /** The alerts that were done when the hand was last away. Those of them that the org refuses come back. */
  private readonly left = signal(this.answers.done());
  private readonly found = computed(() =>
    this.alertasAuxPdv().filter(isOf(this.categoria())).filter(isFoundBy(this.inputSearchbar())),
  );
  private readonly alertasPdv = computed(() =>
    this.found().filter((row) => !this.isDone(row) || !this.left().has(row.alerta.Id)),
  );
  protected readonly drawn = new DrawnRows(this.alertasPdv, { step: 10, source: this.found });
  protected readonly totalAlertas = computed(() => this.openOf(this.found()).length);
  protected readonly waiting = computed(() => this.openOf(this.alertasAuxPdv()));
  protected readonly report = computed(() => reportOf(this.categoria()));
  protected readonly hasReport = computed(() => {
    const { link, isAlwaysOffered } = this.report() ?? {};
    return isAlwaysOffered || (link && this.links.getEnlaceByName(link));
  });
  private readonly scrolled = viewChild.required<ElementRef<HTMLElement>>('scrolled');
  /** A finger lies on the list. */
  protected readonly isTouched = signal(false);

  constructor() {
    effect(() => this.total.emit(this.waiting().length));
    effect((onCleanup) => {
      if (this.isTouched() || this.answers.done() === this.left()) return;
      const timer = setTimeout(() => this.clearDone(), pause);
      onCleanup(() => clearTimeout(timer));
    });
  }

  protected isDone({ alerta }: AlertRow): boolean {
    return this.answers.done().has(alerta.Id);
  }

  protected onInput(search: string): void {
    this.inputSearchbar.set(search);
    this.beginAnew();
  }

  protected changeFilters(category: Category['key']): void {
    this.categoria.set(category);
    this.beginAnew();
  }

  protected openPower(): void {
    void this.webview.openSafari(this.links.getEnlaceByName(this.report()!.link));
  }

  private openOf(rows: AlertRow[]): AlertRow[] {
    return rows.filter((row) => !this.isDone(row));
  }

  private beginAnew(): void {
    this.clearDone();
    this.scrolled().nativeElement.scrollTop = 0;
  }

  private clearDone(): void {
    this.left.set(this.answers.done());
  }
}
