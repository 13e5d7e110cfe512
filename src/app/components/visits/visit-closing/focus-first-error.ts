/** Focuses the first input field with an error on the current page. Returns whether there is such a field. */
export function focusFirstError(): boolean {
  const field = document.querySelector<HTMLElement>(
    '.wrong:not(.ion-page-hidden *) :is(input, textarea, button)',
  );
  field?.focus();
  return !!field;
}
