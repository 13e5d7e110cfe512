import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  input,
  output,
  untracked,
  viewChild,
  ViewEncapsulation,
  type AfterViewInit,
  type OnDestroy,
} from '@angular/core';
import { FullCalendarComponent, FullCalendarModule } from '@fullcalendar/angular';
import { addHours, differenceInMinutes, isEqual, isWeekend } from 'date-fns';
import type {
  CalendarOptions,
  DateClickInfo,
  EventChangeInfo,
  EventClickInfo,
  EventInput,
  EventReceiveInfo,
  ViewApi,
} from 'fullcalendar';
import dayGridPlugin from 'fullcalendar/daygrid';
import interactionPlugin, { Draggable } from 'fullcalendar/interaction';
import spanish from 'fullcalendar/locales/es';
import themePlugin from 'fullcalendar/themes/classic';
import timeGridPlugin from 'fullcalendar/timegrid';
import { iconRecurrence } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import { EventDataService, near } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { TodayService } from '../../../services/screen/today.service';
import { withReason } from '../../../services/utils/messages';
import { planningDay } from '../../../services/utils/working-week';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import type { CarouselEntry } from '../carousel-entry';
import type { RecurrenceCarouselComponent } from '../recurrence-carousel/recurrence-carousel.component';
import { CalendarItemsService } from './calendar-items.service';

/** A card that was dragged onto the calendar. */
export interface DroppedCard {
  entry: CarouselEntry;
  start: string;
  end: string;
  /** Takes back what stands for the card on the calendar. */
  remove: () => void;
}

interface Period {
  start: Date;
  end: Date;
}

const hours = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;

/** Where a visit is put that has a day only. */
const firstHour = 9;
/** Between the taps of a double tap, in milliseconds. */
const doubleTap = 250;
/** For how long a finger rests on what it is going to drag. */
const longPressDelay = 400;
/** Until the browser makes a click of what a finger did. */
const clickDelay = 100;

/** The signed-in user's visits. They can be opened, moved and resized, and new ones can be put there. */
@Component({
  selector: 'app-agenda-calendar',
  templateUrl: 'agenda-calendar.component.html',
  styleUrl: 'agenda-calendar.component.css',
  // The calendar draws itself, out of reach of this component's own styles.
  encapsulation: ViewEncapsulation.None,
  imports: [FullCalendarModule],
})
export class AgendaCalendarComponent implements AfterViewInit, OnDestroy {
  /** Its cards can be dragged onto the calendar. */
  readonly carousel = input.required<RecurrenceCarouselComponent>();
  readonly visitChosen = output<Event>();
  /** Two taps on an empty part ask for an activity at that time. */
  readonly timeChosen = output<Date>();
  readonly cardDropped = output<DroppedCard>();

  private readonly events = inject(EventDataService);
  private readonly users = inject(UserDataService);
  private readonly items = inject(CalendarItemsService);
  private readonly edits = inject(VisitEditsService);
  private readonly notifications = inject(NotificationsService);
  private readonly today = inject(TodayService);

  /** The day on which the calendar opens, and to which "Hoy" leads. */
  private readonly openingDay = computed(() => planningDay(this.today.day()), { equal: isEqual });
  protected readonly iconRecurrence = iconRecurrence;
  /** The calendar writes 9:00 in a visit, and 09:00 beside it. */
  protected readonly hoursOf = (times: string) =>
    times.split('–').map((time) => time.padStart(5, '0'));
  /** Returns how many lines of text, each 16 pixels high, fit into a visit's box. A minute is one pixel high. */
  protected readonly linesIn = ({ start, end }: { start: Date; end: Date }) =>
    Math.max(1, Math.floor((differenceInMinutes(end, start) - 3) / 16));
  protected readonly options: CalendarOptions = {
    plugins: [dayGridPlugin, timeGridPlugin, interactionPlugin, themePlugin],
    locale: spanish,
    // What is read aloud is what stands there.
    viewHint: '$0',
    prevHint: '$0 anterior',
    initialView: 'timeGridWeek',
    weekends: false,
    initialDate: this.openingDay(),
    // The calendar's own button for today shows the week that is over on a weekend.
    buttons: { opening: { text: 'Hoy', click: () => this.goTo(this.openingDay()) } },
    headerToolbar: {
      start: 'prev,next opening',
      center: 'title',
      end: 'dayGridMonth,timeGridWeek,timeGridDay',
    },
    titleFormat: { day: '2-digit', month: 'long', year: 'numeric' },
    height: '100%',
    allDaySlot: false,
    slotDuration: '00:10',
    slotMinHeight: 10,
    // One line of text.
    eventMinHeight: 20,
    slotEventOverlap: false,
    slotHeaderInterval: '01:00',
    slotHeaderFormat: hours,
    slotHeaderClass: 'agenda-axis',
    slotHeaderInnerClass: ({ isFirst }) => `agenda-hour ${isFirst ? 'agenda-midnight' : ''}`,
    eventTimeFormat: hours,
    // The label of eight o'clock stands on its line.
    scrollTime: '07:50',
    longPressDelay,
    listItemEventBeforeClass: 'agenda-dot',
    columnEventAfterClass: ({ isSelected }) => (isSelected ? 'agenda-grip' : ''),
    droppable: true,
    forceEventDuration: true,
    // After "Mes siguiente", the calendar is on the first of the month. If that is a hidden Saturday or Sunday, the week
    // and the scroll position would be wrong.
    datesSet: ({ view }) => {
      const day = view.calendar.getDate();
      if (isWeekend(day)) this.goTo(planningDay(day));
    },
    events: (period, show) => {
      this.period = period;
      this.drawn = this.itemsIn(period);
      show(this.drawn);
    },
    eventClick: (tap) => this.eventClick(tap),
    dateClick: (tap) => this.tapTime(tap),
    eventDragStop: ({ jsEvent }) => (this.lastDrag = jsEvent.timeStamp),
    eventDrop: (change) => this.updateEvent(change),
    eventResize: (change) => this.updateEvent(change),
    eventReceive: (card) => this.receive(card),
  };

