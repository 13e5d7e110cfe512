import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { componentsIn, render, tap } from '../../../../testing/screen';
import { MatrizDescuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import type { FieldDirective } from '../../basics/inputs/field.directive';
import { NumberInputComponent } from '../../basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { EditarPoliticaModalComponent } from './editar-politica-modal.component';

const picklists = [
  ...['unidadesRappel', 'mesInicioRappel', 'periodoRappel'],
  ...['unidadesBonificacion', 'mesInicioBonificacion'],
];

describe('Commercial policy dialog', () => {
  const close = vi.fn();
  const showAlertAceptar = vi.fn();
  let modal: ComponentFixture<EditarPoliticaModalComponent>;

  beforeEach(() => {
    close.mockReset();
    showAlertAceptar.mockReset();
    TestBed.configureTestingModule({
      providers: [{ provide: NotificationsService, useValue: { showAlertAceptar } }],
    });
    TestBed.inject(SegmentacionDataService).set([
      { Id: 's', KX_fld_pdv__c: 'wholesaler', KX_fld_tipoEstablecimiento__c: '8' },
    ]);
  });

  function open(values: Partial<PoliticaComercialSF>, accountId = 'bar'): PoliticaComercialSF {
    const line = Object.assign(new PoliticaComercialSF(), {
      ...{ idProducto: 'A', idDistribuidor: '1', envaseProducto: 'Barril' },
      ...values,
    });
    const row = { Lum_fld_producto__c: 'A', Lum_fld_distribuidor__c: '1', Lum_fld_tarifa__c: 100 };
    const inputs = {
      politica: line,
      opb: 'O',
      matriz: [new MatrizDescuento({ ...row, Lum_fld_PrecioFin__c: 80 })],
      politicaPrincipal: [{ ...line, estado: '1' }],
      accountId,
    };
    modal = render(EditarPoliticaModalComponent, inputs, { close });
    return line;
  }
  function find<Field extends FieldDirective>(type: new () => Field, title: string): Field {
    modal.detectChanges();
    return componentsIn(modal, type).find((field) => field.title() === title)!;
  }
  const amount = (title: string) => find<NumberInputComponent>(NumberInputComponent, title).data;
  const choice = (title: string) =>
    find<SelectInputComponent<string>>(SelectInputComponent, title).data;
  async function save(): Promise<void> {
    tap(modal, 'Guardar');
    await modal.whenStable();
  }

  it('keeps a discount in percent and one in euros per litre, and shows the one for the selected unit', async () => {
    const line = open({ unidadesBonificacion: '2', rappelPorcentaje: 4, volumenEstimado: 500 });
    expect([choice('UNIDADES RAPPEL')(), choice('UNIDADES BONIFICACIÓN')()]).toEqual(['1', '2']);
    amount('RAPPEL').set(0.5);
    choice('UNIDADES RAPPEL').set('2');
    expect(amount('RAPPEL')()).toBe(4);
    expect(line).toMatchObject({ rappel: 4, rappelPorcentaje: 4, rappelEuroLitro: 0.5 });
    choice('UNIDADES RAPPEL').set('1');
    expect(amount('RAPPEL')()).toBe(0.5);

    // Fields that the user empties stay empty on the screen, but their value is 0.
    amount('RAPPEL').set(null);
    amount('VOLUMEN ESTIMADO (L)').set(null);
    expect(amount('RAPPEL')()).toBeNull();
    await save();
    expect(showAlertAceptar).not.toHaveBeenCalled();
    expect(close).toHaveBeenCalledExactlyOnceWith(line);
    expect(line).toMatchObject({
      ...{ unidadesRappel: '1', rappel: 0, rappelEuroLitro: 0, rappelPorcentaje: 4 },
      volumenEstimado: 0,
    });
  });

  it('stays open and keeps the typed values until all mandatory fields are filled in', async () => {
    const line = open({ unidadesBonificacion: '2' });
    amount('BONIFICACIÓN').set(3);
    await save();
    expect(showAlertAceptar.mock.calls).toEqual([
      ['Campos obligatorios', 'Debe introducir mes efecto bonificación '],
    ]);
    expect([close.mock.calls, amount('BONIFICACIÓN')()]).toEqual([[], 3]);
    modal.detectChanges();
    const markedLabels = (modal.nativeElement as HTMLElement).querySelectorAll(
      '[data-refusal] label',
    );
    expect([...markedLabels].map(({ textContent }) => textContent)).toEqual([
      'MES EFECTO BONIFICACIÓN',
    ]);

    line.mesInicioBonificacion = '1';
    await save();
    expect(close).toHaveBeenCalledExactlyOnceWith(line);
  });

  it('allows discounts on cans only for wholesalers, and only in euros per can', async () => {
    const cans = { envaseProducto: 'Latas', unidadesRappel: '1', rappel: 2, rappelEuroLitro: 2 };
    const line = open(cans);
    expect(line).toMatchObject({ unidadesRappel: '3', unidadesBonificacion: '3', rappel: 0 });
    // The org's picklists can arrive after the dialog has opened.
    TestBed.inject(PicklistsService).setFields(
      'Lum_obj_politicacomercial__c',
      picklists.map((name) => ({
        name: `Lum_fld_${name}__c`,
        picklistValues: ['1', '2', '3'].map((value) => ({ value, label: value, validFor: null })),
      })),
    );
    for (const title of ['UNIDADES RAPPEL', 'UNIDADES BONIFICACIÓN'])
      expect(
        find<SelectInputComponent<string>>(SelectInputComponent, title)
          .values()
          .map(({ value }) => value),
      ).toEqual(['3']);
    await save();
    expect(showAlertAceptar).toHaveBeenCalledWith('Tipo Establecimiento', expect.anything());

    open(cans, 'wholesaler');
    await save();
    expect(close).toHaveBeenCalledOnce();
  });
});
