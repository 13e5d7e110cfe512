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

const tens = [0, 10, 20, 30, 40, 50];

/**
 * The day, the start and the end of a visit. They show what is wrong with them and are handed over all the
 * same: the screen asks `obstacleOf` before it saves.
 */
@Component({
  selector: 'app-day-and-hours',
  templateUrl: 'day-and-hours.component.html',
  styleUrl: 'day-and-hours.component.css',
  imports: [DateInputComponent],
})
export class DayAndHoursComponent {
  /** A visit, or its hours alone. */
  readonly data = model.required<VisitHours>();
  readonly dayTitle = input('Fecha');
  readonly startTitle = input('Hora inicio');
  readonly endTitle = input('Hora fin');
  readonly disabled = input(false);
  /** First day that can be picked, as YYYY-MM-DD. */
  readonly earliestDay = input('');
  /**
   * How many minutes a visit takes that is being planned: its end follows each new start. Without it each
   * hour is corrected by itself, to the minute.
   */
  readonly length = input<number>();
  /** Marks what is still missing. */
  readonly isTried = input(false);
  /** Any end can be picked, and the screen alone tells when it lies before the start. */
  readonly isEndFree = input(false);

  private readonly dates = inject(DateUtilsService);
  private latest?: VisitHours;

  /** A choice stays on show while the others are missing. */
  protected readonly fields = linkedSignal<VisitHours, DayAndHours>({
    source: this.data,
    computation: (hours, before) => {
      // The screen may hand them back in a record of its own.
      if (before && areSameHours(hours, this.latest)) return before.value;
      this.latest = undefined;
      return dayAndHoursOf(hours, this.dates);
    },
  });
  protected readonly minutes = computed(() => (this.length() === undefined ? undefined : tens));
  protected readonly firstEnd = linkedSignal(() =>
    this.length() === undefined ? this.fields().start : '00:00',
  );
  protected readonly isWeekend = computed(() => this.dates.isWeekend(this.fields().day));
  protected readonly isEndWrong = computed(
    () => !this.isEndFree() && endsBeforeStart(this.data(), this.dates),
  );

  protected setStart(start: string): void {
    const length = this.length();
    if (length === undefined) return this.choose({ start });
    const end = this.dates.addMinutesToTime(start, length);
    this.firstEnd.set(end);
    this.choose({ start, end });
  }

  protected choose(choice: Partial<DayAndHours>): void {
    this.fields.update((fields) => ({ ...fields, ...choice }));
    this.latest = visitHoursOf(this.fields(), this.dates);
    this.data.set(this.latest);
  }
}
