import { Component, inject, viewChild } from '@angular/core';
import {
  IonButton,
  IonContent,
  IonHeader,
  IonTitle,
  IonToolbar,
  NavController,
  type ViewDidEnter,
  type ViewWillEnter,
} from '@ionic/angular';
import { NewActivityService } from '../../components/add-activity-modal/new-activity.service';
import { developerNames } from '../../constants/codes';
import type { Event } from '../../models/event';
import { CampaniaDataService } from '../../services/data/campania-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { EventsService } from '../../services/events.service';
import { NotificationsService } from '../../services/notifications.service';
import {
  AgendaCalendarComponent,
  type DroppedCard,
} from './agenda-calendar/agenda-calendar.component';
import { CardVisitsService } from './card-visits.service';
import { RecurrenceCarouselComponent } from './recurrence-carousel/recurrence-carousel.component';

/** "Agenda": the user's visits in a calendar, and below it those who are due for one. */
@Component({
  selector: 'page-schedule',
  templateUrl: 'schedule.page.html',
  styleUrl: 'schedule.page.css',
  imports: [
    AgendaCalendarComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    RecurrenceCarouselComponent,
  ],
})
export class SchedulePage implements ViewWillEnter, ViewDidEnter {
  private readonly campaigns = inject(CampaniaDataService);
  private readonly cardVisits = inject(CardVisitsService);
  private readonly newActivity = inject(NewActivityService);
  private readonly notifications = inject(NotificationsService);
  private readonly navigation = inject(NavController);

  private readonly calendar = viewChild.required(AgendaCalendarComponent);
  private readonly carousel = viewChild.required(RecurrenceCarouselComponent);

  constructor() {
    // Only GCA users have clients to swipe in. There is no panel for them yet.
    if (inject(ProfileDataService).myProfile !== developerNames.profile.GCA)
      inject(EventsService).event.next({ eventName: 'disabledMenu:right', enable: false, page: 0 });
  }

  ionViewWillEnter(): void {
    this.calendar().reloadCalendar();
    if (this.carousel().mostrar === 'cliente') void this.carousel().obtenerClientesPorUsuario();
  }

  /** What was saved while leaving another screen may have been on its way. */
  ionViewDidEnter(): void {
    setTimeout(() => this.calendar().reloadCalendar(), 500);
  }

  protected gestionarRutas(): void {
    void this.navigation.navigateForward('/activity-rutas');
  }

  protected openVisit(visit: Event): void {
    this.campaigns.event = visit;
    void this.navigation.navigateForward([
      '/activity-details',
      { activity: JSON.stringify(visit), home: false, tabInicial: 0, historico: false },
    ]);
  }

  protected async addActivity(date?: Date): Promise<void> {
    const visit = await this.newActivity.plan({ page: 'select-activity', date });
    if (!visit) return;
    this.calendar().reloadCalendar();
    // The account may not be due any more.
    if (visit.Velmo_fld_cuenta__c) this.carousel().showFirstPage();
  }

  protected async eventReceive({ entry, start, end, remove }: DroppedCard): Promise<void> {
    const created =
      'cuenta' in entry
        ? await this.cardVisits.createEvent(entry, this.carousel().mostrar, start, end)
        : await this.cardVisits.crearEventDistribuidor(entry, start, end);
    remove();
    if (!created) return;
    this.calendar().reloadCalendar();
    await this.notifications.showAlertAceptar(
      'Visita creada',
      'La visita se ha creado correctamente',
    );
    await this.carousel().renew();
  }
}
