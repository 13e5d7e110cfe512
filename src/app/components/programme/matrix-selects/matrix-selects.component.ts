import { Component, computed, input, model } from '@angular/core';
import type { MatrizDescuento } from '../../../models/discount';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { optionsOfMatrix, type MatrixChoice } from './matrix-choice';

/**
 * Drop-down lists for a pack, a brand and a product. With them, the user finds a row of the discount matrix,
 * which has the maximum discounts on each product. The lists are aligned with the other fields of the form.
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
  /** Whether the discount matrix is still being downloaded. */
  readonly isLoading = input(false);
  /**
   * Returns the name of the product in a row of the discount matrix, as the user sees it in the drop-down
   * list.
   */
  readonly nameOf = input((row: MatrizDescuento): string => row.Lum_fld_producto__r.Name);

  protected readonly options = computed(() =>
    optionsOfMatrix(this.rows(), this.choice(), this.nameOf()),
  );

  /**
   * Selects a value in one of the drop-down lists, and clears the selections in the lists after it, because
   * their options depend on this value.
   */
  protected choose(level: number, value: string): void {
    this.choice.set([...this.choice().slice(0, level), value]);
  }
}
