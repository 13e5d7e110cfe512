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
 * Popover or modal with short information. Two of its types return a result when they close: type 1 returns
 * the action that the user has selected for an account, and type 4 returns the alerts for a new visit, or
 * nothing if the user doesn't want to plan the visit.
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
   * Type of the content: 0 address of an account, 1 name and address of an account with buttons, 2 meaning of
   * the colours in an assortment, 3 name, address and alerts of an account, 4 selection of alerts for a new
   * visit, 5 sender, recipients and subject of a wall message.
   */
  readonly type = input<0 | 1 | 2 | 3 | 4 | 5>(0);
  readonly account = input<Account>();
  /** Account that the user can merge with a duplicate. If it is set, it is shown instead of `account`. */
  readonly accountValue = input<{ cuenta: Account; value: boolean } | ''>('');
  /**
   * Limits for the colour that shows what percentage of the assortment a point of sale sells: red up to
   * `downLimit`, green from `upLimit` on, otherwise amber.
   */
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
