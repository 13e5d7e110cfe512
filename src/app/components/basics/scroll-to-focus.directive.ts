import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Scrolls the focused text field of a form to the top of its dialog, so that the on-screen keyboard doesn't
 * cover it.
 */
@Directive({
  selector: '[scrollToFocus]',
  host: {
    '(focusin)': 'showFocusedField()',
    // The keyboard opens after the field has got the focus. Only then is the dialog lower than its content.
    '(window:resize)': 'showFocusedField()',
  },
})
export class ScrollToFocusDirective {
  private readonly form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected showFocusedField(): void {
    this.form.querySelector('input:focus')?.parentElement!.scrollIntoView();
  }
}
