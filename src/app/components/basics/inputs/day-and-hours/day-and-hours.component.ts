import { Component, computed, inject, input, linkedSignal, model } from '@angular/core';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { DateInputComponent } from '../date-input/date-input.component';
import {
  areSameHours,
  dayAndHoursOf,
  endsBeforeStart,
  visitHoursOf,
  type DayAndHours,
  type VisitHours,
} from './visit-hours';

const tenMinuteSteps = [0, 10, 20, 30, 40, 50];

/**
 * Fields for the day, the start and the end of a visit. They show a warning for invalid values, but still
 * pass them to the screen. Therefore, the screen has to call `validateHours` before it saves the visit.
 */
@Component({
  selector: 'app-day-and-hours',
  templateUrl: 'day-and-hours.component.html',
  styleUrl: 'day-and-hours.component.css',
  imports: [DateInputComponent],
})
export class DayAndHoursComponent {
  /** Visit whose hours the user edits, or an object that contains only the hours. */
  readonly data = model.required<VisitHours>();
  readonly dayTitle = input('Fecha');
  readonly startTitle = input('Hora inicio');
  readonly endTitle = input('Hora fin');
  readonly disabled = input(false);
  /** First day that the user can select, as YYYY-MM-DD. */
  readonly earliestDay = input('');
  /**
   * Length of a new visit in minutes. Whenever the user changes the start, the end is set to this length
   * after it, even if the user has changed the end before. Times are in steps of ten minutes. If the length
   * is missing, the user sets the start and the end independently, to the minute.
   */
  readonly length = input<number>();
  /** Whether to mark empty fields. Screens set it after the user has tried to continue. */
  readonly showsMissing = input(false);
  /**
   * Whether to hide the warning if the end is before the start. The screen then has to check the hours
   * itself.
   */
  readonly allowsAnyEnd = input(false);

  private readonly dates = inject(DateUtilsService);
  private emittedHours?: VisitHours;

  /**
   * Values that the user sees in the fields. They are stored separately, because `data` has no start and no
   * end while the day is missing, even if the user has already selected these times.
   */
  protected readonly fields = linkedSignal<VisitHours, DayAndHours>({
    source: this.data,
    computation: (hours, previous) => {
      // Keep the user's input if the screen passes the emitted hours back in a new object.
      if (previous && areSameHours(hours, this.emittedHours)) return previous.value;
      this.emittedHours = undefined;
      return dayAndHoursOf(hours, this.dates);
    },
  });
  protected readonly minutes = computed(() =>
    this.length() === undefined ? undefined : tenMinuteSteps,
  );
  protected readonly earliestEnd = linkedSignal(() =>
    this.length() === undefined ? this.fields().start : '00:00',
  );
  protected readonly isWeekend = computed(() => this.dates.isWeekend(this.fields().day));
  protected readonly isEndWrong = computed(
    () => !this.allowsAnyEnd() && endsBeforeStart(this.data(), this.dates),
  );

  protected setStart(start: string): void {
    const length = this.length();
    if (length === undefined) return this.updateFields({ start });
    const end = this.dates.addMinutesToTime(start, length);
    this.earliestEnd.set(end);
    this.updateFields({ start, end });
  }

  protected updateFields(changes: Partial<DayAndHours>): void {
    this.fields.update((fields) => ({ ...fields, ...changes }));
    this.emittedHours = visitHoursOf(this.fields(), this.dates);
    this.data.set(this.emittedHours);
  }
}
