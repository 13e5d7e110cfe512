import { inject, Injectable } from '@angular/core';
import { addDays } from 'date-fns';
import { ActivityWizardService } from '../../components/visits/add-activity-modal/activity-wizard.service';
import type { EventType } from '../../constants/codes';
import type { Event } from '../../models/event';
import type { RecurrenciaVisitaDistribuidor } from '../../models/distributor-recurrence';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { EventDataService } from '../../services/data/event-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { RecurrenciaVisitaDistService } from '../../services/data/recurrencia-visita-dist.service';
import { FollowUpService } from '../../services/saving/follow-up.service';
import { SavingService, type Task } from '../../services/saving/saving.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { outletVisitTypeOf } from '../../services/utils/visit-types';
import { VisitCreationService } from '../../services/visits/visit-creation.service';
import { AddDistribuidorModalComponent } from './add-distribuidor-modal/add-distribuidor-modal.component';
import type { CarouselMode, DistributorEntry, OutletEntry } from './carousel-entry';

/** Number of days after which the user is due to accompany a distributor again. */
const daysBetweenOutings = 107;

/**
 * Returns the key that identifies a card. It doesn't contain the time of the visit. Therefore, no duplicate
 * is created if a save fails and the user drops the card again at another time.
 */
const cardKey = (type: EventType, id: string) => `card ${type} ${id}`;

/**
 * Creates visits from the cards that the user drops on the calendar. Both methods return whether a visit was
 * created. Their parameter `isDue` is a function that asks the org whether the visit is still due.
 */
@Injectable({ providedIn: 'root' })
export class DroppedCardsService {
  private readonly alertas = inject(AlertasDataService);
  private readonly events = inject(EventDataService);
  private readonly recurrences = inject(RecurrenciaVisitaDistService);
  private readonly dates = inject(DateUtilsService);
  private readonly wizard = inject(ActivityWizardService);
  private readonly visitCreation = inject(VisitCreationService);
  private readonly notifications = inject(NotificationsService);
  private readonly profiles = inject(ProfileDataService);
  private readonly saving = inject(SavingService);
  private readonly followUps = inject(FollowUpService);

  async createEvent(
    { cuenta, esVirtual }: OutletEntry,
    mode: CarouselMode,
    start: string,
    end: string,
    isDue: () => Promise<boolean>,
  ): Promise<boolean> {
    const hasReminders = mode !== 'cliente' && !esVirtual;
    const reminders = hasReminders
      ? await this.wizard.chooseAlerts(() => this.alertas.dameAlertasRecurrenciaPorPdv(cuenta.Id))
      : [];
    if (!reminders) return false;
    const { myProfile, isGCA } = this.profiles;
    const type = esVirtual ? 'Velmo_rt_visitaTelematica' : outletVisitTypeOf(myProfile);
    const visit = this.visitCreation.draftVisit(
      cuenta.Id,
      type,
      start,
      end,
      cardKey(type, cuenta.Id),
    );
    visit.Velmo_fld_distribuidor__c = '';
    visit.Velmo_fld_visitaCritica__c = reminders.some(({ seleccionada }) => seleccionada);
    // GCC users and promoters own their visits, because the accounts that they look after belong to other
    // users. Visits of GCA users belong to the owner of their account.
    if (isGCA) visit.OwnerId = cuenta.OwnerId ?? '';
    return (
      (await this.visitCreation.canCreateFromCard(visit, isDue)) &&
      this.visitCreation.createFromCard(visit, reminders)
    );
  }

  async crearEventDistribuidor(
    { distribuidor: row }: DistributorEntry,
    start: string,
    end: string,
    isDue: () => Promise<boolean>,
  ): Promise<boolean> {
    const type = row.Velmo_fld_tipodeVisita__c as EventType;
    const isOuting = type === 'Velmo_rt_salidaAcompanamientoDistribuidor';
    const distributor = isOuting
      ? await this.notifications.openModal(AddDistribuidorModalComponent)
      : row.Velmo_fld_distribuidor__c;
    if (!distributor) return false;
    const visit = this.visitCreation.draftVisit(
      distributor,
      type,
      start,
      end,
      cardKey(type, row.Id),
    );
    const isCreated =
      (await this.visitCreation.canCreateFromCard(visit, isDue)) &&
      (await this.visitCreation.createPlain([visit]));
    if (isCreated && isOuting) this.eliminarFechaRecurrencia(row, distributor, visit);
    return isCreated;
  }

  /**
   * Saves the next date on which the user is due to accompany a distributor, and the distributor that they
   * accompany this time.
   */
  private eliminarFechaRecurrencia(
    row: RecurrenciaVisitaDistribuidor,
    distributor: string,
    visit: Event,
  ): void {
    const changes = {
      Velmo_fld_distribuidor__c: distributor,
      Velmo_fld_fechaAlerta__c: this.dates.getDayFromSFDate(
        addDays(new Date(), daysBetweenOutings),
      ),
    };
    const save = (task: Task) =>
      this.saving.update(this.recurrences, row, changes, task, { withUnchangedFields: true });
    const undo = this.recurrences.anticipate(row, changes);
    void this.followUps.saveInBackground(
      visit.Id,
      [{ task: 'guardar la fecha de la próxima salida', save, undo }],
      this.events.describeDraft(visit.Id),
    );
  }
}
