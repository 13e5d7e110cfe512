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
import { setModalLabel } from './overlay.directive';

/**
 * Frame of every dialog: a title, a close icon, scrolling content and buttons that are always visible.
 * Buttons between its tags are placed at the bottom, and a child with the attribute `heading` follows the
 * title.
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
  /** Whether the dialog is a step of several, with a button back to the previous one. */
  readonly isStep = input(false);
  readonly isClosable = input(true);
  readonly closed = output<void>();
  readonly back = output<void>();

  protected readonly btnCerrarPopup = btnCerrarPopup;

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const refusedFields = inject(RefusedFieldsService);
    const previousMarks = refusedFields.messages();
    let hasMarkedField = false;
    afterNextRender(() => {
      setModalLabel(nativeElement, this.title());
      hasMarkedField = !!nativeElement.querySelector('[data-refusal]');
    });
    // Remove the marks of rejected fields, because the next dialog may have fields with the same names. If no
    // field of this dialog was marked, keep the marks of the form below it.
    inject(DestroyRef).onDestroy(() => {
      if (hasMarkedField || refusedFields.messages() !== previousMarks) refusedFields.updateMarks();
    });
  }
}
