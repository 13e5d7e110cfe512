import { Component, computed, inject, linkedSignal } from '@angular/core';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { sortRows } from '../../../services/utils/sort-rows';
import { isClosed } from '../../../services/utils/visit-types';
import { TodayService } from '../../../services/screen/today.service';

interface VisitLine {
  event: Event;
  title: string;
  subtitle: string;
  start: string;
  end: string;
  isDone: boolean;
}

/** Panel with the days of the current week, and the user's own visits on the selected day. */
@Component({
  selector: 'app-week-panel',
  templateUrl: 'week-panel.component.html',
  styleUrl: 'week-panel.component.css',
})
export class WeekPanelComponent {
  private readonly downloads = inject(DownloadsService);
  private readonly events = inject(EventDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly users = inject(UserDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly screens = inject(ScreensService);

  protected readonly diasSemana = ['L', 'M', 'X', 'J', 'V'];
  private readonly today = inject(TodayService);
  protected readonly week = this.today.week;
  /**
   * Day whose visits the panel lists, by default today. Between midnight and 3:00, the panel still marks the
   * previous day as today, but already lists the visits of the new day.
   */
  protected readonly selection = linkedSignal(() => ({
    index: this.week().today,
    month: this.week().days[0],
    day: this.today.day(),
  }));
  protected readonly mesTable = computed(() =>
    this.dates.getMonthName(this.selection().month.getMonth()),
  );
  /**
   * Whether the visits were downloaded. If not, the home page shows an error message above the lists of
   * accounts.
   */
  protected readonly isRead = computed(() => this.downloads.isComplete('eventos'));
  protected readonly visits = computed(() => {
    const events = this.events.getEventsByDate(this.selection().day, this.users.userId);
    return sortRows(events, { by: 'StartDateTime', descending: false }).map((event) =>
      this.lineOf(event),
    );
  });

  protected chooseDay(index: number): void {
    const day = this.week().days[index];
    this.selection.set({ index, month: day, day });
  }

  protected chooseVisit(visit: Event): void {
    this.screens.openVisit(visit);
  }

  private lineOf(event: Event): VisitLine {
    const name = this.accounts.getAccountName(event.Velmo_fld_cuenta__c);
    const subject = this.events.subjectOf(event);
    const isGeneric =
      this.recordTypes.getRecordTypeDeveloperName(event.RecordTypeId) ===
      developerNames.event.Velmo_rt_actividadGenerica;
    return {
      event,
      title: name || subject.toUpperCase(),
      subtitle: isGeneric ? event.Velmo_fld_descActOtros__c : name && subject,
      start: this.dates.formatDateStringToHHmm(event.StartDateTime),
      end: this.dates.formatDateStringToHHmm(event.EndDateTime),
      isDone: isClosed(event),
    };
  }
}
