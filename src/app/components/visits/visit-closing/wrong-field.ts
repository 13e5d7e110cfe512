/** Puts the cursor into the first field of the page that shows a mistake, and tells whether there is one. */
export function leadToWrongField(): boolean {
  const field = document.querySelector<HTMLElement>(
    '.wrong:not(.ion-page-hidden *) :is(input, textarea, button)',
  );
  field?.focus();
  return !!field;
}
