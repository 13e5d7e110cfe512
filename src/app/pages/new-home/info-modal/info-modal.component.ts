import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import type { Account } from '../../../models/account';

/** An account, and what can be done with it: it closes with "activity", "deduplicado" or nothing. */
@Component({
  selector: 'info-modal',
  templateUrl: 'info-modal.component.html',
  styles: 'span { font-weight: 400 }',
  imports: [DialogComponent, IonButton],
})
export class InfoModalComponent extends OverlayDirective<'activity' | 'deduplicado'> {
  readonly account = input.required<Account>();
  /** Opened from the week, where no accounts are merged. */
  readonly semana = input(false);

  protected readonly address = computed(() => {
    const { street, postalCode, city, country } = this.account().BillingAddress;
    if (!(street || postalCode || city || country)) return '';
    // Some streets come with the word.
    return `Calle ${street.replace(/^calle /i, '')}, ${postalCode} - ${city}, ${country}`;
  });
}
