import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, Subject, type Observable } from 'rxjs';
import type { Event } from '../../models/event';
import type { Objetivo } from '../../models/objectives';

/**
 * Events without data, sent as a plain string, such as 'showMenu'. The object `{ eventName: 'showMenu' }`
 * would be a different event.
 */
type SignalEvent =
  | 'showMenu'
  | 'hideMenu'
  /** The user's session has expired: the org no longer accepts their access token. */
  | 'sessionOver';

/** Events that are sent as an object, with a name and usually with data. */
type DataEvent =
  /**
   * At least one account of the user takes part in the Lumaro programme. The menu then contains the
   * settlement page for exceptional expenses.
   */
  | { eventName: 'verGastos' }
  | { eventName: 'network:online' }
  | { eventName: 'network:offline' }
  /** Makes the agenda refresh its list of points of sale that are due for a visit. */
  | { eventName: 'draggablesEvent' }
  /**
   * Enables or disables the swipe that opens a side panel: the panel of clients (`page` 0) or of objectives
   * (`page` 1).
   */
  | { eventName: 'disabledMenu:right'; enable: boolean; page: 0 | 1 }
  /**
   * Opens the side panel for the objectives of a visit. With `objetivo`, the panel shows this objective or,
   * if `showPanelResultado` is true, the form for a new result. Without `objetivo`, the user can add
   * objectives.
   */
  | {
      eventName: 'clickMenuObjetivos';
      eventSF: Event;
      objetivo?: Objetivo;
      showPanelResultado?: boolean;
    }
  /** Opens the side panel of the campaigns that a visit can take part in. */
  | { eventName: 'clickMenuCampania'; eventSF: Event };

type AppEvent = SignalEvent | DataEvent;
export type EventNamed<Name> = Extract<DataEvent, { eventName: Name }>;

/**
 * Event bus for components that have no reference to each other. Events are not stored, so a component that
 * subscribes later misses them.
 */
@Injectable({ providedIn: 'root' })
export class EventsService {
  readonly event = new Subject<AppEvent>();

  /**
   * Listens to an event without data. Call this in a constructor: the subscription ends with the component.
   */
  onSignal(name: SignalEvent): Observable<AppEvent> {
    return this.event.pipe(
      filter((event) => event === name),
      takeUntilDestroyed(),
    );
  }

  /** Does the same as `onSignal` for events that are sent as an object. */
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
