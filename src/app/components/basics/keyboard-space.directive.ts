import { Directive, input, signal } from '@angular/core';

/**
 * Adds space at the end of a scrolling element while the on-screen keyboard covers the bottom of the page.
 * The user can then scroll the lowest fields above the keyboard. The directive's value is the height of the
 * space in pixels.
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
