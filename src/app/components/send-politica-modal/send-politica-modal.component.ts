import { Component } from '@angular/core';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Asks for the comment with which conditions are requested, and closes with it. */
@Component({
  selector: 'send-politica-modal',
  template: '',
})
export class SendPoliticaModalComponent extends OverlayDirective<string> {}
