import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import type { Account } from '../../../models/account';

/**
 * Dialog with the address of an account, and buttons for further actions. Its result is the selected action,
 * or undefined if the user only closes it.
 */
@Component({
  selector: 'info-modal',
  templateUrl: 'info-modal.component.html',
  styles: 'span { font-weight: 400 }',
  imports: [DialogComponent, IonButton],
})
export class InfoModalComponent extends OverlayDirective<'activity' | 'deduplicado'> {
  readonly account = input.required<Account>();
  /**
   * Whether the dialog was opened from the tab "Mi Semana", in which the user can't mark accounts as
   * duplicates.
   */
  readonly semana = input(false);

  protected readonly address = computed(() => {
    const { street, postalCode, city, country } = this.account().BillingAddress;
    if (!(street || postalCode || city || country)) return '';
    // Don't write "Calle" twice: some streets in the org already begin with this word.
    return `Calle ${street.replace(/^calle /i, '')}, ${postalCode} - ${city}, ${country}`;
  });
}
