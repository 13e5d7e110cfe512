import { Component, input } from '@angular/core';
import type { Event } from '../../../../models/event';

/** The point of sale of a visit, how it stands, and when the visit takes place. */
@Component({ selector: 'app-outlet-card', template: '' })
export class OutletCardComponent {
  readonly eventSF = input.required<Event>();
}
