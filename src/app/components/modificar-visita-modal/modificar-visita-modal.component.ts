import { Component, input } from '@angular/core';
import type { Event } from '../../models/event';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Moves a planned visit to another day, or to other hours. */
@Component({ selector: 'modificar-visita-modal', template: '' })
export class ModificarVisitaModalComponent extends OverlayDirective {
  readonly visita = input.required<Event>();
}
