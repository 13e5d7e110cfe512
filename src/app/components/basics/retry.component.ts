import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular';

/**
 * Error message with a button to try again. Write the message between the component's tags. It stays on the
 * screen, unlike a toast.
 */
@Component({
  selector: 'app-retry',
  template: `
    <div>
      <ng-content />
      <ion-button fill="outline" (click)="retryWanted.emit()">Volver a intentarlo</ion-button>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }

    div {
      display: flex;
      flex-wrap: var(--retry-wrap, wrap);
      align-items: center;
      justify-content: center;
      gap: 8px 16px;
    }

    ion-button {
      flex: none;
    }
  `,
  imports: [IonButton],
})
export class RetryComponent {
  readonly retryWanted = output<void>();
}
