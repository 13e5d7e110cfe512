import { Component, computed, input, type ResourceRef } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Preventa } from '../../../../models/meeting';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../../basics/dialog/overlay.directive';
import { RadioInputComponent } from '../../../basics/inputs/radio-input.component';
import { RetryComponent } from '../../../basics/retry.component';

/**
 * Dialog for choosing one of a distributor's representatives. Its result is the representative's ID, or
 * undefined if the user chose none.
 */
@Component({
  selector: 'select-preventa-modal',
  templateUrl: 'select-preventa-modal.component.html',
  imports: [DialogComponent, IonButton, RadioInputComponent, RetryComponent],
})
export class SelectPreventaModalComponent extends OverlayDirective<string> {
  /** Representatives of the distributor. The value is undefined if they could not be downloaded. */
  readonly options = input.required<ResourceRef<Preventa[] | undefined>>();

  protected preventa = '';
  /**
   * Radio buttons for the representatives. Their values are IDs, because two representatives can have the
   * same name.
   */
  protected readonly choices = computed(() =>
    (this.options().value() ?? []).map(({ Id, Name }) => ({ value: Id, label: Name })),
  );

  protected closeModal(save: boolean): void {
    void this.close(save && this.preventa ? this.preventa : undefined);
  }
}
