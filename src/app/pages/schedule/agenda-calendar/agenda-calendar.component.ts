import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
  type AfterViewInit,
  type OnDestroy,
} from '@angular/core';
import { FullCalendarComponent, FullCalendarModule } from '@fullcalendar/angular';
import { addHours, differenceInMinutes, endOfDay, isEqual, isWeekend, startOfDay } from 'date-fns';
import type {
  CalendarOptions,
  DateClickInfo,
  EventClickInfo,
  EventDisplayInfo,
  EventDragStopInfo,
  EventDropInfo,
  EventInput,
  EventReceiveInfo,
  EventResizeDoneInfo,
  EventResizeStopInfo,
  ViewApi,
} from 'fullcalendar';
import dayGridPlugin from 'fullcalendar/daygrid';
import interactionPlugin, { Draggable } from 'fullcalendar/interaction';
import spanish from 'fullcalendar/locales/es';
import themePlugin from 'fullcalendar/themes/classic';
import timeGridPlugin from 'fullcalendar/timegrid';
import { iconRecurrence } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import { EventDataService, mayOverlap } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { TodayService } from '../../../services/screen/today.service';
import { withReason } from '../../../services/utils/messages';
import { planningDay } from '../../../services/utils/working-week';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import type { CarouselEntry } from '../carousel-entry';
import type { RecurrenceCarouselComponent } from '../recurrence-carousel/recurrence-carousel.component';
import { CalendarItemsService } from './calendar-items.service';

/** Card of the carousel that the user has dropped on the calendar, to plan a visit. */
export interface DroppedCard {
  entry: CarouselEntry;
  start: string;
  end: string;
  /**
   * Removes the calendar item that FullCalendar has created for the dropped card. The saved visit has an item
   * of its own.
   */
  remove: () => void;
}

const hourFormat = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;

/** Hour at which a visit starts if the user drops its card in the month view, where days have no hours. */
const defaultHour = 9;
/** Maximum time between the taps of a double tap, in milliseconds. */
const doubleTapDelay = 250;
/** Time that the user has to press a visit or card before they can drag it, in milliseconds. */
const longPressDelay = 400;
/**
 * Maximum time between the end of a drag and the click event that the browser sends after it, in
 * milliseconds.
 */
const clickDelay = 100;
/** Distance that a finger can slip during a tap, in pixels. */
const tapTolerance = 10;

/** Calendar with the signed-in user's visits. The user can open, move and resize them, and plan new ones. */
@Component({
  selector: 'app-agenda-calendar',
  templateUrl: 'agenda-calendar.component.html',
  styleUrl: 'agenda-calendar.component.css',
  // FullCalendar creates its own elements. With Angular's encapsulation, the styles of this component would
  // not apply to them.
  encapsulation: ViewEncapsulation.None,
  host: { '(touchstart)': 'noteTouch($event)' },
  imports: [FullCalendarModule],
})
export class AgendaCalendarComponent implements AfterViewInit, OnDestroy {
  /** Carousel whose cards the user can drag onto the calendar. */
  readonly carousel = input.required<RecurrenceCarouselComponent>();
  readonly visitChosen = output<Event>();
  /**
   * Emits when the user double-taps an empty part of the calendar to plan an activity. The value is the time
   * at this position of the calendar.
   */
  readonly timeChosen = output<Date>();
  readonly cardDropped = output<DroppedCard>();

  private readonly events = inject(EventDataService);
  private readonly users = inject(UserDataService);
  private readonly items = inject(CalendarItemsService);
  private readonly edits = inject(VisitEditsService);
  private readonly notifications = inject(NotificationsService);
  private readonly today = inject(TodayService);

