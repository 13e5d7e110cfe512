import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, Subject, type Observable } from 'rxjs';
import type { Event } from '../models/event';
import type { Objetivo } from '../models/objectives';

/**
 * A bare name, or a record that carries the event's data beside its name. Which of the two it is
 * belongs to the event.
 */
export type AppEvent =
  | 'showMenu'
  | 'hideMenu'
  /** Some account of the user takes part in the Lumaro programme. */
  | { eventName: 'verGastos' }
  | { eventName: 'network:online' }
  | { eventName: 'network:offline' }
  /** Opens the panel of a visit's objectives: an existing one (mode 1), or new ones (mode 2). */
  | { eventName: 'clickMenuObjetivos'; eventSF: Event; objetivo: Objetivo; mode: 1 | 2 }
  /** Opens the panel of the campaigns that a visit can take part in. */
  | { eventName: 'clickMenuCampania'; eventSF: Event };

type NameOf<Any> = Any extends { eventName: infer Name } ? Name : Any;
type Named<Name> = Extract<AppEvent, Name | { eventName: Name }>;

/** Short signals between components that do not know each other. Nothing is kept for later. */
@Injectable({ providedIn: 'root' })
export class EventsService {
  readonly event = new Subject<AppEvent>();

  /** Listens for as long as the component lives in whose constructor it is called. */
  on<Name extends NameOf<AppEvent>>(name: Name): Observable<Named<Name>> {
    return this.event.pipe(
      filter(
        (event): event is Named<Name> =>
          (typeof event === 'string' ? event : event.eventName) === name,
      ),
      takeUntilDestroyed(),
    );
  }
}
