import { Component, computed, inject, input } from '@angular/core';
import { WallCardComponent } from '../../../components/accounts/wall-card/wall-card.component';
import { WallTextsService } from '../../../components/accounts/wall-card/wall-texts.service';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import type { Wall } from '../../../models/wall';

/** Dialog with the full text of a message from the wall of an account. */
@Component({
  selector: 'wall-modal',
  template: `
    <app-dialog [title]="'Mensaje del ' + texts().date" (closed)="close()">
      <wall-card
        [sender]="texts().sender"
        [receivers]="texts().receivers"
        [issue]="texts().issue"
        [description]="texts().description"
      />
    </app-dialog>
  `,
  styles: 'wall-card { padding: 0; border: 0 }',
  imports: [DialogComponent, WallCardComponent],
})
export class WallModalComponent extends OverlayDirective {
  readonly wall = input.required<Wall>();

  private readonly wallTexts = inject(WallTextsService);
  protected readonly texts = computed(() => this.wallTexts.of(this.wall()));
}