  /** Day that the calendar shows at first, and after a tap on "Hoy": today or, on a weekend, next Monday. */
  private readonly openingDay = computed(() => planningDay(this.today.day()), { equal: isEqual });
  /** Size of texts on this tablet. It is 1 unless the user has enlarged them in Android's settings. */
  private readonly textScale = parseFloat(getComputedStyle(document.body).fontSize) / 14;
  protected readonly iconRecurrence = iconRecurrence;
  /**
   * Returns the start of a visit and, if there is one, the end. Both have two digits for the hour, as on the
   * time axis: "09:00". The text that FullCalendar writes on visits has only one, such as "9:00". It is empty
   * on days between the first and the last day of an appointment.
   */
  protected readonly formatHours = (times: string) =>
    (times.match(/[\d:]+/g) ?? []).map((time) => time.padStart(5, '0'));
  /**
   * Returns how many lines of text fit into the box of a visit. A line is as high as 16 minutes. Visits that
   * last past midnight have a box on each day.
   */
  protected readonly countLines = ({ event, isStart, isEnd }: EventDisplayInfo) => {
    const start = isStart ? event.start! : startOfDay(event.end!);
    const end = isEnd ? event.end! : endOfDay(event.start!);
    return Math.max(1, Math.floor((differenceInMinutes(end, start) - 3) / 16));
  };
  protected readonly options: CalendarOptions = {
    plugins: [dayGridPlugin, timeGridPlugin, interactionPlugin, themePlugin],
    locale: spanish,
    // Don't set the name of the tablet's time zone, because FullCalendar calculates slowly in named time zones.
    timeZone: 'local',
    // Use the visible text of the buttons as their accessible names.
    viewHint: '$0',
    prevHint: '$0 anterior',
    initialView: 'timeGridWeek',
    weekends: false,
    initialDate: this.openingDay(),
    // Replaces FullCalendar's own button "Hoy", which would show the past week on a weekend.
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
    slotMinHeight: 10 * this.textScale,
    // On tall screens, the 24 hours fill the calendar.
    expandRows: true,
    // The box of a visit is at least as high as one line of text.
    eventMinHeight: 20 * this.textScale,
    slotEventOverlap: false,
    slotHeaderInterval: '01:00',
    slotHeaderFormat: hourFormat,
    slotHeaderClass: 'agenda-axis',
    slotHeaderInnerClass: ({ isFirst }) => `agenda-hour ${isFirst ? 'agenda-midnight' : ''}`,
    eventTimeFormat: hourFormat,
    // `datesSet` scrolls the calendar. Scrolling it twice would slow down the change of the week.
    scrollTimeReset: false,
    longPressDelay,
    listItemEventBeforeClass: 'agenda-dot',
    columnEventAfterClass: ({ isSelected }) => (isSelected ? 'agenda-grip' : ''),
    droppable: true,
    forceEventDuration: true,
    datesSet: ({ view }) => {
      // With "Mes siguiente", the calendar moves to the first day of a month. If this is a Saturday or
      // Sunday, which are hidden, move to the next Monday. Otherwise, the week view would show the wrong week
      // and the wrong hours.
      const day = view.calendar.getDate();
      if (isWeekend(day)) this.goTo(planningDay(day));
      // Start a little before the full hour, so that its label is completely visible.
      const now = new Date();
      const isTodayVisible = view.activeStart <= now && now < view.activeEnd;
      view.calendar.scrollToTime(isTodayVisible && now.getHours() >= 14 ? '11:50' : '07:50');
    },
    // Don't pass an array, because FullCalendar would then also remove cards that the user has just dropped.
    events: (period, setItems) => {
      this.period.set(period);
      this.drawnEvents = this.calendarEvents();
      setItems(this.drawnEvents);
    },
    eventClick: (tap) => this.eventClick(tap),
    dateClick: (tap) => this.detectDoubleTap(tap),
    eventDragStop: (drag) => this.endDrag(drag),
    eventDrop: (change) => this.updateEvent(change),
    eventResizeStop: (drag) => this.endDrag(drag),
    eventResize: (change) => this.updateEvent(change),
    drop: ({ jsEvent }) => (this.isCardReleased = isReleased(jsEvent)),
    eventReceive: (card) => this.receive(card),
  };

