/*
 * Checks which tab is selected and which keys are emitted when the inputs change or the user taps.
 * `show` renders the tabs and collects the emitted keys in `tapped`, so a test can tell a tap from
 * a selection made by the component.
 */
import { TestBed } from '@angular/core/testing';
import { setInputs, tap, texts } from '../../../../testing/screen';
import { AlertsFilterComponent } from './alerts-filter.component';

describe('Category tabs', () => {
  function show(inputs: Partial<Record<'data' | 'preSelect', unknown>>) {
    const strip = TestBed.createComponent(AlertsFilterComponent);
    const tapped: unknown[] = [];
    strip.componentInstance.changeFilters.subscribe((key) => tapped.push(key));
    const set = (newInputs: typeof inputs) => {
      setInputs(strip, newInputs);
      strip.detectChanges();
    };
    set(inputs);
    const selected = () => texts(strip, '[aria-selected=true]');
    return { set, screen: strip, selected, tapped };
  }
  const data = [
    { key: 1, value: 'En Curso' },
    { key: 2, value: 'Histórico' },
  ];

  it('emit a category only when the user taps it, and select the first category if the list of categories changes', () => {
    const strip = show({ data });
    expect(strip.selected()).toEqual(['En Curso']);
    tap(strip.screen, 'Histórico');
    expect(strip.selected()).toEqual(['Histórico']);
    // A copy with equal content is still a new array, so the selection is computed again and the
    // tapped key is dropped.
    strip.set({ data: [...data] });
    expect(strip.selected()).toEqual(['En Curso']);
    expect(strip.tapped).toEqual([2]);
  });

  it('select the category given in `preSelect`', () => {
    // The key is text here but the number 2 in `data`; both are compared as strings.
    const strip = show({ data, preSelect: '2' });
    expect(strip.selected()).toEqual(['Histórico']);
    strip.set({ data: [] });
    expect(strip.selected()).toEqual([]);
    expect(strip.tapped).toEqual([]);
  });
});
