import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import type { Account } from '../../../models/account';

/** Dialog with the address of an account. Closes with the action that the user selects, if any. */
@Component({
  selector: 'info-modal',
  templateUrl: 'info-modal.component.html',
  styles: 'span { font-weight: 400 }',
  imports: [DialogComponent, IonButton],
})
export class InfoModalComponent extends OverlayDirective<'activity' | 'deduplicado'> {
  readonly account = input.required<Account>();
  /** Whether the dialog was opened from "Mi Semana", where accounts can't be merged. */
  readonly semana = input(false);

  protected readonly address = computed(() => {
    const { street, postalCode, city, country } = this.account().BillingAddress;
    if (!(street || postalCode || city || country)) return '';
    // Some streets already begin with "Calle".
    return `Calle ${street.replace(/^calle /i, '')}, ${postalCode} - ${city}, ${country}`;
  });
}
