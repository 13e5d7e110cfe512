import { TestBed } from '@angular/core/testing';
import { AlertsFilterComponent } from './alerts-filter.component';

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

  it('tells what is tapped, and returns to the first category with a new list', () => {
    const strip = show({ data });
    expect(strip.selected()).toBe(0);
    strip.tap(1);
    expect(strip.selected()).toBe(1);
    strip.set({ data: [...data] });
    expect(strip.selected()).toBe(0);
    expect(strip.tapped).toEqual([2]);
  });

  it('begins with the category that the screen names', () => {
    const strip = show({ data, preSelect: '2' });
    expect(strip.selected()).toBe(1);
    strip.set({ data: [] });
    expect(strip.selected()).toBe(-1);
    expect(strip.tapped).toEqual([]);
  });
});
