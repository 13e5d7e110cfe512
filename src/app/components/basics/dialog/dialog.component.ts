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
import { LoadingService } from '../../../services/screen/loading.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { IconButtonComponent } from '../icon-button.component';
import { setModalLabel } from './overlay.directive';

/**
 * Frame for the content of a dialog: a title, an icon to close the dialog, a scrolling area, and a footer.
 * Buttons in its content are moved to the footer. An element with the attribute `heading` is placed below the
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
  /**
   * Name of the visit or account that the dialog is about, if the page behind it does not show the name. Once
   * the user has moved to another page, dialogs without a subject show the name of the previous page.
   */
  readonly subject = input('');
  readonly width = input(600);
  /**
   * Whether the dialog is one of several steps. It then has a button that leads back to the previous step.
   */
  readonly isStep = input(false);
  readonly isClosable = input(true);
  readonly closed = output<void>();
  readonly back = output<void>();

  protected readonly btnCerrarPopup = btnCerrarPopup;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loading = inject(LoadingService);

  constructor() {
    const refusedFields = inject(RefusedFieldsService);
    const previousMarks = refusedFields.messages();
    let hasMarkedField = false;
    afterNextRender(() => {
      setModalLabel(this.element, this.title());
      hasMarkedField = !!this.element.querySelector('[data-refusal]');
    });
    // When the dialog closes, remove the error marks of its own fields, because the next dialog may have
    // fields with the same names. Keep the error marks of a form behind the dialog.
    inject(DestroyRef).onDestroy(() => {
      if (hasMarkedField || refusedFields.messages() !== previousMarks) refusedFields.updateMarks();
    });
  }

  protected goBack(): void {
    this.loading.leaveTab(this.element.closest('ion-modal'));
    this.back.emit();
  }
}
