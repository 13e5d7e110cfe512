/*
 * Tests the filter form by typing and tapping, and checks what it passes to `dismiss`, the mock
 * for closing the dialog. `open` resets this mock, sets the picklists and renders the form with
 * `initialFilters`, so each test starts from the same filters.
 */
import { TestBed } from '@angular/core/testing';
import { field, render, tap, typeInto } from '../../../../testing/screen';
import { noAccountFilters } from '../../../models/account-filters';
import { PicklistsService } from '../../../services/org/picklists.service';
import { FiltrarCuentasModalComponent } from './filtrar-cuentas-modal.component';

describe('Filter form for accounts', () => {
  const dismiss = vi.fn();
  const initialFilters = { ...noAccountFilters(), nombre: 'Bar', canal: 'Sin canal', ruta: 'Si' };

  // `entries` become the picklist of both the channel and the profile. An empty array has the same
  // effect as a missing download.
  async function open(entries: { value: string; label: string }[], isRuta = false) {
    dismiss.mockReset();
    TestBed.inject(PicklistsService).setFields(
      'KX_obj_segmentacion__c',
      ['KX_fld_canal__c', 'KX_fld_perfil__c'].map((name) => ({
        name,
        picklistValues: entries.map((entry) => ({ ...entry, validFor: null })),
      })),
    );
    const form = render(
      FiltrarCuentasModalComponent,
      { filtros: initialFilters, isRuta },
      { close: dismiss },
    );
    await form.whenStable();
    form.detectChanges();
    return form;
  }

  it('returns the filters in a new object, and leaves the original object unchanged', async () => {
    const form = await open([{ value: 'CH5', label: 'Bar' }]);
    // The picklist only contains "Bar". The form adds the option for accounts without a channel
    // itself.
    expect(field(form, 'Canal')!.textContent).toContain('Sin canal');
    typeInto(form, 'Sol', 'Nombre');
    tap(form, 'Filtrar');
    // The channel filter needs the segmentation, so the form waits for that download before it
    // closes.
    await vi.waitFor(() =>
      expect(dismiss).toHaveBeenCalledExactlyOnceWith({ ...initialFilters, nombre: 'Sol' }),
    );
    expect(initialFilters.nombre).toBe('Bar');
    tap(form, 'Cerrar');
    // Cancelling passes no argument, which tells the caller to keep its filters.
    expect(dismiss).toHaveBeenLastCalledWith();
  });

  it('clears all filters except the one for routes, which only exists when the user selects accounts for a route', async () => {
    const form = await open([], true);
    expect(field(form, 'Fecha alta (desde)')).toBeUndefined();
    tap(form, 'Limpiar filtros');
    expect(field(form, 'Nombre')!.value).toBe('');
    expect(field(form, 'Asignado a Ruta')!.textContent).toContain('Si');
    tap(form, 'Filtrar');
    // No `waitFor` here: after the clearing, no filter needs the segmentation, so the form closes
    // without waiting.
    expect(dismiss).toHaveBeenCalledWith({ ...noAccountFilters(), ruta: 'Si' });
  });

  it('has no filter for the channel or the profile if their picklists were not downloaded', async () => {
    const form = await open([]);
    expect(field(form, 'Canal')).toBeNull();
    expect(field(form, 'Perfil')).toBeNull();
  });
});
