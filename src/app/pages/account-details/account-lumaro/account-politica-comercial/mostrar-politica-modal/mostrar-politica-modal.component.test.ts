/*
 * Renders the policy details dialog with a sample policy line and discount matrix, then compares
 * the text on the page. `show` builds the line and the page, while `row` builds matrix entries
 * that may or may not match that line. The cases cover the surcharge sentence, the approval fields
 * and the maximum discounts, including values that must stay empty.
 */
import { TestBed } from '@angular/core/testing';
import { render, texts } from '../../../../../../testing/screen';
import { MatrizDescuento } from '../../../../../models/discount';
import { PoliticaComercialSF } from '../../../../../models/policy';
import { PicklistsService } from '../../../../../services/org/picklists.service';
import { MostrarPoliticaModalComponent } from './mostrar-politica-modal.component';

const row = (product: string, distributor: string, surcharge: number) =>
  new MatrizDescuento({
    Lum_fld_producto__c: product,
    Lum_fld_distribuidor__c: distributor,
    Lum_fld_sobretarifa__c: surcharge,
  });

/**
 * Product A and distributor 1 match `row('A', '1', ...)`. `line` is spread last, so a test can
 * override them.
 */
function show(line: Partial<PoliticaComercialSF>, matriz: MatrizDescuento[] = []) {
  const politica = { ...new PoliticaComercialSF(), idProducto: 'A', idDistribuidor: '1', ...line };
  return render(MostrarPoliticaModalComponent, { politica, matriz }).nativeElement as HTMLElement;
}

it.each([
  ['the product is not in the discount matrix', [], 'NO CONTEMPLA SOBRETARIFA'],
  [
    'only other products or distributors have a surcharge',
    [row('A', '1', 0), row('B', '1', 9), row('A', '2', 9)],
    'NO CONTEMPLA SOBRETARIFA',
  ],
  [
    'one of the rows for the product has a surcharge',
    [row('A', '1', 9), row('A', '1', 0)],
    'CONTEMPLA SOBRETARIFA',
  ],
])('Details of a policy line say whether the product has a surcharge: %s', (_, matriz, text) =>
  expect(show({}, matriz).querySelector('p')!.textContent).toBe(text),
);

it('Details of a policy line show the date and the state of its approval', () => {
  TestBed.inject(PicklistsService).setFields('Lum_obj_politicacomercial__c', [
    {
      name: 'Lum_fld_estado__c',
      picklistValues: [{ value: '1', label: 'Aprobada', validFor: null }],
    },
  ]);
  // The approval group comes first and has five fields, so the slice leaves out the discount
  // fields.
  const texts = (line: Partial<PoliticaComercialSF>) =>
    [...show(line).querySelectorAll('dd')].slice(0, 5).map(({ textContent }) => textContent);
  expect(texts({ estado: '1', fechaAprobacion: '2027-02-09', nombreAprobador: 'Irene' })).toEqual([
    ...['Irene', '', 'Aprobada', '09/02/2027', ''],
  ]);
  // The picklist has no value 8, so the state stays empty instead of showing the bare code.
  expect(texts({ estado: '8' })).toEqual(['', '', '', '', '']);
});

// An untouched maximum counts as zero: blank without an `Id`, "0" with one. "0,24" and "10 %" are
// not plain numbers, so they come back unchanged, while 0.24 gets a decimal comma.
it.each([
  [{}, ''],
  [{ Id: 'x' }, '0'],
  [{ dtoMaxSegmentoPorcentaje: '10' }, '10'],
  [{ dtoMaxSegmentoPorcentaje: '0.24' }, '0,24'],
  [{ dtoMaxSegmentoPorcentaje: '0,24' }, '0,24'],
  [{ Id: 'x', dtoMaxSegmentoPorcentaje: '10 %' }, '10 %'],
])('Details of a policy line with the fields %j show its maximum discount as "%s"', (line, text) =>
  expect([...show(line).querySelectorAll('dd')].at(-1)!.textContent).toBe(text),
);

it('Details of a policy line show a maximum discount for each unit', () => {
  const page = show({
    dtoMaxSegmentoEuroLitro: '0.24',
    dtoMaxSegmentoEuroUnidad: '12',
    dtoMaxSegmentoPorcentaje: '10',
  });
  expect(texts(page, 'dl').slice(-3)).toEqual([
    'DTO MAXIMO SEGMENTO €/L0,24',
    'DTO MAXIMO SEGMENTO €/UNIDAD12',
    'DTO MAXIMO SEGMENTO %10',
  ]);
});
