import { Component, inject, input, model } from '@angular/core';
import { AlertController } from '@ionic/angular';
import type { PicklistEntry } from '../../../models/picklist';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { labelsOrValues } from '../../../services/utils/picklists';
import { FieldDirective } from './field.directive';
import { selectableOptions, optionsOf, type SelectOption } from './select-input/select-option';

/**
 * Drop-down list from which the user can select several options. As in the org, its value is a single text
 * that contains the selected values, separated by ";".
 */
@Component({
  selector: 'app-select-multiple-input',
  template: `
    <div class="field">
      <label [for]="id">{{ title() }}</label>
      <button
        type="button"
        aria-haspopup="dialog"
        class="select"
        [id]="id"
        [attr.aria-label]="title() + ' ' + labels"
        [attr.aria-disabled]="disabled()"
        (click)="open()"
      >
        {{ labels }}
      </button>
    </div>
  `,
})
export class SelectMultipleInputComponent<
  Value extends string | null | undefined = string,
> extends FieldDirective {
  readonly data = model.required<Value>();
  readonly values = input<PicklistEntry[]>([]);

  private readonly alerts = inject(AlertController);
  private readonly notifications = inject(NotificationsService);

  protected get labels(): string {
    return labelsOrValues(this.data() ?? '', this.values());
  }

  protected async open(): Promise<void> {
    // Don't open the list before its options are downloaded. It would only contain the values that are
    // already selected, and show their codes instead of their names.
    if (this.disabled() || !this.values().length) return;
    const selectedValues = (this.data() ?? '').split(';');
    const options = selectableOptions(this.allOptions(), ...selectedValues);
    const alert = await this.notifications.open(this, () =>
      this.alerts.create({
        header: this.title(),
        inputs: options.map(({ value, label }) => ({
          type: 'checkbox',
          value,
          label,
          checked: selectedValues.includes(value),
        })),
        buttons: [
          { text: 'Cancelar', role: 'cancel' },
          { text: 'Aceptar', role: 'accept' },
        ],
      }),
    );
    const result = await alert?.onDidDismiss<{ values: string[] }>();
    if (result?.role === 'accept') this.onChanged(result.data!.values);
  }

  /**
   * Returns the options of the picklist, and selected values that are no longer in it. The user can deselect
   * such old values or keep them.
   */
  private allOptions(): SelectOption[] {
    const values: SelectOption[] = this.values();
    const removedValues = (this.data() ?? '')
      .split(';')
      .filter(
        (selectedValue) => selectedValue && !values.some(({ value }) => value === selectedValue),
      );
    return [...values, ...optionsOf(...removedValues)];
  }

  /**
   * Stores the selected values in the order of the picklist, not in the order in which the user has tapped
   * them.
   */
  private onChanged(selectedValues: string[]): void {
    const values = this.allOptions().map(({ value }) => value);
    this.data.set(values.filter((value) => selectedValues.includes(value)).join(';') as Value);
    this.removeMark();
  }
}
