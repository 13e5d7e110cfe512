import { Component, input, output } from '@angular/core';
import { btnBorrarCampo, editIconPath } from '../../../constants/pictures';
import { IconButtonComponent } from '../icon-button.component';

/**
 * Table cell with buttons to edit and delete the row:
 * `<td [actionsOf]="contact.Name" (editWanted)="edit(contact)" (deleteWanted)="delete(contact)"></td>`.
 * Other buttons can be added between the tags.
 */
@Component({
  selector: 'td[actionsOf]',
  template: `
    <ng-content />
    <button
      [icon]="editIconPath"
      [attr.aria-label]="'Editar ' + actionsOf()"
      (click)="editWanted.emit()"
    ></button>
    <button
      [icon]="btnBorrarCampo"
      [attr.aria-label]="'Eliminar ' + actionsOf()"
      (click)="deleteWanted.emit()"
    ></button>
  `,
  host: { class: 'actions' },
  imports: [IconButtonComponent],
})
export class RowActionsComponent {
  /** Name of the row, used in the accessible names of its buttons. */
  readonly actionsOf = input.required<string>();
  readonly editWanted = output<void>();
  readonly deleteWanted = output<void>();

  protected readonly btnBorrarCampo = btnBorrarCampo;
  protected readonly editIconPath = editIconPath;
}
