/*
 * Lets the user edit the web links of an account on a copy and sends them to the org together. The
 * list of links determines both the fields offered to the template and the fields that are saved.
 * Accepting saves first and closes only on success, while cancelling closes directly. Whichever
 * way the dialog ends, its destruction tells the saving service to drop rejected changes.
 */
import { Component, computed, inject, input, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../../../../components/basics/inputs/generic-input/generic-input.component';
import type { Account } from '../../../../../models/account';
import { copyOf } from '../../../../../models/record';
import { AccountDataService } from '../../../../../services/data/account-data.service';
import { SavingService } from '../../../../../services/saving/saving.service';
import { LoadingService } from '../../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { withReason } from '../../../../../services/utils/messages';
import { once } from '../../../../../services/utils/once';

/**
 * A field added here is also included in what is saved and discarded, because `changes` is built
 * from this list.
 */
const links = [
  ['Web', 'KX_fld_web__c'],
  ['Facebook', 'Velmo_fld_facebook__c'],
  ['Twitter', 'Velmo_fld_twitter__c'],
  ['Instagram', 'Velmo_fld_instagram__c'],
  ['Google My Business', 'Velmo_fld_gmb__c'],
] as const;

/**
 * Dialog for the website and social media of an account. It stays open until the
 * org has accepted the changes.
 */
@Component({
  selector: 'modificar-redes-modal',
  templateUrl: 'modificar-redes-modal.component.html',
  styleUrl: 'modificar-redes-modal.component.css',
  imports: [DialogComponent, GenericInputComponent, IonButton],
})
export class ModificarRedesModalComponent extends OverlayDirective implements OnDestroy {
  readonly account = input.required<Account>();

  private readonly accounts = inject(AccountDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);

  protected readonly links = links;
  /**
   * The copy is made on first reading and then reused, so the inputs and `changes` work on the
   * same object. The account keeps its old values while the user types. A different account input
   * would produce a new copy without the typed texts.
   */
  protected readonly editedAccount = computed(() => copyOf(this.account()));

  /** Discards changes that the org has rejected, no matter how the dialog was closed. */
  ngOnDestroy(): void {
    this.saving.discardRejected(this.accounts, this.account(), this.changes());
  }

  protected closeModal(save: boolean): Promise<void> {
    return once(this, async () => {
      // After a failed save the method stops here, so the dialog stays open with the typed texts.
      // Without `save`, nothing is sent.
      if (save && !(await this.sendAccToSalesforce())) return;
      // The dialog is closed before the confirmation appears, so the two don't overlap.
      await this.close();
      if (save)
        await this.notifications.showAlertAceptar(
          'Guardado',
          'Las redes sociales se han guardado correctamente',
        );
    });
  }

  /**
   * Returns all link fields of the copy, including those the user hasn't touched.
   */
  private changes(): Partial<Account> {
    const account = this.editedAccount();
    return Object.fromEntries(links.map(([, field]) => [field, account[field]]));
  }

  /**
   * The result decides whether `closeModal` may close the dialog. A failure is reported in a toast
   * together with its reason.
   */
  private sendAccToSalesforce(): Promise<boolean> {
    return this.loading.during('Guardando redes sociales', () =>
      this.saving.update(this.accounts, this.editedAccount(), this.changes(), (failure) =>
        this.notifications.showToast(withReason('Error al guardar las redes sociales', failure)),
      ),
    );
  }
}
