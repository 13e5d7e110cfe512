import { Component, computed, inject, signal } from '@angular/core';
import { inOrder } from '../../../services/utils/in-order';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { ScreensService } from '../../../services/screens.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { workingWeek } from '../working-week';

interface VisitLine {
  event: Event;
  title: string;
  subtitle: string;
  start: string;
  end: string;
}

/** The days of the week, and the user's own visits on the chosen one. */
@Component({
  selector: 'app-week-panel',
  templateUrl: 'week-panel.component.html',
  styleUrl: 'week-panel.component.css',
})
export class WeekPanelComponent {
  private readonly events = inject(EventDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly users = inject(UserDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly screens = inject(ScreensService);

  protected readonly diasSemana = ['L', 'M', 'X', 'J', 'V'];
  protected readonly week = workingWeek(new Date());
  protected dayActive = this.week.today;
  protected mesTable = this.dates.getMonthName(this.week.days[0].getMonth());
  /** After midnight the week is still on the day before; the visits are today's. */
  private readonly day = signal(new Date());
  protected readonly visits = computed(() => {
    const events = this.events.getEventsByDate(this.day(), this.users.userId);
    return inOrder(events, { by: 'StartDateTime', descending: false }).map((event) =>
      this.lineOf(event),
    );
  });

  protected chooseDay(index: number): void {
    const day = this.week.days[index];
    this.dayActive = index;
    this.mesTable = this.dates.getMonthName(day.getMonth());
    this.day.set(day);
  }

  protected chooseVisit(visit: Event): void {
    this.screens.openVisit(visit);
  }

  private lineOf(event: Event): VisitLine {
    const name = this.accounts.getAccountName(event.Velmo_fld_cuenta__c);
    const isGeneric =
      this.recordTypes.getRecordTypeDeveloperName(event.RecordTypeId) ===
      developerNames.event.Velmo_rt_actividadGenerica;
    return {
      event,
      title: name || event.Subject.toUpperCase(),
      subtitle: isGeneric ? event.Velmo_fld_descActOtros__c : name && event.Subject,
      start: this.dates.formatDateStringToHHmm(event.StartDateTime),
      end: this.dates.formatDateStringToHHmm(event.EndDateTime),
    };
  }
}
