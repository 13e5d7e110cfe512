import { Component, input } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Checklist } from './checklists';

/** "Revisión de puntos": what a meeting with a distributor has gone through. */
@Component({ selector: 'app-visit-checklist', template: '' })
export class VisitChecklistComponent {
  readonly eventSF = input.required<Event>();
  readonly checklist = input.required<Checklist>();
}
