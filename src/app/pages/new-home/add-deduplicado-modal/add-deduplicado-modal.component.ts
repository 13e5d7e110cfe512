import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { btnBorrarCampo } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import { codeAndTownOf } from '../../../models/account-facts';
import { NotificationsService } from '../../../services/screen/notifications.service';

/**
 * Result of the dialog: the accounts that the user has not removed from the list, and whether to merge them.
 */
interface Deduplicados {
  accounts: Account[];
  merge: boolean;
}

/**
 * Dialog in which the user reviews the accounts that they have marked as duplicates, before they merge them.
 */
@Component({
  selector: 'page-add-deduplicado-modal',
  templateUrl: 'add-deduplicado-modal.component.html',
  styleUrl: 'add-deduplicado-modal.component.css',
  imports: [DialogComponent, IconButtonComponent, IonButton],
})
export class AddDeduplicadoModal extends OverlayDirective<Deduplicados> {
  readonly accounts = input<Account[]>([]);

  protected readonly remainingAccounts = linkedSignal(this.accounts);
  protected readonly btnBorrarCampo = btnBorrarCampo;
  protected readonly placeOf = codeAndTownOf;
  private readonly notifications = inject(NotificationsService);

  protected borrarSeleccionado({ Id }: Account): void {
    this.remainingAccounts.update((accounts) => accounts.filter((account) => account.Id !== Id));
    void this.notifications.showToast(
      'se ha eliminado la cuenta de la lista para deduplicar correctamente',
    );
  }
}
