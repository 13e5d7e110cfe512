import { Component, inject, input, model } from '@angular/core';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { FieldDirective } from '../field.directive';
import { OptionsListComponent } from './options-list.component';
import { selectableOptions, type SelectOption } from './select-option';

/**
 * Select field for one option. Values are compared strictly: 1 doesn't match "1", and an object only matches
 * itself.
 */
@Component({
  selector: 'app-select-input',
  templateUrl: 'select-input.component.html',
})
export class SelectInputComponent<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  /** Options to select from. The screen can also fill the same array later. */
  readonly values = input<SelectOption<Value>[]>([]);
  /** Text shown while no option is selected. */
  readonly placeholder = input('');
  /** Whether to show "Campo obligatorio". The screen sets it if the value is missing. */
  readonly isRequired = input(false);

  protected readonly showsTitle: boolean = true;
  /** Whether the field is shown even without options, and opens even if it is disabled. */
  protected readonly isAlwaysShown: boolean = false;

  private readonly notifications = inject(NotificationsService);

  protected get selectedOption(): SelectOption<Value> | undefined {
    return this.values().find(({ value }) => value === this.data());
  }

  /** Value of an old record that has since been removed from its picklist. */
  protected get removedValue(): string {
    const isPicklist = this.values().some((option) => 'validFor' in option);
    return isPicklist ? String(this.data() ?? '') : '';
  }

  protected get shownText(): string {
    return this.selectedOption?.label ?? (this.placeholder() || this.removedValue);
  }

  /** Opens the list unless the field is disabled. Even then, the screen gets the tap. */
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

/** Same field without a caption, for screens that show it themselves, as in a table. */
@Component({
  selector: 'app-select-input-no-title',
  templateUrl: 'select-input.component.html',
})
export class SelectInputNoTitleComponent<Value> extends SelectInputComponent<Value> {
  protected override readonly showsTitle = false;
}

/** Select field for the heading of a table. If it is disabled, it opens but has no selectable options. */
@Component({
  selector: 'app-select-input-politica',
  templateUrl: 'select-input.component.html',
  styles: ':host { display: block; width: 180px }',
})
export class SelectInputPoliticaComponent<Value> extends SelectInputComponent<Value> {
  protected override readonly showsTitle = false;
  protected override readonly isAlwaysShown = true;
}
