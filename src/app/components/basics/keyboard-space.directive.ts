import { Directive, input, signal } from '@angular/core';

/**
 * Extra space below a scrolling element, in pixels, while the on-screen keyboard covers the bottom of the
 * page. The user can then scroll the last fields above the keyboard.
 */
@Directive({
  selector: '[keyboardSpace]',
  host: {
    '(window:keyboardDidShow)': 'isCovered.set(true)',
    '(window:keyboardDidHide)': 'isCovered.set(false)',
    '[style.padding-bottom.px]': 'isCovered() ? keyboardSpace() : null',
  },
})
export class KeyboardSpaceDirective {
  readonly keyboardSpace = input.required<number>();

  protected readonly isCovered = signal(false);
}
