import { Alerta } from '../../../../models/alert';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { detailsOf } from './alert-details';

const entry = (value: string, label: string) => ({ value, label, validFor: '' });
const labels = {
  guarantees: [entry('P', 'Garantía personal')],
  matchingProblems: [entry('1', 'Sin contrato firmado')],
  formatDay: (day: string) => `el ${day}`,
};

it.each([
  ['21', 1, ['Saldo:', '1.850,5 €']],
  ['22', 3, ['Tipo de Garantía:', 'Garantía personal']],
  ['22', 4, ['Problema matching:', '']],
  ['23', 1, ['Saldo según contrato:', '1.850,5 €']],
  ['24', 0, ['Fecha finalización:', 'el 2025-03-14']],
  ['24', 2, ['Banco / sucursal contrato:', '']],
  ['25', 3, ['Importe Aval:', '']],
  ['40', 0, ['Probabilidad fuga:', '0 %']],
  ['40', 1, ['Alto riesgo:', 'NO']],
  ['50', 1, ['Nombre PdV:', 'Bar Sol']],
  ['81', 7, ['Comentario:', 'Sin comentarios.']],
  ['82', 0, undefined],
])(
  'Details of an alert of type %s have this caption and value at index %i: %j',
  (Velmo_fld_tipo__c, line, expected) => {
    const alerta = new Alerta({
      Velmo_fld_tipo__c,
      Velmo_fld_saldoSegunCont__c: 1850.5,
      Velmo_fld_tipoDeGarantia__c: 'P',
      Velmo_fld_problemaMatching__c: '9',
      Velmo_fld_probabilidad__c: 0,
      Velmo_fld_fechaFinalizacion__c: '2025-03-14',
      Velmo_fld_nombrePdv__c: 'Bar Sol',
    });
    expect(detailsOf(alerta, labels)[line]).toEqual(expected);
  },
);

it.each([
  ['40', 'Velmo_fld_probabilidad__c', 12.345, '12,35 %'],
  ['40', 'Velmo_fld_probabilidad__c', '12.5', '12,5 %'],
  ['40', 'Velmo_fld_probabilidad__c', '12,5', '12,5 %'],
  ['40', 'Velmo_fld_probabilidad__c', '12,5%', '12,5%'],
  ['25', 'Velmo_fld_importeAval__c', '1.200', '1.200 €'],
  ['25', 'Velmo_fld_importeAval__c', 'pendiente', 'pendiente'],
  ['23', 'Velmo_fld_consumoMinAnual__c', '120 HL/año', '120 HL/año'],
  ['25', 'Velmo_fld_vencimientoAval__c', '2027-03-14', '14/03/2027'],
  ['25', 'Velmo_fld_vencimientoAval__c', '2027-02-31', '2027-02-31'],
  ['25', 'Velmo_fld_vencimientoAval__c', '14.03.2027', '14.03.2027'],
  ['25', 'Velmo_fld_vencimientoAval__c', '2027', '2027'],
])(
  'Details of an alert of type %s: the field %s with the stored value %j is shown as "%s"',
  (type, field, stored, expected) => {
    const alerta = new Alerta({ Velmo_fld_tipo__c: type, [field]: stored });
    const formatDay = (day: string) => new DateUtilsService().formatDateToTables(day);
    const shownTexts = detailsOf(alerta, { ...labels, formatDay }).map(([, text]) => text);
    expect(shownTexts).toContain(expected);
  },
);
