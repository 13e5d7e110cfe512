import { Component, input, output } from '@angular/core';
import { btnBorrarCampo, editIconPath } from '../../../constants/pictures';
import { IconButtonComponent } from '../icon-button.component';

/**
 * Table cell with buttons to edit and delete the row:
 * `<td [actionsOf]="contact.Name" (editWanted)="edit(contact)" (deleteWanted)="delete(contact)"></td>`.
 * Write additional buttons between the tags.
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
  /**
   * Name of the row's record, such as "Ana". Screen readers then call the buttons "Editar Ana" and "Eliminar
   * Ana".
   */
  readonly actionsOf = input.required<string>();
  readonly editWanted = output<void>();
  readonly deleteWanted = output<void>();

  protected readonly btnBorrarCampo = btnBorrarCampo;
  protected readonly editIconPath = editIconPath;
}
