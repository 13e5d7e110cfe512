import { TestBed } from '@angular/core/testing';
import { ChartComponent } from './chart.component';

it('Chart: contains a table for screen readers, or a message if there are no values', () => {
  const fixture = TestBed.createComponent(ChartComponent);
  const element = fixture.nativeElement as HTMLElement;
  const show = (actual: (number | null)[]) => {
    fixture.componentRef.setInput('series', [{ name: 'Actual', color: 'green', values: actual }]);
    fixture.detectChanges();
    return [...element.querySelectorAll('tr')].map(({ cells }) =>
      [...cells].map((cell) => cell.textContent.trim()).join(' '),
    );
  };
  fixture.componentRef.setInput('caption', 'Total formatos');
  fixture.componentRef.setInput('labels', ['ENE', 'FEB', 'MAR', 'ABR']);

  expect(show([12345.5, 0, null])).toEqual([' Actual', 'ENE 12.345,5', 'FEB 0', 'MAR –', 'ABR –']);
  expect(element.querySelector('p')).toBeNull();

  expect(show([null, null])).toEqual([]);
  expect(element.textContent).toContain('No hay datos de estos meses.');
});
