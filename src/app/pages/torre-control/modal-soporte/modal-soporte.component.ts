import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { ItemInputComponent } from '../../../components/basics/inputs/item-input.component';
import type { PicklistEntry } from '../../../models/picklist';

/**
 * Dialog in which the user selects the group for a new support request, such as prices. Returns the group, or
 * undefined if the user cancels.
 */
@Component({
  selector: 'modal-soporte',
  template: `
    <app-dialog [title]="'torreControl.modal.title' | translate" [width]="450" (closed)="close()">
      @for (group of values(); track group) {
        <app-item-input [name]="group.label" (idEmit)="close(group)" />
      } @empty {
        <p>La lista está vacía. Cierre sesión y vuelva a entrar para descargarla.</p>
      }
    </app-dialog>
  `,
  imports: [DialogComponent, ItemInputComponent, TranslatePipe],
})
export class ModalSoporteComponent extends OverlayDirective<PicklistEntry> {
  readonly values = input<PicklistEntry[]>([]);
}
