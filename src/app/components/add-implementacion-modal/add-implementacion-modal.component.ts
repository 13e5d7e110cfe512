import { Component, input } from '@angular/core';
import type { Account } from '../../models/account';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';

/**
 * Begins a request for cooling equipment and visibility material: a point of sale, then the promotional sheets. For
 * a support case it only picks the point of sale, and closes with it.
 */
@Component({
  selector: 'add-implementacion-modal',
  template: '<app-dialog (closed)="close()" />',
  imports: [DialogComponent],
})
export class AddImplementacionModalComponent extends OverlayDirective<Account> {
  /** Given, no point of sale is asked for. */
  readonly cuenta = input<Account>();
  /** There is nothing to go back to. */
  readonly volver = input(false);
  /** The sheets of a request that is under way. */
  readonly implementacionesFrostel = input<ImplementacionFrostel[]>([]);
  readonly crearCaso = input(false);
}
