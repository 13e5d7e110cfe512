import { TestBed } from '@angular/core/testing';
import { texts } from '../../../../testing/screen';
import { Implementacion } from '../../../models/trade-marketing';
import { emptyFilterFor } from '../filtro-implementaciones/implementation-filter';
import { ListadoImplementacionesComponent } from './listado-implementaciones.component';

describe('List of installations', () => {
  const list = (...rows: [code: string, created: string][]) =>
    rows.map(([Codigo_pdv, Velmo_fld_fechaDeCreacion__c]) => ({
      ...new Implementacion({ Id: Codigo_pdv, Velmo_fld_fechaDeCreacion__c }),
      Codigo_pdv,
    }));

  it('sorts by the column whose heading the user taps, and returns to the original order if the filter changes the list', () => {
    const fixture = TestBed.createComponent(ListadoImplementacionesComponent);
    fixture.componentRef.setInput('filtro', emptyFilterFor(''));
    const screen = fixture.nativeElement as HTMLElement;
    const show = (rows: Implementacion[]) => {
      fixture.componentRef.setInput('implementacionesTabla', rows);
      fixture.detectChanges();
    };
    const sort = (column: number) => {
      screen.querySelectorAll<HTMLElement>('th button')[column].click();
      fixture.detectChanges();
    };
    const codes = () => texts(screen, 'td:nth-child(3)').join(' ');

    show(list(['20', '2026-03-02T10:00:00.000+0000'], ['3', ''], ['100', '2026-04-01'], ['4', '']));
    expect(codes()).toBe('20 3 100 4');
    sort(2);
    expect(codes()).toBe('4 3 20 100');
    sort(2);
    expect(codes()).toBe('100 20 3 4');
    // Installations without a date come first, in ascending as well as in descending order.
    sort(3);
    expect(codes()).toBe('3 4 100 20');
    sort(3);
    expect(codes()).toBe('3 4 20 100');
    show(list(['20', '2026-03-02'], ['100', '2026-04-01'], ['5', '2026-01-01']));
    expect(codes()).toBe('20 100 5');
    expect(screen.querySelectorAll('th')[3].getAttribute('aria-sort')).toBe('ascending');
  });
});
