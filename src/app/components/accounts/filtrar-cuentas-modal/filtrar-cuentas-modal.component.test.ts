import { TestBed } from '@angular/core/testing';
import { noAccountFilters } from '../../../models/account-filters';
import { PicklistsService } from '../../../services/org/picklists.service';
import { FiltrarCuentasModalComponent } from './filtrar-cuentas-modal.component';

describe('the filters of a list of accounts', () => {
  const dismiss = vi.fn();
  const given = { ...noAccountFilters(), nombre: 'Bar', canal: 'Sin canal', ruta: 'Si' };

  async function open(entries: { value: string; label: string }[], isRuta = false) {
    dismiss.mockReset();
    TestBed.inject(PicklistsService).describe(
      'KX_obj_segmentacion__c',
      ['KX_fld_canal__c', 'KX_fld_perfil__c'].map((name) => ({
        name,
        picklistValues: entries.map((entry) => ({ ...entry, validFor: null })),
      })),
    );
    const form = TestBed.createComponent(FiltrarCuentasModalComponent);
    vi.spyOn(form.componentInstance, 'close').mockImplementation(dismiss);
    form.componentRef.setInput('filtros', given);
    form.componentRef.setInput('isRuta', isRuta);
    form.detectChanges();
    await form.whenStable();
    form.detectChanges();
    const element = form.nativeElement as HTMLElement;
    return {
      field: (title: string) =>
        [...element.querySelectorAll('.field')].find(
          (field) => field.querySelector('label')?.textContent === title,
        ),
      tap(text: string) {
        const buttons = [...element.querySelectorAll<HTMLElement>('button, ion-button')];
        buttons.find((button) => (button.ariaLabel ?? button.textContent) === text)!.click();
        form.detectChanges();
      },
    };
  }

  it('go back as they were edited, while the record of the opener stays', async () => {
    const { field, tap } = await open([{ value: 'CH5', label: 'Bar' }]);
    expect(field('Canal')!.querySelector('button')!.textContent).toContain('Sin canal');
    const name = field('Nombre')!.querySelector('input')!;
    name.value = 'Sol';
    name.dispatchEvent(new Event('input'));
    tap('Filtrar');
    await vi.waitFor(() =>
      expect(dismiss).toHaveBeenCalledExactlyOnceWith({ ...given, nombre: 'Sol' }),
    );
    expect(given.nombre).toBe('Bar');
    tap('Cerrar');
    expect(dismiss).toHaveBeenLastCalledWith();
  });

  it('are cleared but for the route, which stands in place of the sign-up', async () => {
    const { field, tap } = await open([], true);
    expect(field('Fecha alta (desde)')).toBeUndefined();
    tap('Limpiar filtros');
    expect(field('Nombre')!.querySelector('input')!.value).toBe('');
    expect(field('Asignado a Ruta')!.textContent).toContain('Si');
    tap('Filtrar');
    expect(dismiss).toHaveBeenCalledWith({ ...noAccountFilters(), ruta: 'Si' });
  });

  it('offer no codes that are not on the tablet', async () => {
    const { field } = await open([]);
    expect(field('Canal')!.querySelector('button')).toBeNull();
    expect(field('Perfil')!.querySelector('button')).toBeNull();
  });
});
