import { Component, input } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';

/** The results of an objective, which can be corrected while the visit is open. */
@Component({ selector: 'app-results-list', template: '' })
export class ResultsListComponent {
  readonly eventSF = input.required<Event>();
  readonly objetivo = input.required<Objetivo>();
}
