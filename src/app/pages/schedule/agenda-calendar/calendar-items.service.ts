import { inject, Injectable } from '@angular/core';
import type { EventInput } from 'fullcalendar';
import { activityKindOf } from '../../../constants/activity-kinds';
import {
  ActivityColors,
  developerNames,
  EstadoVisita,
  type EventType,
} from '../../../constants/codes';
import type { Event } from '../../../models/event';
import type { RecordType } from '../../../models/organisation';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { getColorByEvent, isVisitNoEditableByGCA } from '../../../services/utils/visit-types';
import type { CarouselEntry } from '../carousel-entry';

const { event: visitTypes, account: accountTypes } = developerNames;

/** Titles of recurring visits to distributors in the calendar, by type of visit. */
const recurringVisitTitles: Partial<Record<EventType, string>> = {
  Velmo_rt_reunionCierreConDistribuidor: 'Visita de Cierre',
  Velmo_rt_salidaAcompanamientoDistribuidor: 'Visita de Acompañamiento',
  Velmo_rt_reunionComercialDistribuidor: 'Visita comercial',
};

/**
 * Converts visits to items for FullCalendar. Does the same with cards that the user drags onto the calendar.
 */
@Injectable({ providedIn: 'root' })
export class CalendarItemsService {
  private readonly accounts = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly profiles = inject(ProfileDataService);

  mapEventsToCalendar(events: Event[]): EventInput[] {
    return events.map((event) => {
      const type = this.recordTypes.getRecordTypeById(event.RecordTypeId);
      const color = getColorByEvent(type?.DeveloperName ?? '', event.Velmo_fld_estado__c);
      const title = this.titleOf(event, type);
      return {
        id: event.Id,
        title: title.join(' '),
        start: this.dates.getDateFromString(event.StartDateTime),
        end: this.dates.getDateFromString(event.EndDateTime),
        editable:
          event.Velmo_fld_estado__c === EstadoVisita.PLANIFICADA &&
          !isVisitNoEditableByGCA(type?.DeveloperName ?? '', this.profiles.isGCA),
        ...itemColours(color),
        extendedProps: { name: title[0], isCritical: event.Velmo_fld_visitaCritica__c },
      };
    });
  }

  /**
   * Returns the calendar item for a card that the user is dragging. Undefined if this type of visit can't be
   * planned with a card.
   */
  getEventProps(entry: CarouselEntry): EventInput | undefined {
    if ('cuenta' in entry) {
      const type = entry.esVirtual ? 'Velmo_rt_visitaTelematica' : 'Velmo_rt_visitaPdv';
      const name = this.recordTypes.getRecordTypeByDeveloperName(type, 'Event')?.Name;
      return dragItem(`${name} ${entry.cuenta.Name}`, '00:40', type, entry);
    }
    const { Velmo_fld_tipodeVisita__c, Velmo_fld_distribuidorName__c } = entry.distribuidor;
    const type = Velmo_fld_tipodeVisita__c as EventType;
    const name = recurringVisitTitles[type];
    if (!name) return undefined;
    return dragItem(`${name} ${Velmo_fld_distribuidorName__c}`, '01:00', type, entry);
  }

  /**
   * Returns the name of the visited place and the subject of the visit. If an activity has no such name,
   * returns a single text.
   */
  private titleOf(event: Event, type: RecordType | undefined): string[] {
    const subject = this.events.subjectOf(event);
    if (type?.DeveloperName === visitTypes.Velmo_rt_actividadGenerica)
      return [event.Velmo_fld_descActOtros__c || subject];
    if (type?.DeveloperName === visitTypes.Velmo_rt_visitaGenerica)
      return [event.Velmo_fld_nombrePdv__c, subject];
    const accountIds: Record<string, string> = {
      [accountTypes.Pdv]: event.Velmo_fld_cuenta__c,
      [accountTypes.Distribuidor]: event.Velmo_fld_distribuidor__c,
    };
    const account = this.accounts.getAccountById(
      accountIds[activityKindOf(type?.DeveloperName).party?.list ?? ''],
    );
    return account ? [account.Name, subject] : [subject];
  }
}

const dragItem = (title: string, duration: string, type: EventType, entry: CarouselEntry) => ({
  title,
  duration,
  ...itemColours(ActivityColors[type].dark),
  extendedProps: { entry },
});

/**
 * Returns the background and text colours of a calendar item. Replaces a translucent background by an opaque
 * one, because the lines of the calendar would show through. The text is dark on bright backgrounds,
 * otherwise white.
 */
function itemColours(color: string): EventInput {
  // Appointments from Outlook are grey. Only black text is easy to read on this grey.
  if (color === ActivityColors.Default) return { color, contrastColor: '#000000' };
  const [red, green, blue, opacity] = (color.match(/[\d.]+/g) ?? []).map(Number);
  const opaqueColour = [red, green, blue].map((part) =>
    Math.round(part * opacity + 255 * (1 - opacity)),
  );
  const brightness = 0.3 * opaqueColour[0] + 0.59 * opaqueColour[1] + 0.11 * opaqueColour[2];
  return {
    color: `rgb(${opaqueColour.join()})`,
    contrastColor: brightness > 130 ? '#222222' : '#ffffff',
  };
}
