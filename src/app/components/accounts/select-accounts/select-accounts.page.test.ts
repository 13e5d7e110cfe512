import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { componentsIn, render, typeInto } from '../../../../testing/screen';
import { noAccountFilters } from '../../../models/account-filters';
import { AccountDataService } from '../../../services/data/account-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AccountItemSelecComponent } from './account-item-selec.component';
import { SelectsAccountPage } from './select-accounts.page';

describe('Selection of several points of sale', () => {
  const close = vi.fn();
  const openFilters = vi.fn();
  let picker: ComponentFixture<SelectsAccountPage>;

  function open(inputs: Record<string, unknown>): void {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [{ provide: NotificationsService, useValue: { openModal: openFilters } }],
    });
    TestBed.inject(RecordTypeDataService).set([
      { Id: 'pdv', DeveloperName: 'KX_rt_pdv', SobjectType: 'Account' },
    ]);
    TestBed.inject(AccountDataService).set(
      ['Bar Sol', 'Café Luna', 'Mesón Cerrado', 'Bar Sin Botella'].map((Name) => ({
        Id: Name,
        Name,
        RecordTypeId: 'pdv',
        KX_fld_desarrollo__c: Name !== 'Bar Sin Botella',
        KX_fld_bloqueado__c: Name === 'Mesón Cerrado',
      })),
    );
    picker = render(SelectsAccountPage, inputs, { close });
  }
  const rows = () => componentsIn(picker, AccountItemSelecComponent);
  const names = () => rows().map((row) => row.name());
  const buttons = () =>
    picker.debugElement.queryAll(By.css('ion-button')).map(({ nativeElement }) => nativeElement);

  function tick(name: string, selected: boolean): void {
    rows()
      .find((row) => row.name() === name)!
      .selected.set(selected);
  }
  async function filter(filters: object): Promise<void> {
    openFilters.mockResolvedValueOnce({ ...noAccountFilters(), ...filters });
    buttons()[0].click();
    await picker.whenStable();
    picker.detectChanges();
  }
  function selectedIds(): string[] {
    buttons().at(-1)!.click();
    const choices = close.mock.lastCall![0] as { id: string; selected: boolean }[];
    return choices.filter(({ selected }) => selected).map(({ id }) => id);
  }

  it('keeps rows selected while a search or a filter hides them', async () => {
    open({ accounts: ['Bar Sin Botella', 'Bar Sol'], isRuta: true });
    expect(names()).toEqual(['Bar Sol', 'Café Luna']);
    typeInto(picker, 'luna');
    tick('Café Luna', true);
    typeInto(picker, 'bar');
    tick('Bar Sol', false);
    typeInto(picker, '');
    expect(rows().map((row) => row.selected())).toEqual([false, true]);
    expect(selectedIds()).toEqual(['Café Luna', 'Bar Sin Botella']);

    await filter({ ruta: 'Si' });
    expect(openFilters.mock.lastCall![1]).toMatchObject({
      isRuta: true,
      filtros: { checkDesBotella: 'Si', checkBloqueado: 'No' },
    });
    expect(names()).toEqual(['Café Luna', 'Bar Sin Botella']);
    await filter({ ruta: 'No' });
    expect(names()).toEqual(['Bar Sol', 'Mesón Cerrado']);
    expect(selectedIds()).toEqual(['Café Luna', 'Bar Sin Botella']);
  });

  it("can show other options than points of sale, and doesn't change the objects that the caller has passed", () => {
    const options = Array.from({ length: 31 }, (_, index) => ({
      id: `${index}`,
      name: `Tajo_${index}`,
      selected: index === 30,
    }));
    open({ booleanosCustom: options, title: 'Distribuidores' });
    expect(picker.nativeElement.querySelector('h2').textContent).toBe('Distribuidores');
    expect(rows()).toHaveLength(30);
    const hint = 'Se muestran 30 de 31. Afine la búsqueda.';
    expect(picker.nativeElement.textContent).toContain(hint);
    expect(buttons()).toHaveLength(1);
    typeInto(picker, 'Ebro');
    expect(picker.nativeElement.textContent).toContain('No hay resultados. Cambie la búsqueda.');
    typeInto(picker, '_');
    expect(picker.nativeElement.textContent).toContain(hint);
    typeInto(picker, '_2');
    expect(rows()).toHaveLength(11);
    expect(picker.nativeElement.textContent).not.toContain('Se muestran');
    typeInto(picker, '_30');
    tick('Tajo_30', false);
    typeInto(picker, '_7');
    tick('Tajo_7', true);
    expect(selectedIds()).toEqual(['7']);
    expect(close.mock.lastCall![0]).toHaveLength(31);
    expect(options[30].selected).toBe(true);
  });
});
