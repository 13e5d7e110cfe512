import { Component, input } from '@angular/core';
import type { Event } from '../../../models/event';

/** "Notas de la visita": free texts that the org keeps of a visit. */
@Component({ selector: 'page-activity-notas', template: '' })
export class ActivityNotasPage {
  readonly eventSF = input.required<Event>();
}
