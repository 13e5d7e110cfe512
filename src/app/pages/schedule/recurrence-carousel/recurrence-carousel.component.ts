import { Component, effect, inject, signal, viewChild, type ElementRef } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { RetryComponent } from '../../../components/basics/retry.component';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import {
  btnBuscar,
  btnCerrarModal,
  btnFlechaAvanzar,
  btnFlechaRetroceder,
} from '../../../constants/pictures';
import type { StoreName } from '../../../constants/store-names';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { EventsService } from '../../../services/screen/events.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { TodayService } from '../../../services/screen/today.service';
import { adviceAfter } from '../../../services/utils/messages';
import type { CarouselEntry, CarouselMode } from '../carousel-entry';
import { EliminarRecurrenciaDistriModalComponent } from '../eliminar-recurrencia-distri-modal/eliminar-recurrencia-distri-modal.component';
import { EliminarRecurrenciaModalComponent } from '../eliminar-recurrencia-modal/eliminar-recurrencia-modal.component';
import { noRecurrenceFilter } from '../recurrence-search-modal/recurrence-filter';
import { RecurrenceSearchModalComponent } from '../recurrence-search-modal/recurrence-search-modal.component';
import { VisitCardDistriComponent } from '../visit-card-distri/visit-card-distri.component';
import { VisitCardComponent } from '../visit-card/visit-card.component';
import { CarouselListsService } from './carousel-lists.service';
import { ReminderRemovalService } from './reminder-removal.service';

const cardsOnPage = 3;

interface Mode {
  value: CarouselMode;
  label: string;
  /** In-memory stores with the data that this list of the carousel needs. */
  stores: StoreName[];
  emptyMessage: string;
}

const modes: Mode[] = [
  {
    value: 'critica',
    label: 'Ver Críticas',
    stores: ['accounts', 'avisos'],
    emptyMessage: 'No tiene alertas de visita pendientes.',
  },
  {
    value: 'recurrencia',
    label: 'Ver Recurrencia',
    stores: ['accounts', 'segmentacion'],
    emptyMessage: 'No tiene visitas recurrentes pendientes.',
  },
  {
    value: 'cliente',
    label: 'Clientes no visitados',
    stores: ['accounts'],
    emptyMessage: 'No le quedan clientes sin visitar.',
  },
  {
    value: 'recurrenciaDistribuidor',
    label: 'Ver Distribuidor',
    stores: ['recurrenciaVisitasDistribuidores'],
    emptyMessage: 'No tiene visitas a distribuidores para los próximos siete días.',
  },
];

/** Carousel with cards of the accounts that are due for a visit. The user can drag them onto the calendar. */
@Component({
  selector: 'app-recurrence-carousel',
  templateUrl: 'recurrence-carousel.component.html',
  styleUrl: 'recurrence-carousel.component.css',
  imports: [
    IconButtonComponent,
    IonButton,
    RetryComponent,
    VisitCardComponent,
    VisitCardDistriComponent,
    WhenReadDirective,
  ],
  providers: [CarouselListsService],
})
export class RecurrenceCarouselComponent {
  /** Element that contains the cards, which the calendar makes draggable. */
  readonly cards = viewChild.required<ElementRef<HTMLElement>>('cards');

