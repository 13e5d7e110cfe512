import { Component, computed, input, type ResourceRef } from '@angular/core';
import { RetryComponent } from '../retry.component';

/**
 * Row for a table without rows:
 * `<tr [emptyOf]="orders" [columns]="5" failure="No se han podido descargar.">No hay pedidos.</tr>`.
 * Its content tells the user what to do next. If the rows could not be loaded, it shows `failure` and a
 * button to try again.
 */
@Component({
  selector: 'tr[emptyOf]',
  template: `
    @if (showsContent()) {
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
  /** Resource that loads the rows. It has no value after a failure. */
  readonly emptyOf = input.required<ResourceRef<unknown>>();
  readonly columns = input.required<number>();
  readonly failure = input.required<string>();

  /** Whether to show the content. While the resource is idle, the content says what to do first. */
  protected readonly showsContent = computed(
    () =>
      this.emptyOf().status() === 'idle' || (this.emptyOf().hasValue() && !!this.emptyOf().value()),
  );
}
