import { Component, computed, inject, input, model, resource } from '@angular/core';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { DownloadErrorComponent } from '../../../../components/basics/when-read.directive';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { GastoExcepcionalDataService } from '../../../../services/programme/gasto-excepcional-data.service';
import { conceptsOfType } from './concepts-of-type';

/**
 * Drop-down lists for the distributor, type and concept of an expense. The surrounding form sets their
 * layout.
 */
@Component({
  selector: 'app-expense-choices',
  template: `
    @if (distribuidores.value()?.length === 0) {
      <dl class="field">
        <dt>Distribuidor</dt>
        <dd>No hay distribuidores.</dd>
      </dl>
    } @else {
      <app-select-input
        title="Distribuidor"
        field="Lum_fld_distribuidor__c"
        [values]="distribuidores.value() ?? []"
        [(data)]="distribuidor"
      />
    }
    @if (!distribuidores.isLoading() && !distribuidores.value()) {
      <app-retry (retryWanted)="distribuidores.reload()">
        No se han podido descargar los distribuidores.
      </app-retry>
    }
    <app-select-input
      title="Tipo"
      field="Lum_fld_tipoGasto__c"
      [values]="tipoGastoSelect()"
      [data]="tipoGasto()"
      (dataChange)="onChangePicklist($event)"
    />
    <app-select-input
      title="Concepto"
      field="Lum_fld_concepto__c"
      [values]="conceptoSelect()"
      [(data)]="concepto"
    />
    @if (!tipoGastoSelect().length) {
      <app-unread class="low-notice" [stores]="['picklists']" />
    }
  `,
  styles: ':host { display: contents }',
  imports: [RetryComponent, SelectInputComponent, DownloadErrorComponent],
})
export class ExpenseChoicesComponent {
  /**
   * Whether the user selects the values of a new expense. Otherwise, the user selects filters for the list of
   * expenses.
   */
  readonly isNew = input(false);
  readonly distribuidor = model.required<string>();
  readonly tipoGasto = model.required<string>();
  readonly concepto = model.required<string>();

  private readonly gastos = inject(GastoExcepcionalDataService);
  private readonly picklists = inject(PicklistsService);

  protected readonly distribuidores = resource({
    loader: ({ abortSignal }) => this.gastos.getDistribuidores({ abortSignal }),
  });
  protected readonly tipoGastoSelect = this.picklist('Lum_fld_tipoGasto__c');
  private readonly conceptos = this.picklist('Lum_fld_concepto__c');
  protected readonly conceptoSelect = computed(() =>
    conceptsOfType(this.conceptos(), this.tipoGasto(), this.isNew()),
  );

  /**
   * Sets the expense type. Clears the expense concept if the new type doesn't have it. Otherwise the concept
   * would be sent although the drop-down list no longer shows it.
   */
  protected onChangePicklist(type: string): void {
    this.tipoGasto.set(type);
    if (!this.conceptoSelect().some(({ value }) => value === this.concepto()))
      this.concepto.set('');
  }

  private picklist(field: string) {
    return this.picklists.of('Lum_obj_gastosExcepcionales__c', field);
  }
}
