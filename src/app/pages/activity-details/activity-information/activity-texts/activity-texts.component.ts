import { Component, input, output } from '@angular/core';
import type { Event } from '../../../../models/event';

/** What the user writes about an activity that is no visit to a point of sale. */
@Component({ selector: 'app-activity-texts', template: '' })
export class ActivityTextsComponent {
  readonly eventSF = input.required<Event>();
  readonly onChangedEmit = output<Partial<Event>>();
  readonly onSaveEmit = output<Partial<Event>>();
}
