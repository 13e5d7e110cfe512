import { Component, inject, viewChild, type ElementRef } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { IconButtonComponent } from '../../../components/icon-button.component';
import {
  btnBuscar,
  btnCerrarModal,
  btnFlechaAvanzar,
  btnFlechaRetroceder,
} from '../../../constants/pictures';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { EventsService } from '../../../services/events.service';
import { LoadingService } from '../../../services/loading.service';
import { NotificationsService } from '../../../services/notifications.service';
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

const modes: { value: CarouselMode; label: string; empty: string }[] = [
  {
    value: 'critica',
    label: 'Ver Críticas',
    empty: 'No tiene alertas de visita pendientes.',
  },
  {
    value: 'recurrencia',
    label: 'Ver Recurrencia',
    empty: 'No tiene visitas recurrentes pendientes.',
  },
  {
    value: 'cliente',
    label: 'Clientes no visitados',
    empty: 'No le quedan clientes sin visitar.',
  },
  {
    value: 'recurrenciaDistribuidor',
    label: 'Ver Distribuidor',
    empty: 'No tiene visitas a distribuidores para los próximos siete días.',
  },
];

/** Cards of those who are due for a visit. The page lets the user drag them onto its calendar. */
@Component({
  selector: 'app-recurrence-carousel',
  templateUrl: 'recurrence-carousel.component.html',
  styleUrl: 'recurrence-carousel.component.css',
  imports: [IconButtonComponent, IonButton, VisitCardComponent, VisitCardDistriComponent],
  providers: [CarouselListsService],
})
export class RecurrenceCarouselComponent {
  /** The area whose cards can be dragged. */
  readonly cards = viewChild.required<ElementRef<HTMLElement>>('cards');

  private readonly lists = inject(CarouselListsService);
  private readonly reminders = inject(ReminderRemovalService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  protected readonly pictures = {
    btnBuscar,
    btnCerrarModal,
    btnFlechaAvanzar,
    btnFlechaRetroceder,
  };
  protected readonly modes = modesOf(inject(ProfileDataService));
  /** The mode on show. */
  mostrar = this.modes[0].value;

  protected total = 0;
  protected page: CarouselEntry[] = [];
  private numberOfPage = 0;

  /** As the form shows it, and as it is in force: closing the form applies nothing. */
  private recurrenceFilterOptions = noRecurrenceFilter();
  private inForce = noRecurrenceFilter();

  constructor() {
    inject(EventsService)
      .on('draggablesEvent')
      .subscribe(() => this.showFirstPage());
    this.showFirstPage();
  }

  /** What the card at that place of the page on show stands for. */
  entryAt(place: number): CarouselEntry | undefined {
    return this.page[place];
  }

  /** Ends a filter. */
  showFirstPage(): void {
    this.inForce = noRecurrenceFilter();
    this.show(0);
  }

  /** Others may be due than when the user left the agenda. */
  update(): void {
    this.show(this.numberOfPage);
  }

  /** After a card became a visit. Ends a filter. */
  async renew(): Promise<void> {
    if (this.mostrar === 'cliente') return this.obtenerClientesPorUsuario();
    this.inForce = noRecurrenceFilter();
    this.show(this.numberOfPage);
  }

  async obtenerClientesPorUsuario(): Promise<void> {
    try {
      await this.loading.during('Descargando pdvs sin visitar...', () =>
        this.lists.downloadClients(),
      );
      this.showFirstPage();
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar(
        'Error',
        `Algo ha fallado en el servicio para obtener los pdvs sin visitar: ${adviceAfter(error)}`,
      );
    }
  }

  protected get emptyText(): string {
    if (this.total) return 'Ningún punto de venta coincide con el filtro.';
    if (this.mostrar === 'cliente' && !this.lists.listadoPdvs)
      return 'Todavía no se han descargado los clientes sin visitar.';
    return modes.find(({ value }) => value === this.mostrar)!.empty;
  }

  protected async ver(mode: CarouselMode): Promise<void> {
    this.mostrar = mode;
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
    this.inForce = { ...filter };
    this.show(0);
  }

  protected async eliminarRecurrencia(entry: CarouselEntry): Promise<void> {
    if ('distribuidor' in entry)
      await this.notifications.openModal(EliminarRecurrenciaDistriModalComponent, {
        recurrenciaDistribuidor: entry,
      });
    else if (!entry.esVirtual && this.lists.isReminded(entry))
      await this.reminders.remove(entry.cuenta);
    else
      await this.notifications.openModal(EliminarRecurrenciaModalComponent, { recurrencia: entry });
    this.show(this.numberOfPage);
  }

  /** Draws a page of the list as it is now: the nearest one that there is. */
  private show(page: number): void {
    const all = this.lists.entriesOf(this.mostrar);
    const left = this.lists.filter(all, this.inForce);
    const lastPage = Math.max(0, Math.ceil(left.length / cardsOnPage) - 1);
    this.numberOfPage = Math.min(Math.max(0, page), lastPage);
    this.total = all.length;
    this.page = left.slice(this.numberOfPage * cardsOnPage, (this.numberOfPage + 1) * cardsOnPage);
  }
}

/** A promoter has only the clients that he has not visited, and a GCC user everything else. */
const modesOf = ({ isGCA, isPro }: ProfileDataService) =>
  modes.filter(({ value }) => (value === 'cliente' ? isGCA || isPro : !isPro));
