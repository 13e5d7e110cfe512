import { Component, input, output } from '@angular/core';
import type { VisitField } from '../../../../components/visit-fields/visit-field';
import { VisitFieldsComponent } from '../../../../components/visit-fields/visit-fields.component';
import type { Event } from '../../../../models/event';

/** What the user writes about an activity that is no visit to a point of sale. */
@Component({
  selector: 'app-activity-texts',
  template: `
    <h2>{{ title() }}</h2>
    <app-visit-fields
      [eventSF]="eventSF()"
      [fields]="fields()"
      (onChangedEmit)="onChangedEmit.emit($event)"
      (onSaveEmit)="onSaveEmit.emit($event)"
    />
  `,
  host: { class: 'card fields' },
  imports: [VisitFieldsComponent],
})
export class ActivityTextsComponent {
  readonly eventSF = input.required<Event>();
  readonly title = input.required<string>();
  readonly fields = input.required<VisitField[]>();
  readonly onChangedEmit = output<Partial<Event>>();
  readonly onSaveEmit = output<Partial<Event>>();
}
