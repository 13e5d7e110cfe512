import { Component, inject, input, model } from '@angular/core';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { FieldDirective } from '../field.directive';
import { OptionsListComponent } from './options-list.component';
import { onOffer, type SelectOption } from './select-option';

/**
 * One choice out of a list. Values are compared as they are: a number does not match its digits, and a
 * record only itself.
 */
@Component({
  selector: 'app-select-input',
  templateUrl: 'select-input.component.html',
})
export class SelectInputComponent<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  /** The screen may fill the same list later. */
  readonly values = input<SelectOption<Value>[]>([]);
  /** Shown while no option matches. */
  readonly placeholder = input('');
  /** Shows "Campo obligatorio". The screen tells when something is missing. */
  readonly isRequired = input(false);

  protected readonly titleShown: boolean = true;
  /** Whether a list without options is offered too. */
  protected readonly alwaysShown: boolean = false;

  private readonly notifications = inject(NotificationsService);

  protected get option(): SelectOption<Value> | undefined {
    return this.values().find(({ value }) => value === this.data());
  }

  /** A value that has left its picklist still stands in old records. */
  protected get formerValue(): string {
    const isPicklist = this.values().some((option) => 'validFor' in option);
    return isPicklist ? String(this.data() ?? '') : '';
  }

  protected get shown(): string {
    return this.option?.label ?? (this.placeholder() || this.formerValue);
  }

  /** The screen gets a tap on a disabled field. */
  protected async open(event: Event): Promise<void> {
    if (!this.values().length || (this.disabled() && !this.alwaysShown)) return;
    const option = await this.notifications.openPopover(
      OptionsListComponent,
      {
        options: onOffer(this.values(), this.data()),
        selected: this.data(),
        disabled: this.disabled(),
      },
      event,
    );
    if (!option) return;
    this.data.set(option.value as Value);
    this.mend();
  }
}

/** The same select where the screen prints the caption itself, as in a table. */
@Component({
  selector: 'app-select-input-no-title',
  templateUrl: 'select-input.component.html',
})
export class SelectInputNoTitleComponent<Value> extends SelectInputComponent<Value> {
  protected override readonly titleShown = false;
}

/** For the heading of a table. It always opens; disabled, its options cannot be chosen. */
@Component({
  selector: 'app-select-input-politica',
  templateUrl: 'select-input.component.html',
  styles: ':host { display: block; width: 180px }',
})
export class SelectInputPoliticaComponent<Value> extends SelectInputComponent<Value> {
  protected override readonly titleShown = false;
  protected override readonly alwaysShown = true;
}
