import { Component, input } from '@angular/core';
import type { Event } from '../../../../models/event';

/** "Formulario": how a distributor's salesman worked while the user accompanied him. */
@Component({ selector: 'app-feedback-form', template: '' })
export class FeedbackFormComponent {
  readonly eventSF = input.required<Event>();
}
