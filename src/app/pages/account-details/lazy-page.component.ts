import { NgComponentOutlet } from '@angular/common';
import { Component, input, resource, type Type } from '@angular/core';
import { RetryComponent } from '../../components/basics/retry.component';
import type { Account } from '../../models/account';

/** Function that imports the component of a page. The component receives the account as an input. */
export type LoadPage = () => Promise<Type<unknown>>;

/** Shows a page of an account. The code of the page is loaded when the page is first shown. */
@Component({
  selector: 'app-lazy-page',
  template: `
    @if (component.hasValue()) {
      <ng-container *ngComponentOutlet="component.value(); inputs: { account: account() }" />
    } @else if (component.error()) {
      <app-retry class="empty" (retryWanted)="component.reload()">
        No se ha podido abrir la página.
      </app-retry>
    }
  `,
  styles: ':host { display: contents }',
  imports: [NgComponentOutlet, RetryComponent],
})
export class LazyPageComponent {
  readonly load = input.required<LoadPage>();
  readonly account = input.required<Account>();

  protected readonly component = resource({
    params: () => this.load(),
    loader: ({ params: load }) => load(),
  });
}
