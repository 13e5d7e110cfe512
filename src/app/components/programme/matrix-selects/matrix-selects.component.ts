import { Component, computed, input, model } from '@angular/core';
import type { MatrizDescuento } from '../../../models/discount';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { optionsOfMatrix, type MatrixChoice } from './matrix-choice';

/**
 * Three selects that lead to a product of the discount matrix. They are children of the form around them, which
 * puts them below or beside each other.
 */
@Component({
  selector: 'app-matrix-selects',
  template: `
    @for (title of ['Envase', 'Marca', 'Material']; track title) {
      @if (options()[$index].length) {
        <app-select-input
          [title]="title"
          [values]="options()[$index]"
          [data]="choice()[$index]"
          [disabled]="disabled()"
          (dataChange)="choose($index, $event)"
        />
      } @else {
        <dl class="field">
          <dt>{{ title }}</dt>
          <dd>{{ isLoading() && $first ? 'Cargando…' : '' }}</dd>
        </dl>
      }
    }
  `,
  styles: ':host { display: contents }',
  imports: [SelectInputComponent],
})
export class MatrixSelectsComponent {
  readonly rows = input.required<MatrizDescuento[]>();
  readonly choice = model.required<MatrixChoice>();
  readonly disabled = input(false);
  /** The rows are still to come. */
  readonly isLoading = input(false);
  /** How a product is called. */
  readonly nameOf = input((row: MatrizDescuento): string => row.Lum_fld_producto__r.Name);

  protected readonly options = computed(() =>
    optionsOfMatrix(this.rows(), this.choice(), this.nameOf()),
  );

  /** Another pack has brands of its own, and another brand its own products. */
  protected choose(level: number, value: string): void {
    this.choice.set([...this.choice().slice(0, level), value]);
  }
}
