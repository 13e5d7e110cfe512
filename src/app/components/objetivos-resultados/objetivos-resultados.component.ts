import { Component, input } from '@angular/core';
import type { Event } from '../../models/event';
import { CampaniaCardComponent } from '../campania-card/campania-card.component';

/** The objectives of a visit, what came of them, and the campaigns that it takes part in. */
@Component({
  selector: 'app-objetivos-resultados',
  template: '<app-campania-card [eventSF]="eventSF()" />',
  imports: [CampaniaCardComponent],
})
export class ObjetivosResultadosComponent {
  readonly eventSF = input.required<Event>();
}