  private readonly lists = inject(CarouselListsService);
  private readonly reminders = inject(ReminderRemovalService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly downloads = inject(DownloadsService);
  private readonly today = inject(TodayService);

  protected readonly pictures = {
    btnBuscar,
    btnCerrarModal,
    btnFlechaAvanzar,
    btnFlechaRetroceder,
  };
  protected readonly modes = modesOf(inject(ProfileDataService));
  /** List that the carousel shows. The user can select another one. */
  private readonly selectedMode = signal(this.modes[0].value);

  /**
   * Number of cards in the selected list, before the user's filter is applied. Undefined if it is unknown.
   */
  protected total?: number;
  protected page: CarouselEntry[] = [];
  /** Whether the latest download of the unvisited points of sale has failed. */
  protected hasDownloadFailed = false;
  private numberOfPage = 0;

  /** Input in the filter dialog. It is kept if the user closes the dialog without applying it. */
  private recurrenceFilterOptions = noRecurrenceFilter();
  /** Filter that the user has applied to the cards. */
  private activeFilter = noRecurrenceFilter();

  constructor() {
    inject(EventsService)
      .on('draggablesEvent')
      .subscribe(() => this.showFirstPage());
    // Update the cards when the user selects another list, when the stores of the selected list change, when a
    // new day begins, and after a failed download was repeated.
    effect(() => {
      this.today.day();
      this.downloads.missing();
      this.update();
    });
  }

  get mostrar(): CarouselMode {
    return this.selectedMode();
  }

  /**
   * Returns the account or visit that a visible card proposes. `index` is the position of the card, from 0.
   */
  entryAt(index: number): CarouselEntry | undefined {
    return this.page[index];
  }

  /**
   * Whether the visit that a card proposes is still due. Asks the org, because a colleague may have planned
   * it since the sign-in.
   */
  isStillDue(entry: CarouselEntry): Promise<boolean> {
    return this.lists.isStillDue(entry, this.mostrar);
  }

  /** Shows the first cards of the selected list, and clears the filter. */
  showFirstPage(): void {
    this.activeFilter = noRecurrenceFilter();
    this.show(0);
  }

  /** Updates the visible cards. Call this when different accounts may be due for a visit. */
  update(): void {
    this.show(this.numberOfPage);
  }

  /** Updates the list after the user has planned a visit with one of its cards. Clears the filter. */
  async updateAfterDrop(): Promise<void> {
    if (this.mostrar === 'cliente') return this.obtenerClientesPorUsuario();
    this.activeFilter = noRecurrenceFilter();
    this.show(this.numberOfPage);
  }

  /**
   * Shows the points of sale that the user has never visited, and downloads this list again. The loading
   * indicator is visible only during the first download. During later ones, the user can use the previous list.
   */
  async obtenerClientesPorUsuario(): Promise<void> {
    this.hasDownloadFailed = false;
    this.showFirstPage();
    const download = () => this.lists.downloadClients();
    try {
      if (this.lists.listadoPdvs) await download();
      else await this.loading.whileReading('Descargando pdvs sin visitar...', download);
      this.update();
    } catch (error) {
      console.error(error);
      this.hasDownloadFailed = true;
      void this.notifications.showAlertAceptar(
        'Error',
        `Algo ha fallado en el servicio para obtener los pdvs sin visitar: ${adviceAfter(error)}`,
      );
    }
  }

  protected get mode(): Mode {
    return modes.find(({ value }) => value === this.mostrar)!;
  }

  protected async ver(mode: CarouselMode): Promise<void> {
    this.selectedMode.set(mode);
    this.showFirstPage();
    if (mode === 'cliente') await this.obtenerClientesPorUsuario();
  }

  protected avanzaRecurrencia(): void {
    this.show(this.numberOfPage + 1);
  }

  protected retrocedeRecurrencia(): void {
    this.show(this.numberOfPage - 1);
  }

  protected async openRecurrenceSearchModal(): Promise<void> {
    const filter = await this.notifications.openModal(RecurrenceSearchModalComponent, {
      recurrenceFilterOptions: this.recurrenceFilterOptions,
    });
    if (!filter) return;
    this.recurrenceFilterOptions = filter;
    const isByDistributor = !!filter.distribuidorName.trim();
    if (
      isByDistributor &&
      !(await this.downloads.ensureComplete('distribuidores', 'distribuidoresGCC'))
    )
      return;
    this.activeFilter = { ...filter };
    this.show(0);
  }

  protected async eliminarRecurrencia(entry: CarouselEntry): Promise<void> {
    // If a point of sale has visit reminders, removing its card closes all alerts of the point of sale.
    // Otherwise, its recurring visit is cancelled. To decide this, Velmo needs the reminders on the tablet.
    const canHaveReminders = 'cuenta' in entry && !entry.esVirtual;
    if (canHaveReminders && !(await this.downloads.ensureComplete('avisos'))) return;
    if ('distribuidor' in entry)
      await this.notifications.openModal(EliminarRecurrenciaDistriModalComponent, {
        recurrenciaDistribuidor: entry,
      });
    else if (!entry.esVirtual && this.lists.hasReminders(entry))
      await this.reminders.remove(entry.cuenta);
    else
      await this.notifications.openModal(EliminarRecurrenciaModalComponent, { recurrencia: entry });
    this.show(this.numberOfPage);
  }

  /**
   * Shows one page of the selected list, with up to three cards. If this page no longer exists, shows the
   * nearest one.
   */
  private show(page: number): void {
    const allEntries = this.lists.entriesOf(this.mostrar);
    const matchingEntries = this.lists.filter(allEntries, this.activeFilter);
    const lastPage = Math.max(0, Math.ceil(matchingEntries.length / cardsOnPage) - 1);
    this.numberOfPage = Math.min(Math.max(0, page), lastPage);
    const isLoaded =
      (this.mostrar !== 'cliente' || this.lists.listadoPdvs) &&
      this.downloads.isComplete(...this.mode.stores);
    this.total = isLoaded ? allEntries.length : undefined;
    this.page = matchingEntries.slice(
      this.numberOfPage * cardsOnPage,
      (this.numberOfPage + 1) * cardsOnPage,
    );
  }
}

/**
 * Returns the lists that the user can select. Promoters only have the list of unvisited points of sale. GCC
 * users have all other lists, and GCA users have all lists.
 */
const modesOf = ({ isGCA, isPro }: ProfileDataService) =>
  modes.filter(({ value }) => (value === 'cliente' ? isGCA || isPro : !isPro));
