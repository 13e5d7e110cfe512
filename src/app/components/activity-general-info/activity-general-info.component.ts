import { Component, input, output } from '@angular/core';
import type { Event } from '../../models/event';

/** "Información": what an activity is, when it takes place, and the fields of its kind. */
@Component({ selector: 'app-activity-general-info', template: '' })
export class ActivityGeneralInfoComponent {
  readonly eventSF = input.required<Event>();
  /** Texts while they are being typed. */
  readonly onChangedEmit = output<Partial<Event>>();
  /** The visit is to be saved, with what was picked just now. */
  readonly onSaveEmit = output<Partial<Event>>();
}
