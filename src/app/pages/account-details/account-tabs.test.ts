import { Account } from '../../models/account';
import { accountPages } from './account-tabs';

const outlet =
  'Visión global, Datos y Segmentación, Volumen y condiciones, PICOS, Planes Trade Mkt, Visitas';
const distributor = 'Datos Generales, Planes de Acción, Visitas, Reporting';

it.each([
  ['KX_rt_pdv', true, false, outlet],
  ['KX_rt_pdv', true, true, outlet.replace('PICOS', 'Lumaro, PICOS')],
  ['KX_rt_pdv', false, true, outlet],
  ['KX_rt_distribuidor', true, false, distributor],
  ['KX_rt_distribuidor', true, true, distributor.replace('Visitas', 'Lumaro, Visitas')],
  ['KX_rt_distribuidor', false, true, distributor],
  ['Origen', true, true, ''],
])(
  'Account page: a %s has these tabs (GCA user: %s, account takes part in Lumaro: %s): %s',
  (type, isGCA, takesPart, tabs) => {
    const account = new Account({
      Lum_fld_incluidoEnLumaro__c: takesPart,
      Lum_fld_disLumaro__c: takesPart,
    });
    const names = accountPages(type, account, isGCA).flatMap(({ name }) => name ?? []);
    expect(names.join(', ')).toBe(tabs);
  },
);
