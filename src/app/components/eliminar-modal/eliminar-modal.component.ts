import { Component, input } from '@angular/core';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Asks whether something is to be deleted. Closes with true if so. */
@Component({
  selector: 'eliminar-modal',
  template: '',
})
export class EliminarModalComponent extends OverlayDirective<boolean> {
  readonly titulo = input('');
  readonly subtitulo = input('');
}
