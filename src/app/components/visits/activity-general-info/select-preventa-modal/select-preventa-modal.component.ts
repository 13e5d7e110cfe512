import { Component, computed, input, type ResourceRef } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Preventa } from '../../../../models/meeting';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../../basics/dialog/overlay.directive';
import { RadioInputComponent } from '../../../basics/inputs/radio-input.component';
import { RetryComponent } from '../../../basics/retry.component';

/** Which representative of the distributor goes along. It closes with his id, or with nothing. */
@Component({
  selector: 'select-preventa-modal',
  templateUrl: 'select-preventa-modal.component.html',
  imports: [DialogComponent, IonButton, RadioInputComponent, RetryComponent],
})
export class SelectPreventaModalComponent extends OverlayDirective<string> {
  /** Nothing where they could not be read. */
  readonly options = input.required<ResourceRef<Preventa[] | undefined>>();

  protected preventa = '';
  /** By their ids: two of them may have the same name. */
  protected readonly choices = computed(() =>
    (this.options().value() ?? []).map(({ Id, Name }) => ({ value: Id, label: Name })),
  );

  protected closeModal(save: boolean): void {
    void this.close(save && this.preventa ? this.preventa : undefined);
  }
}
