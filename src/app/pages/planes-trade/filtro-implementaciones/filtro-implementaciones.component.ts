import { Component, computed, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DateInputComponent } from '../../../components/basics/inputs/date-input/date-input.component';
import { GenericInputComponent } from '../../../components/basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { Implementacion } from '../../../models/trade-marketing';
import {
  emptyFilterFor,
  filterFields,
  valuesOf,
  type ImplementationFilter,
} from './implementation-filter';

/**
 * Filter for the list of installations. The user first selects a field, such as the delivery state, and then
 * its value.
 */
@Component({
  selector: 'app-filtro-implementaciones',
  templateUrl: 'filtro-implementaciones.component.html',
  styleUrl: 'filtro-implementaciones.component.css',
  imports: [DateInputComponent, GenericInputComponent, IonButton, SelectInputComponent],
})
export class FiltroImplementacionesComponent {
  /**
   * Installations to filter, including those that don't match the filter. Their values are the options in the
   * filter's drop-down list.
   */
  readonly implementaciones = input.required<Implementacion[]>();
  readonly filtro = model.required<ImplementationFilter>();

  protected readonly fields = [...filterFields];
  protected readonly selectedField = computed(() =>
    filterFields.find(({ value }) => value === this.filtro().field),
  );
  protected readonly values = computed(() => {
    const field = this.selectedField();
    return field?.kind === 'value' ? valuesOf(this.implementaciones(), field.value) : [];
  });

  protected readonly emptyFilterFor = emptyFilterFor;

  protected change(values: Partial<ImplementationFilter>): void {
    this.filtro.update((filtro) => ({ ...filtro, ...values }));
  }
}
