import { Component } from '@angular/core';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';

/**
 * Dialog that explains the possible answers in the barometer, the questionnaire for the profile of a point of
 * sale.
 */
@Component({
  selector: 'modal-info-barometro',
  templateUrl: 'modal-info-barometro.component.html',
  styleUrl: 'modal-info-barometro.component.css',
  imports: [DialogComponent],
})
export class ModalInfoBarometroComponent extends OverlayDirective {}
