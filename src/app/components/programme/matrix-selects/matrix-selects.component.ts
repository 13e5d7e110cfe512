import { Component, computed, input, model } from '@angular/core';
import type { MatrizDescuento } from '../../../models/discount';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { optionsOfMatrix, type MatrixChoice } from './matrix-choice';

/**
 * Select fields for the pack, the brand and the product in the discount matrix. The surrounding form arranges
 * them like its own fields.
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
  /** Whether the rows are still loading. */
  readonly isLoading = input(false);
  /** Function that returns the name of the product in a row. */
  readonly nameOf = input((row: MatrizDescuento): string => row.Lum_fld_producto__r.Name);

  protected readonly options = computed(() =>
    optionsOfMatrix(this.rows(), this.choice(), this.nameOf()),
  );

  /** Selects a value and clears the fields below it, because their options depend on this value. */
  protected choose(level: number, value: string): void {
    this.choice.set([...this.choice().slice(0, level), value]);
  }
}
