import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GenericInputComponent } from '../../../../components/basics/inputs/generic-input/generic-input.component';
import { NumberInputComponent } from '../../../../components/basics/inputs/generic-input/number-input.component';
import { TextareaInputComponent } from '../../../../components/basics/inputs/textarea-input.component';
import type { TradeCondition } from '../../../../models/trade-condition';
import type { InputField } from './input-fields';

/**
 * Input fields of a trade condition, as cells of the surrounding grid. They change the `condition` object
 * directly.
 */
@Component({
  selector: 'app-condition-inputs',
  template: `
    @for (field of fields(); track field.title) {
      @let title = 'accountTradeConditionsDetails.' + field.title | translate;
      @if (field.text; as name) {
        <app-generic-input [title]="title" [field]="name" [(data)]="condition()[name]" />
      } @else if (field.multilineText; as name) {
        <app-textarea-input rows="1" [title]="title" [field]="name" [(data)]="condition()[name]" />
      } @else if (field.euros; as name) {
        <app-number-input [title]="title" [field]="name" [(data)]="condition()[name]" />
      } @else if (field.units; as name) {
        <app-number-input
          [title]="title"
          [field]="name"
          [isInteger]="true"
          [(data)]="condition()[name]"
        />
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    app-textarea-input {
      grid-column: span 2;
    }
  `,
  imports: [GenericInputComponent, NumberInputComponent, TextareaInputComponent, TranslatePipe],
})
export class ConditionInputsComponent {
  readonly condition = input.required<TradeCondition>();
  readonly fields = input.required<InputField[]>();
}
