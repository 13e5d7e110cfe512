import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** A bare name, or a record that carries the event's data beside its name. */
export type AppEvent = string | { eventName: string; [data: string]: unknown };

/** Short signals between components that do not know each other. Nothing is kept for later. */
@Injectable({ providedIn: 'root' })
export class EventsService {
  readonly event = new Subject<AppEvent>();
}