  private readonly calendar = viewChild.required(FullCalendarComponent);
  private draggable?: Draggable;
  /** The opening day that the calendar has followed last. */
  private followed = this.openingDay();
  /** The period that the calendar last asked for, and its visits as they were drawn. */
  private period?: Period;
  private drawn: EventInput[] = [];
  private firstTap = -Infinity;
  private lastDrag = -Infinity;

  constructor() {
    // Visits may still be on their way to the org when the user comes back to the agenda.
    afterRenderEffect(() => {
      this.events.getEventsNotAnnuled(this.users.userId);
      untracked(() => this.reloadCalendar());
    });
    afterRenderEffect(() => {
      const day = this.openingDay();
      untracked(() => this.follow(day));
    });
  }

  ngAfterViewInit(): void {
    this.draggable = new Draggable(this.carousel().cards().nativeElement, {
      itemSelector: '.card-to-drag',
      longPressDelay,
      eventData: (card) => {
        const entry = this.carousel().entryAt(Number(card.dataset['place']));
        return (entry && this.items.getEventProps(entry)) ?? { create: false };
      },
    });
  }

  ngOnDestroy(): void {
    this.draggable?.destroy();
  }

  /**
   * Draws the visits again if they have changed. Drawing them without need would lose a tap that has just begun. There
   * is no calendar if the user has left the agenda during a save.
   */
  reloadCalendar(): void {
    const isUnchanged =
      this.period && JSON.stringify(this.itemsIn(this.period)) === JSON.stringify(this.drawn);
    if (!isUnchanged) this.calendar().getApi()?.refetchEvents();
  }

  /** Moves on from the period that was current before. Another period that the user has looked up stays. */
  private follow(day: Date): void {
    const view = this.calendar().getApi()?.view;
    if (view && day !== this.followed && isIn(view, this.followed)) this.goTo(day);
    this.followed = day;
  }

  private goTo(day: Date): void {
    this.calendar().getApi()?.gotoDate(day);
  }

  private itemsIn({ start, end }: Period): EventInput[] {
    const visits = this.events.getEventsNotAnnuled(this.users.userId).filter(near(start, end));
    return this.items.mapEventsToCalendar(visits);
  }

  /** A card's visit that is still on its way to the org cannot be opened. */
  private eventClick({ event, jsEvent }: EventClickInfo): void {
    // A finger that let go of a visit has not tapped it.
    if (jsEvent.timeStamp - this.lastDrag < clickDelay) return;
    const visit = this.events.getEventById(event.id);
    if (visit) this.visitChosen.emit(visit);
  }

  /** By the time of the taps themselves: a busy tablet hears of them later. */
  private tapTime({ date, jsEvent }: DateClickInfo): void {
    const isSecond = jsEvent.timeStamp - this.firstTap < doubleTap;
    this.firstTap = isSecond ? -Infinity : jsEvent.timeStamp;
    if (isSecond) this.timeChosen.emit(date);
  }

  private async updateEvent({ event }: EventChangeInfo): Promise<void> {
    // The calendar shows the new hours already, so it has to draw the visit again if the org refuses them.
    this.drawn = [];
    const times = {
      StartDateTime: event.start!.toISOString(),
      EndDateTime: event.end!.toISOString(),
    };
    await this.edits.save(event.id, times, (failure) =>
      this.notifications.showToast(withReason('Error al modificar la visita', failure)),
    );
  }

  private receive({ event }: EventReceiveInfo): void {
    // The month has no hours to drop a card on.
    if (event.allDay) {
      const [start, end] = [event.start!, event.end!].map((time) => addHours(time, firstHour));
      event.setDates(start, end, { allDay: false });
    }
    this.cardDropped.emit({
      entry: event.extendedProps['entry'],
      start: event.start!.toISOString(),
      end: event.end!.toISOString(),
      remove: () => event.remove(),
    });
  }
}

const isIn = ({ currentStart, currentEnd }: ViewApi, day: Date) =>
  currentStart <= day && day < currentEnd;
