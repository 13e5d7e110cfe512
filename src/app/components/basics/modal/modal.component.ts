import { Component, inject, input, viewChildren } from '@angular/core';
import { IonButton, IonRange } from '@ionic/angular';
import type { DataModalProvider } from '../../../models/modal-field';
import type { PicklistEntry } from '../../../models/picklist';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { getDependentElements } from '../../../services/utils/picklists';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { CheckboxInputComponent } from '../inputs/checkbox-input.component';
import { DateInputComponent } from '../inputs/date-input/date-input.component';
import { GenericInputComponent } from '../inputs/generic-input/generic-input.component';
import { RadioInputComponent } from '../inputs/radio-input.component';
import { SelectInputComponent } from '../inputs/select-input/select-input.component';
import { TextareaInputComponent } from '../inputs/textarea-input.component';

/**
 * Generic form to view, edit or create a record. The caller passes a list of fields with their values. The
 * form returns the same list with the values that the user has entered, or nothing if they cancel. Fields
 * that the form doesn't show keep their values.
 */
@Component({
  selector: 'app-modal',
  templateUrl: 'modal.component.html',
  styleUrl: 'modal.component.css',
  imports: [
    CheckboxInputComponent,
    DateInputComponent,
    DialogComponent,
    GenericInputComponent,
    IonButton,
    IonRange,
    RadioInputComponent,
    SelectInputComponent,
    TextareaInputComponent,
  ],
})
export class ModalComponent extends OverlayDirective<DataModalProvider[]> {
  /** Purpose of the form: 0 shows a record, 1 edits it, 2 creates a new one. */
  readonly mode = input<0 | 1 | 2>(0);
  readonly title = input('');
  readonly buttonText = input('');
  readonly fields = input<DataModalProvider[]>([]);

  protected readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);
  private readonly textFields = viewChildren(GenericInputComponent);

  protected save(): void {
    if (this.validFields()) void this.close(this.fields());
  }

  /**
   * Returns the options of a drop-down list that depend on the selection in another list, the parent. Only
   * returns those that are valid for the parent's current value.
   */
  protected getPicklistChildValues(
    options: PicklistEntry[] = [],
    parentName?: string,
  ): PicklistEntry[] {
    const parent = this.fields().find(({ name }) => name === parentName);
    return getDependentElements(parent?.options ?? [], parent?.data as string, options);
  }

  /** Whether the user can save the form. If not, also tells the user which fields are missing or invalid. */
  private validFields(): boolean {
    const fields = this.fields();
    const result = fields.find(
      ({ name, title }) => name === 'Velmo_obj_resultados__c' && title !== 'Resultado Seguimiento',
    );
    const answer = fields.find(({ name }) => name === 'Velmo_fld_respuestaDelResultado__c');
    const lastName = fields.find(({ type }) => type === 'lastname');

    const messages = [];
    if (result?.data === '') messages.push('Debe seleccionar un resultado');
    else if (
      result &&
      answer?.data === '' &&
      this.getPicklistChildValues(answer.options, result.name).length
    )
      messages.push('Debe seleccionar una respuesta');
    if (lastName?.data === '') messages.push('Es necesario introducir el apellido');

    for (const message of messages) void this.notifications.showToast(message);
    const invalidFields = this.textFields().filter((field) => !field.check());
    return !messages.length && !invalidFields.length;
  }
}
