import { Component, computed, input, type ResourceRef } from '@angular/core';
import { RetryComponent } from '../retry.component';

/**
 * Row that a table shows if it has no other rows:
 * `<tr [emptyOf]="orders" [columns]="5" failure="No se han podido descargar.">No hay pedidos.</tr>`.
 * The text between the tags says that there is nothing to show. If the download of the rows has failed, the
 * row shows the text of `failure` and a button to try again.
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
  /** Resource that downloads the table's rows. If the download fails, the resource has no value. */
  readonly emptyOf = input.required<ResourceRef<unknown>>();
  readonly columns = input.required<number>();
  readonly failure = input.required<string>();

  /**
   * Whether to show the text between the tags. Also true before a download has started. The text can then
   * say, for example, that the user has to enter a search first.
   */
  protected readonly showsContent = computed(
    () =>
      this.emptyOf().status() === 'idle' || (this.emptyOf().hasValue() && !!this.emptyOf().value()),
  );
}
