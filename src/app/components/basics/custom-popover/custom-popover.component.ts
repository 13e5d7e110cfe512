import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { icnCirculoAmarillo, icnCirculoRojo, icnCirculoVerde } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import type { AlertChoice, Alerta } from '../../../models/alert';
import type { Wall } from '../../../models/wall';
import { AccountDataService } from '../../../services/data/account-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { CheckboxInputComponent } from '../inputs/checkbox-input.component';

/**
 * Short information in a popover or a modal. Two types close with a result: an account card (1) with the
 * selected action, and the alerts for a new visit (4) with the user's selection, or with nothing if they
 * cancel the visit.
 */
@Component({
  selector: 'custom-popover',
  templateUrl: 'custom-popover.component.html',
  styleUrl: 'custom-popover.component.css',
  imports: [CheckboxInputComponent, DialogComponent, IonButton, TranslatePipe],
})
export class CustomPopoverComponent extends OverlayDirective<
  'activity' | 'deduplicado' | AlertChoice[]
> {
  /**
   * Content of the popover: 0 address of an account, 1 account card, 2 colours of the assortment,
   * 3 alerts of an account, 4 selection of alerts for a new visit, 5 header of a wall message.
   */
  readonly type = input<0 | 1 | 2 | 3 | 4 | 5>(0);
  readonly account = input<Account>();
  /** Account that can be marked for merging. Shown instead of `account`. */
  readonly accountValue = input<{ cuenta: Account; value: boolean } | ''>('');
  /** Upper limit of the red range and lower limit of the green one, in percent. */
  readonly downLimit = input(0);
  readonly upLimit = input(0);
  readonly alertas = input<Alerta[]>([]);
  readonly wall = input<Wall>();

  protected readonly shownAccount = computed(() => {
    const accountValue = this.accountValue();
    return accountValue ? accountValue.cuenta : this.account();
  });
  protected readonly information = computed(() => {
    const { street, city, state } = this.shownAccount()?.BillingAddress ?? {};
    return [street, city, state].filter(Boolean).join(', ');
  });
  protected readonly colours = computed(() => [
    { name: 'Rojo', icon: icnCirculoRojo, from: 0, to: this.downLimit() },
    {
      name: 'Amarillo',
      icon: icnCirculoAmarillo,
      from: this.downLimit() + 1,
      to: this.upLimit() - 1,
    },
    { name: 'Verde', icon: icnCirculoVerde, from: this.upLimit(), to: 100 },
  ]);
  protected readonly alertasSeleccionadas = computed(() =>
    this.alertas().map((alerta): AlertChoice => ({ alerta, seleccionada: true })),
  );
  protected readonly mensaje = computed(() => {
    const { Velmo_fld_cuenta__c, Remitente__c, Destinatario__c } = this.wall() ?? {};
    return {
      cuenta: this.accounts.getAccountById(Velmo_fld_cuenta__c ?? '')?.Name,
      remitente: this.users.getOwnerName(Remitente__c ?? ''),
      destinatarios: (Destinatario__c ?? '').split(';').map((id) => this.users.getOwnerName(id)),
    };
  });

  private readonly accounts = inject(AccountDataService);
  private readonly users = inject(UserDataService);
}