  private readonly calendar = viewChild.required(FullCalendarComponent);
  private draggable?: Draggable;
  /**
   * Day that `openingDay` returned when `moveToOpeningDay` last ran. If `openingDay` returns another day now,
   * for example after midnight, the calendar may have to move.
   */
  private previousOpeningDay = this.openingDay();
  /** Period for which FullCalendar has last asked for visits. */
  private readonly period = signal({ start: this.openingDay(), end: this.openingDay() });
  /**
   * Calendar items of the visits in this period. Unchanged items don't count as a new value, because drawing
   * them again could interrupt a tap of the user.
   */
  private readonly calendarEvents = computed(
    () => {
      const { start, end } = this.period();
      const visits = this.events.getEventsNotAnnuled(this.users.userId);
      return this.items.mapEventsToCalendar(visits.filter(mayOverlap(start, end)));
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  /** Value of `calendarEvents` that FullCalendar has received. */
  private drawnEvents?: EventInput[];
  private firstTapTime = -Infinity;
  private lastDragTime = -Infinity;
  /** Time and place at which each finger has touched the calendar, by the identifier of the finger. */
  private readonly touchStarts = new Map<number, { time: number; x: number; y: number }>();
  /** Whether the latest drag was a tap on a selected visit. */
  private isTap = false;
  private isCardReleased = false;

  constructor() {
    // Draw the visits again when they change. For example, the save of a visit may end only after the user has
    // returned from the visit to the agenda.
    afterRenderEffect(() => {
      if (this.calendarEvents() !== this.drawnEvents) untracked(() => this.reloadCalendar());
    });
    afterRenderEffect(() => {
      const day = this.openingDay();
      untracked(() => this.moveToOpeningDay(day));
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

  /** Draws the visits again. Does nothing if the user has left the agenda. */
  reloadCalendar(): void {
    this.calendar().getApi()?.refetchEvents();
  }

  /**
   * Moves the calendar to the current day after midnight or, on a weekend, to next Monday. If the user is
   * looking at another week or month, the calendar stays there.
   */
  private moveToOpeningDay(day: Date): void {
    const calendar = this.calendar().getApi();
    if (calendar && day !== this.previousOpeningDay) {
      // The previous day no longer starts at midnight if the tablet is in another time zone now, for example
      // after a flight. FullCalendar only calculates all hours again if its own time zone changes.
      if (!isEqual(this.previousOpeningDay, startOfDay(this.previousOpeningDay)))
        for (const timeZone of ['UTC', 'local']) calendar.setOption('timeZone', timeZone);
      // Compare noon, because the start of the previous day may belong to another day in the new time zone.
      if (isIn(calendar.view, addHours(this.previousOpeningDay, 12))) this.goTo(day);
    }
    this.previousOpeningDay = day;
  }

  private goTo(day: Date): void {
    this.calendar().getApi()?.gotoDate(day);
  }

  /**
   * Opens the visit that the user has tapped. A visit that the user has just planned with a card can't be
   * opened until the org has accepted it.
   */
  private eventClick({ event, jsEvent }: EventClickInfo): void {
    // Ignore the click event that the browser sends after the user has dragged a visit.
    if (jsEvent.timeStamp - this.lastDragTime < clickDelay) return;
    const visit = this.events.getEventById(event.id);
    if (visit) this.visitChosen.emit(visit);
  }

  /**
   * Recognizes double taps. Compares the times at which the user has tapped, because a busy tablet may run
   * this method later.
   */
  private detectDoubleTap({ date, jsEvent }: DateClickInfo): void {
    const isSecond = jsEvent.timeStamp - this.firstTapTime < doubleTapDelay;
    this.firstTapTime = isSecond ? -Infinity : jsEvent.timeStamp;
    if (isSecond) this.timeChosen.emit(date);
  }

  /**
   * Notes where a touch begins, because FullCalendar reports a change of a visit's length only after the finger has
   * moved.
   */
  protected noteTouch({ changedTouches, timeStamp: time }: TouchEvent): void {
    for (const { identifier, clientX: x, clientY: y } of changedTouches)
      this.touchStarts.set(identifier, { time, x, y });
  }

  /**
   * Opens a selected visit after a tap. FullCalendar selects a visit after a long press, and then takes every tap
   * on it for a drag. If the finger has slipped, it also calls `eventDrop` or `eventResize` after this.
   */
  private endDrag({ event, jsEvent }: EventDragStopInfo | EventResizeStopInfo): void {
    this.lastDragTime = jsEvent.timeStamp;
    this.isTap = jsEvent.type === 'touchend' && this.isQuickAndShort(jsEvent);
    const visit = this.isTap && this.events.getEventById(event.id);
    if (visit) this.visitChosen.emit(visit);
  }

  /** Whether the finger that the user has just lifted touched the calendar only briefly and has hardly moved. */
  private isQuickAndShort(end: UIEvent): boolean {
    const [{ identifier, clientX, clientY }] = (end as TouchEvent).changedTouches;
    const start = this.touchStarts.get(identifier);
    return (
      !!start &&
      end.timeStamp - start.time < longPressDelay &&
      Math.hypot(clientX - start.x, clientY - start.y) < tapTolerance
    );
  }

  private updateEvent({ event, jsEvent }: EventDropInfo | EventResizeDoneInfo): void {
    if (isReleased(jsEvent) && !this.isTap) {
      const times = {
        StartDateTime: event.start!.toISOString(),
        EndDateTime: event.end!.toISOString(),
      };
      void this.edits.save(event.id, times, (failure) =>
        this.notifications.showToast(withReason('Error al modificar la visita', failure)),
      );
    }
    // Draw the visits again, because the save may change none of them. Otherwise, a visit that a colleague has
    // deleted while the user was moving it would stay in the calendar.
    this.reloadCalendar();
  }

  private receive({ event }: EventReceiveInfo): void {
    if (!this.isCardReleased) {
      event.remove();
      return;
    }
    // In the month view, the user drops a card on a day, not on an hour. The visit then starts at
    // `defaultHour`.
    if (event.allDay) {
      const [start, end] = [event.start!, event.end!].map((time) => addHours(time, defaultHour));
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

/**
 * Whether the user has ended a drag. The tablet can end it too, for example because of a call. The finger is then
 * at a place that the user has not chosen.
 */
const isReleased = ({ type }: UIEvent) => type !== 'touchcancel';
