import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';

const titles = { plan: 'Plan de acción', condicion: 'Condición Comercial' };

/**
 * Dialog in which the user enters an email address. It returns the address. The caller has to send the email.
 */
@Component({
  selector: 'send-plan-modal',
  template: `
    <app-dialog [title]="title()" [width]="450" (closed)="close()">
      <app-generic-input
        title="Email Distribuidor"
        type="emailRequired"
        autocapitalize="none"
        [(data)]="emailDistribuidor"
      />
      <ion-button (click)="sendEmail()">Enviar Email</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, GenericInputComponent, IonButton],
})
export class SendPlanModalComponent extends OverlayDirective<string> {
  readonly page = input.required<keyof typeof titles>();
  /** ID of the distributor whose email address is the default. */
  readonly distribuidorId = input('');
  /**
   * Email address that the user has typed before. If it is set, it is the default instead of the
   * distributor's address.
   */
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
   * Returns the email address if it is valid. Also validates the text in the field, because
   * `emailDistribuidor` still contains the previous valid address if the user has typed an invalid one.
   */
  protected sendEmail(): void {
    if (this.field().check() && this.emailDistribuidor()) void this.close(this.emailDistribuidor());
  }
}
