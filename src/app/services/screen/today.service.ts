import { computed, inject, Injectable, NgZone, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isEqual, startOfDay } from 'date-fns';
import { fromEvent, interval, merge } from 'rxjs';
import { workingWeek } from '../utils/working-week';

/** Current day and week. They change while the application is running, because it may stay open for days. */
@Injectable({ providedIn: 'root' })
export class TodayService {
  private readonly now = signal(new Date());

  readonly day = computed(() => startOfDay(this.now()), { equal: isEqual });
  readonly week = computed(() => workingWeek(this.now()), {
    equal: (one, other) => isEqual(one.days[0], other.days[0]) && one.today === other.today,
  });

  constructor() {
    // Update the day when the user returns to the application, because timers stop while the tablet sleeps.
    const moments = merge(interval(60_000), fromEvent(document, 'visibilitychange')).pipe(
      takeUntilDestroyed(),
    );
    // Run the timer outside Angular's zone. Inside, Angular would never consider the application stable,
    // because the timer never ends.
    inject(NgZone).runOutsideAngular(() => moments.subscribe(() => this.refresh()));
  }

  refresh(): void {
    this.now.set(new Date());
  }
}
