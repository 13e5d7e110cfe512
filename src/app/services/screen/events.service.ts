import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, Subject, type Observable } from 'rxjs';
import type { Event } from '../../models/event';
import type { Objetivo } from '../../models/objectives';

/** Events that are a bare name. A record of that name is another event. */
type Signal =
  | 'showMenu'
  | 'hideMenu'
  /** The org does not take the user's token any more. */
  | 'sessionOver';

/** Events that carry data beside their name. */
type DataEvent =
  /** Some account of the user takes part in the Lumaro programme. */
  | { eventName: 'verGastos' }
  | { eventName: 'network:online' }
  | { eventName: 'network:offline' }
  /** The state of a visit changes, and with it who is due for the next one. */
  | { eventName: 'draggablesEvent' }
  /** Whether a swipe opens the panel of clients (page 0) or of objectives (page 1). */
  | { eventName: 'disabledMenu:right'; enable: boolean; page: 0 | 1 }
  /** Opens the panel of a visit's objectives: on one of them, or at once on its new result, or for new ones. */
  | {
      eventName: 'clickMenuObjetivos';
      eventSF: Event;
      objetivo?: Objetivo;
      showPanelResultado?: boolean;
    }
  /** Opens the panel of the campaigns that a visit can take part in. */
  | { eventName: 'clickMenuCampania'; eventSF: Event };

type AppEvent = Signal | DataEvent;
export type EventNamed<Name> = Extract<DataEvent, { eventName: Name }>;

/** Short signals between components that do not know each other. Nothing is kept for later. */
@Injectable({ providedIn: 'root' })
export class EventsService {
  readonly event = new Subject<AppEvent>();

  /** Listens for as long as the component lives in whose constructor it is called. */
  onSignal(name: Signal): Observable<AppEvent> {
    return this.event.pipe(
      filter((event) => event === name),
      takeUntilDestroyed(),
    );
  }

  /** As `onSignal`, for events that carry data. */
  on<Name extends DataEvent['eventName']>(eventName: Name): Observable<EventNamed<Name>> {
    return this.event.pipe(
      filter(
        (event): event is EventNamed<Name> =>
          typeof event === 'object' && event.eventName === eventName,
      ),
      takeUntilDestroyed(),
    );
  }
}
