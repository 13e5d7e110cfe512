import { Component, input, output } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';

/** "Añadir Resultado": what came of an objective. */
@Component({ selector: 'app-result-form', template: '' })
export class ResultFormComponent {
  readonly eventSF = input.required<Event>();
  readonly objetivo = input.required<Objetivo>();
  /** The org has the result. */
  readonly saved = output<void>();
}
