import { Directive, input, signal } from '@angular/core';

/**
 * Empty element at the end of a scrolling element. It is only high while the on-screen keyboard covers the bottom
 * of the page, so that the user can scroll the lowest fields above the keyboard. The directive's value is its
 * height in pixels.
 */
@Directive({
  selector: '[keyboardSpace]',
  host: {
    '(window:keyboardDidShow)': 'isCovered.set(true)',
    '(window:keyboardDidHide)': 'isCovered.set(false)',
    '[style.height.px]': 'isCovered() ? keyboardSpace() : null',
  },
})
export class KeyboardSpaceDirective {
  readonly keyboardSpace = input.required<number>();

  protected readonly isCovered = signal(false);
}
