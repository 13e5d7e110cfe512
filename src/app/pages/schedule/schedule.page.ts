import { Component, inject, signal, viewChild } from '@angular/core';
import {
  IonButton,
  IonContent,
  NavController,
  type ViewDidEnter,
  type ViewWillEnter,
} from '@ionic/angular';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { ActivityWizardService } from '../../components/visits/add-activity-modal/activity-wizard.service';
import { iconCruzBlanca } from '../../constants/pictures';
import type { Event } from '../../models/event';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { EventsService } from '../../services/screen/events.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { TodayService } from '../../services/screen/today.service';
import {
  AgendaCalendarComponent,
  type DroppedCard,
} from './agenda-calendar/agenda-calendar.component';
import { DroppedCardsService } from './dropped-cards.service';
import { RecurrenceCarouselComponent } from './recurrence-carousel/recurrence-carousel.component';

/**
 * Page "Agenda": calendar with the user's visits, and below it a carousel of accounts that are due for a
 * visit.
 */
@Component({
  selector: 'page-schedule',
  templateUrl: 'schedule.page.html',
  styleUrl: 'schedule.page.css',
  imports: [
    PageHeaderComponent,
    AgendaCalendarComponent,
    IonButton,
    IonContent,
    RecurrenceCarouselComponent,
    WhenReadDirective,
  ],
})
export class SchedulePage implements ViewWillEnter, ViewDidEnter {
  private readonly droppedCards = inject(DroppedCardsService);
  private readonly wizard = inject(ActivityWizardService);
  private readonly notifications = inject(NotificationsService);
  private readonly navigation = inject(NavController);
  private readonly screens = inject(ScreensService);
  private readonly today = inject(TodayService);

  protected readonly iconCruzBlanca = iconCruzBlanca;

  private readonly carousel = viewChild.required(RecurrenceCarouselComponent);
  /** Whether the page has appeared. Drawing the calendar before that would delay the page. */
  protected readonly isOpen = signal(false);

  constructor() {
    // Don't let users without the profile GCA swipe to open the side panel with clients. At the moment, this
    // has no effect, because there is no such panel yet.
    if (!inject(ProfileDataService).isGCA)
      inject(EventsService).event.next({ eventName: 'disabledMenu:right', enable: false, page: 0 });
  }

  ionViewWillEnter(): void {
    this.today.refresh();
    this.carousel().update();
    if (this.carousel().mostrar === 'cliente') void this.carousel().obtenerClientesPorUsuario();
  }

  ionViewDidEnter(): void {
    this.isOpen.set(true);
  }

  protected gestionarRutas(): void {
    void this.navigation.navigateForward('/activity-rutas');
  }

  protected openVisit(visit: Event): void {
    this.screens.openVisit(visit);
  }

  protected async addActivity(date?: Date): Promise<void> {
    const created = await this.wizard.plan({ page: 'select-activity', date }, 'agenda');
    if (!created) return;
    // Update the carousel, because the account of the new visit may no longer be due for a visit.
    if (created.visit.Velmo_fld_cuenta__c) this.carousel().showFirstPage();
  }

  protected async eventReceive({ entry, start, end, remove }: DroppedCard): Promise<void> {
    const carousel = this.carousel();
    const isDue = () => carousel.isStillDue(entry);
    const isCreated =
      'cuenta' in entry
        ? await this.droppedCards.createEvent(entry, carousel.mostrar, start, end, isDue)
        : await this.droppedCards.crearEventDistribuidor(entry, start, end, isDue);
    remove();
    if (!isCreated) return carousel.update();
    await this.notifications.showAlertAceptar(
      'Visita creada',
      'La visita se ha creado correctamente',
    );
    await carousel.updateAfterDrop();
  }
}
