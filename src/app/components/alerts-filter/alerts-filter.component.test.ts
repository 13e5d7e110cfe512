/*
 * Checks how wide the categories of the strip become and which one counts as selected. The width
 * cases call `categoryWidth` directly. The selection cases render the component through `show`,
 * whose functions act on one strip and share its list of emitted keys.
 */
import { TestBed } from '@angular/core/testing';
import { AlertsFilterComponent } from './alerts-filter.component';
import { categoryWidth } from './category-width';

it.each([
  [['En Curso', 'Histórico'], '47% 1.5%, 53% 0%'],
  [['a', 'bb', 'ccc'], '17% 1.5%, 33% 1.5%, 50% 0%'],
  [['', 'ccc'], '50% 0%, 100% 0%'],
])('gives %s as much room as their labels need', (labels, widths) => {
  // The joined text relies on `max-width` coming before `margin-right` in the returned object. For
  // 'En Curso', 8 of 17 characters share 98.5%, so 46.35 is rounded to 46, plus 1: 47%.
  const styles = labels.map((_, at) => Object.values(categoryWidth(labels, at)).join(' '));
  expect(styles.join(', ')).toBe(widths);
});

describe('the strip of categories', () => {
  function show(inputs: Partial<Record<'data' | 'preSelect', unknown>>) {
    const strip = TestBed.createComponent(AlertsFilterComponent);
    const tapped: unknown[] = [];
    strip.componentInstance.changeFilters.subscribe((key) => tapped.push(key));
    const set = (more: typeof inputs) => {
      for (const [name, value] of Object.entries(more)) strip.componentRef.setInput(name, value);
      strip.detectChanges();
    };
    set(inputs);
    const buttons = () => [
      ...(strip.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('button'),
    ];
    const tap = (at: number) => {
      buttons()[at].click();
      strip.detectChanges();
    };
    const selected = () =>
      buttons().findIndex((button) => button.getAttribute('aria-selected') === 'true');
    return { set, tap, selected, tapped };
  }
  const data = [
    { key: 1, value: 'En Curso' },
    { key: 2, value: 'Histórico' },
  ];

  it('tells of every tap, and returns to the first category with a new list', () => {
    const strip = show({ data });
    expect(strip.selected()).toBe(0);
    strip.tap(1);
    strip.tap(1);
    expect(strip.selected()).toBe(1);
    // Only a new array resets the selection. The same reference would leave the input unchanged
    // and keep the tapped category.
    strip.set({ data: [...data] });
    expect(strip.selected()).toBe(0);
    expect(strip.tapped).toEqual([2, 2]);
  });

  it('begins with the category that the screen names', () => {
    // The string '2' selects the numeric key 2, because keys are compared as text.
    const strip = show({ data, preSelect: '2' });
    expect(strip.selected()).toBe(1);
    strip.set({ data: [] });
    expect(strip.selected()).toBe(-1);
    expect(strip.tapped).toEqual([]);
  });
});
