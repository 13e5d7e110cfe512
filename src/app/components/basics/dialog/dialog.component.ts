import {
  afterNextRender,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { btnCerrarPopup } from '../../../constants/pictures';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { IconButtonComponent } from '../icon-button.component';
import { nameModal } from './overlay.directive';

/**
 * The frame of every dialog: a title, the close icon, a content that scrolls, and buttons that are always
 * in reach. Buttons among its children go to the bottom, and what is marked `heading` follows the title.
 */
@Component({
  selector: 'app-dialog',
  templateUrl: 'dialog.component.html',
  styleUrl: 'dialog.component.css',
  host: { '[style.width.px]': 'width()' },
  imports: [IconButtonComponent, TranslatePipe],
})
export class DialogComponent {
  readonly title = input('');
  readonly width = input(600);
  /** A step of several leads back to the one before. */
  readonly isStep = input(false);
  readonly isClosable = input(true);
  readonly closed = output<void>();
  readonly back = output<void>();

  protected readonly btnCerrarPopup = btnCerrarPopup;

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const refusedFields = inject(RefusedFieldsService);
    const before = refusedFields.latest();
    let isMarked = false;
    afterNextRender(() => {
      nameModal(nativeElement, this.title());
      isMarked = !!nativeElement.querySelector('[data-refusal]');
    });
    // The next one may have the same fields. Where none was marked, the form below keeps its marks.
    inject(DestroyRef).onDestroy(() => {
      if (isMarked || refusedFields.latest() !== before) refusedFields.note();
    });
  }
}
