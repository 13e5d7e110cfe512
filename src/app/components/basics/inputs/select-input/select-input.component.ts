import { Component, inject, input, model } from '@angular/core';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { FieldDirective } from '../field.directive';
import { OptionsListComponent } from './options-list.component';
import { selectableOptions, type SelectOption } from './select-option';

/**
 * Drop-down list from which the user selects one option. Values are compared with `===`, so the number 1
 * doesn't match the text "1", and two equal objects are different values.
 */
@Component({
  selector: 'app-select-input',
  templateUrl: 'select-input.component.html',
})
export class SelectInputComponent<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  /** Options to select from. Screens can pass an empty array and add the options later. */
  readonly values = input<SelectOption<Value>[]>([]);
  /** Text shown while no option is selected. */
  readonly placeholder = input('');
  /** Whether to show the error "Campo obligatorio". Screens set it if the user has selected nothing. */
  readonly isRequired = input(false);

  protected readonly showsTitle: boolean = true;
  /**
   * Whether to show the field even if it has no options, and to open the list even if the field is disabled.
   */
  protected readonly isAlwaysShown: boolean = false;

  private readonly notifications = inject(NotificationsService);

  protected get selectedOption(): SelectOption<Value> | undefined {
    return this.values().find(({ value }) => value === this.data());
  }

  /**
   * Value of an old record that is no longer an option of the picklist. It is shown, but can't be selected
   * again.
   */
  protected get removedValue(): string {
    const isPicklist = this.values().some((option) => 'validFor' in option);
    return isPicklist ? String(this.data() ?? '') : '';
  }

  protected get shownText(): string {
    return this.selectedOption?.label ?? (this.placeholder() || this.removedValue);
  }

  /**
   * Opens the list of options, unless the field is disabled. Screens can still listen to taps on a disabled
   * field.
   */
  protected async open(event: Event): Promise<void> {
    if (!this.values().length || (this.disabled() && !this.isAlwaysShown)) return;
    const option = await this.notifications.openPopover(
      OptionsListComponent,
      {
        options: selectableOptions(this.values(), this.data()),
        selected: this.data(),
        disabled: this.disabled(),
      },
      event,
    );
    if (!option) return;
    this.data.set(option.value as Value);
    this.removeMark();
  }
}

/** Drop-down list without a caption, for screens that show the caption themselves, for example in a table. */
@Component({
  selector: 'app-select-input-no-title',
  templateUrl: 'select-input.component.html',
})
export class SelectInputNoTitleComponent<Value> extends SelectInputComponent<Value> {
  protected override readonly showsTitle = false;
}

/** Drop-down list above a table. If it is disabled, the user can still open it to read the options. */
@Component({
  selector: 'app-select-input-politica',
  templateUrl: 'select-input.component.html',
  styles: ':host { display: block; width: 180px }',
})
export class SelectInputPoliticaComponent<Value> extends SelectInputComponent<Value> {
  protected override readonly showsTitle = false;
  protected override readonly isAlwaysShown = true;
}
