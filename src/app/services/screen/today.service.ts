import { computed, inject, Injectable, NgZone, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isEqual, startOfDay } from 'date-fns';
import { fromEvent, interval, merge } from 'rxjs';
import { workingWeek } from '../utils/working-week';

/** The current day and week. The application may stay open for days. */
@Injectable({ providedIn: 'root' })
export class TodayService {
  private readonly now = signal(new Date());

  readonly day = computed(() => startOfDay(this.now()), { equal: isEqual });
  readonly week = computed(() => workingWeek(this.now()), {
    equal: (one, other) => isEqual(one.days[0], other.days[0]) && one.today === other.today,
  });

  constructor() {
    // A tablet that has slept is looked at before its timers go on.
    const moments = merge(interval(60_000), fromEvent(document, 'visibilitychange')).pipe(
      takeUntilDestroyed(),
    );
    // Inside Angular's zone, a timer that never ends would keep the application from being stable.
    inject(NgZone).runOutsideAngular(() => moments.subscribe(() => this.renew()));
  }

  renew(): void {
    this.now.set(new Date());
  }
}
