import { Directive, input, signal } from '@angular/core';

/**
 * While the on-screen keyboard covers the foot of the page, so many pixels are free below what scrolls: the last fields
 * can be brought above it.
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
