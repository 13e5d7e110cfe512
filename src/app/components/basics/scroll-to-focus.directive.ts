import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Scrolls the focused text field of a form into view, so that the on-screen keyboard doesn't cover it. Scrolls no
 * further than necessary, and ignores the caption of the field. Otherwise, the field would move away from the finger
 * that taps it, and not receive the click.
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
    this.form.querySelector('input:focus')?.scrollIntoView({ block: 'nearest' });
  }
}
