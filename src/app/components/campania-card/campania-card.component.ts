import { Component, input } from '@angular/core';
import type { Event } from '../../models/event';

/** The campaigns that a visit takes part in. */
@Component({ selector: 'app-campania-card', template: '' })
export class CampaniaCardComponent {
  readonly eventSF = input.required<Event>();
}
