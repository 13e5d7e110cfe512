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
 * Fields for the day, the start and the end of a visit. Invalid values show a warning but are still passed to
 * the screen, which has to call `validateHours` before it saves.
 */
@Component({
  selector: 'app-day-and-hours',
  templateUrl: 'day-and-hours.component.html',
  styleUrl: 'day-and-hours.component.css',
  imports: [DateInputComponent],
})
export class DayAndHoursComponent {
  /** Visit, or an object with only its hours. */
  readonly data = model.required<VisitHours>();
  readonly dayTitle = input('Fecha');
  readonly startTitle = input('Hora inicio');
  readonly endTitle = input('Hora fin');
  readonly disabled = input(false);
  /** First day that can be picked, as YYYY-MM-DD. */
  readonly earliestDay = input('');
  /**
   * Length in minutes of a visit that is being planned: its end moves with the start. Without a length, the
   * user changes start and end separately, to the minute.
   */
  readonly length = input<number>();
  /** Whether to mark missing values. The screen sets it after the user has tried to continue. */
  readonly showsMissing = input(false);
  /** Whether an end before the start can be picked without a warning. The screen then has to check it. */
  readonly allowsAnyEnd = input(false);

  private readonly dates = inject(DateUtilsService);
  private emittedHours?: VisitHours;

  /** Values in the fields. They are kept while others are missing, although `data` is still empty then. */
  protected readonly fields = linkedSignal<VisitHours, DayAndHours>({
    source: this.data,
    computation: (hours, previous) => {
      // The screen may pass the same hours back in a new object.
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
