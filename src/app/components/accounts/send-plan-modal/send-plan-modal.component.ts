import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';

const titles = { plan: 'Plan de acción', condicion: 'Condición Comercial' };

/** Dialog that asks for an email address and closes with it. The caller sends the email. */
@Component({
  selector: 'send-plan-modal',
  template: `
    <app-dialog [title]="title()" [width]="450" (closed)="close()">
      <app-generic-input
        title="Email Distribuidor"
        type="emailRequired"
        [(data)]="emailDistribuidor"
      />
      <ion-button (click)="sendEmail()">Enviar Email</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, GenericInputComponent, IonButton],
})
export class SendPlanModalComponent extends OverlayDirective<string> {
  readonly page = input.required<keyof typeof titles>();
  /** ID of the distributor whose address is proposed. */
  readonly distribuidorId = input('');
  /** Address that was typed earlier. Proposed instead of the distributor's. */
  readonly email = input('');

  private readonly accounts = inject(AccountDataService);
  private readonly field = viewChild.required(GenericInputComponent);

  protected readonly title = computed(() => titles[this.page()]);
  protected readonly emailDistribuidor = linkedSignal(
    () =>
      this.email() ||
      (this.accounts.getAccountById(this.distribuidorId())?.KX_fld_emailDistribuidor__c ?? ''),
  );

  /**
   * Closes with the address if the text in the field is valid. Checks the field, because `emailDistribuidor`
   * keeps the last valid address while the field shows an invalid one.
   */
  protected sendEmail(): void {
    if (this.field().check() && this.emailDistribuidor()) void this.close(this.emailDistribuidor());
  }
}
