import { Component, inject, input, output, type OnInit } from '@angular/core';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { GeneralUtilsService } from '../../../services/utils/general-utils.service';
import type { WorkingWeek } from '../working-week';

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
export class WeekPanelComponent implements OnInit {
  readonly week = input.required<WorkingWeek>();
  readonly visitChosen = output<Event>();

  protected readonly diasSemana = ['L', 'M', 'X', 'J', 'V'];
  protected dayActive = 0;
  protected mesTable = '';
  protected visits: VisitLine[] = [];

  private readonly events = inject(EventDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly users = inject(UserDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly utils = inject(GeneralUtilsService);

  ngOnInit(): void {
    const { days, today } = this.week();
    this.dayActive = today;
    this.mesTable = this.dates.getMonthName(days[0].getMonth());
    // After midnight the week is still on the day before; the visits are today's.
    this.show(new Date());
  }

  protected chooseDay(index: number): void {
    this.dayActive = index;
    this.mesTable = this.dates.getMonthName(this.week().days[index].getMonth());
    this.reload();
  }

  /** Reads the visits of the chosen day again; those of today when none is chosen. */
  reload(): void {
    this.show(this.week().days[this.dayActive] ?? new Date());
  }

  private show(day: Date): void {
    this.visits = this.events
      .getEventsByDate(day, this.users.userId)
      .map((event) => this.lineOf(event));
  }

  private lineOf(event: Event): VisitLine {
    const name = this.accounts.getAccountName(event.Velmo_fld_cuenta__c);
    const isGeneric =
      this.utils.getRecordTypeDeveloperName(event.RecordTypeId) ===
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
