import { TestBed } from '@angular/core/testing';
import { render, tap, texts, tick, typeInto } from '../../../../testing/screen';
import { AccountDataService } from '../../../services/data/account-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  FiltrarGastosDetailsModalComponent,
  noFiltros,
} from './filtrar-gastos-details-modal.component';
import { SelectAccountFiltrosPage } from './select-account-filtros/select-account-filtros.page';

const openModal = vi.fn();
const close = vi.fn();

function open(
  component: typeof FiltrarGastosDetailsModalComponent | typeof SelectAccountFiltrosPage,
  inputs: object,
) {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { openModal } }],
  });
  TestBed.inject(RecordTypeDataService).set([
    { Id: 'pdv', DeveloperName: 'KX_rt_pdv', SobjectType: 'Account' },
  ]);
  TestBed.inject(AccountDataService).set([{ Id: 'a', KX_fld_id__c: '7', RecordTypeId: 'pdv' }]);
  const dialog = render<object>(component, inputs, { close } as object);
  return dialog.nativeElement as HTMLElement;
}

const pdvs = [
  { id: '7', nombre: 'Café Luna' },
  { id: '8', nombre: 'Bar Sol' },
];

it('Filter dialog of the settlement page: returns the changed filters as a copy, and shows only filters that the list supports', async () => {
  const filtros = { pdv: '8', envase: 'Latas', meses: ['12'] };
  const envases = [{ id: 'Latas', nombre: 'Latas' }];
  const form = open(FiltrarGastosDetailsModalComponent, {
    ...{ filtros, pdvs, envases },
    hasMeses: true,
  });
  expect(texts(form, '.field button')).toEqual(['Bar Sol', 'Latas']);

  expect(texts(form, 'ion-checkbox')[0]).toBe('ENERO');
  tick(form, 'ENERO');
  openModal.mockResolvedValueOnce('7');
  form.querySelector<HTMLElement>('.field button')!.click();
  await vi.waitFor(() => expect(texts(form, '.field button')[0]).toBe('Café Luna'));
  tap(form, 'Filtrar');
  expect(close).toHaveBeenLastCalledWith({ pdv: '7', envase: 'Latas', meses: ['12', '01'] });

  // Closing the search dialog without a selection clears the point of sale.
  form.querySelector<HTMLElement>('.field button')!.click();
  await vi.waitFor(() => expect(texts(form, '.field button')[0]).toBe(''));

  close.mockClear();
  tap(form, 'Limpiar filtros');
  expect(close).not.toHaveBeenCalled();
  tap(form, 'Filtrar');
  expect(close).toHaveBeenLastCalledWith(noFiltros);
  expect(filtros).toEqual({ pdv: '8', envase: 'Latas', meses: ['12'] });

  TestBed.resetTestingModule();
  const shortForm = open(FiltrarGastosDetailsModalComponent, { pdvs });
  expect(texts(shortForm, 'label, legend')).toEqual(['PUNTO DE VENTA']);
});

it('Filter dialog of the settlement page: finds points of sale by name, and shows an info button next to those whose data is on the tablet', () => {
  const others = Array.from({ length: 40 }, (_, index) => ({
    id: `x${index}`,
    nombre: `Mesón ${index}`,
  }));
  const search = open(SelectAccountFiltrosPage, { acc: [...pdvs, ...others] });
  expect(search.querySelectorAll('li')).toHaveLength(30);
  expect(search.textContent).toContain('Se muestran 30 de 42. Afine la búsqueda.');
  expect(search.querySelectorAll('[aria-label="Información"]')).toHaveLength(1);

  typeInto(search, 'MESON 39');
  expect(texts(search, 'li > button')).toEqual(['Mesón 39 x39']);
  tap(search, 'SELECCIONAR');
  expect(close).toHaveBeenLastCalledWith('x39');
});
