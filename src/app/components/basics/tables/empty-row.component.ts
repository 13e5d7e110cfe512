import { Component, computed, input, type ResourceRef } from '@angular/core';
import { RetryComponent } from '../retry.component';

/**
 * Stands in a table that has no rows, and says what to do next; or what has failed, where they could not be read:
 * `<tr [emptyOf]="orders" [columns]="5" failure="No se han podido descargar los pedidos.">Todavía no hay pedidos.</tr>`.
 */
@Component({
  selector: 'tr[emptyOf]',
  template: `
    @if (isRead()) {
      <td class="empty" [colSpan]="columns()"><ng-content /></td>
    } @else if (!emptyOf().isLoading()) {
      <td class="empty" [colSpan]="columns()">
        <app-retry (retryWanted)="emptyOf().reload()">{{ failure() }}</app-retry>
      </td>
    }
  `,
  imports: [RetryComponent],
})
export class EmptyRowComponent {
  /** What the rows are read with. It holds nothing after a failure. */
  readonly emptyOf = input.required<ResourceRef<unknown>>();
  readonly columns = input.required<number>();
  readonly failure = input.required<string>();

  /** Where nothing was asked for yet, its content says what to do first. */
  protected readonly isRead = computed(
    () =>
      this.emptyOf().status() === 'idle' || (this.emptyOf().hasValue() && !!this.emptyOf().value()),
  );
}
