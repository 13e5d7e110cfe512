import { TestBed } from '@angular/core/testing';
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
  const dialog = TestBed.createComponent<object>(component);
  vi.spyOn(dialog.componentInstance as SelectAccountFiltrosPage, 'close').mockImplementation(close);
  for (const [name, value] of Object.entries(inputs)) dialog.componentRef.setInput(name, value);
  const find = (selector: string) => {
    dialog.detectChanges();
    return [...(dialog.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];
  };
  return {
    find,
    texts: (selector: string) => find(selector).map(({ textContent }) => textContent.trim()),
    press: (name: string) =>
      find('ion-button')
        .find(({ textContent }) => textContent.trim() === name)!
        .click(),
  };
}

const pdvs = [
  { id: '7', nombre: 'Café Luna' },
  { id: '8', nombre: 'Bar Sol' },
];

it('edits filters of its own, and offers only what its caller has', async () => {
  const filtros = { pdv: '8', envase: 'Latas', meses: ['12'] };
  const envases = [{ id: 'Latas', nombre: 'Latas' }];
  const form = open(FiltrarGastosDetailsModalComponent, {
    ...{ filtros, pdvs, envases },
    hasMeses: true,
  });
  expect(form.texts('.field button')).toEqual(['Bar Sol', 'Latas']);

  const [january] = form.find('ion-checkbox');
  expect(january.textContent).toBe('ENERO');
  january.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } }));
  openModal.mockResolvedValueOnce('7');
  form.find('.field button')[0].click();
  await vi.waitFor(() => expect(form.texts('.field button')[0]).toBe('Café Luna'));
  form.press('Filtrar');
  expect(close).toHaveBeenLastCalledWith({ pdv: '7', envase: 'Latas', meses: ['12', '01'] });

  // Left without a choice, the search takes the point of sale back.
  form.find('.field button')[0].click();
  await vi.waitFor(() => expect(form.texts('.field button')[0]).toBe(''));

  close.mockClear();
  form.press('Limpiar filtros');
  expect(close).not.toHaveBeenCalled();
  form.press('Filtrar');
  expect(close).toHaveBeenLastCalledWith(noFiltros);
  expect(filtros).toEqual({ pdv: '8', envase: 'Latas', meses: ['12'] });

  TestBed.resetTestingModule();
  const short = open(FiltrarGastosDetailsModalComponent, { pdvs });
  expect(short.texts('label, legend')).toEqual(['PUNTO DE VENTA']);
});

it('finds a point of sale by its name, with the address of those that are known', () => {
  const others = Array.from({ length: 40 }, (_, at) => ({ id: `x${at}`, nombre: `Mesón ${at}` }));
  const search = open(SelectAccountFiltrosPage, { acc: [...pdvs, ...others] });
  expect(search.find('li')).toHaveLength(30);
  expect(search.find('[aria-label="Información"]')).toHaveLength(1);

  const [field] = search.find('input') as HTMLInputElement[];
  field.value = 'MESON 39';
  field.dispatchEvent(new Event('input'));
  expect(search.texts('li > button')).toEqual(['Mesón 39 x39']);
  search.press('SELECCIONAR');
  expect(close).toHaveBeenLastCalledWith('x39');
});
