import { Component, input } from '@angular/core';
import type { Event } from '../../models/event';

/** "Últimas actividades" at the point of sale of a visit. */
@Component({
  selector: 'page-account-visits',
  template: '',
})
export class AccountVisitsPage {
  readonly eventSF = input.required<Event>();
}
