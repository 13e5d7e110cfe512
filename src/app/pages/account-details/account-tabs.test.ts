import { Account } from '../../models/account';
import { accountPages } from './account-tabs';

const outletTabs =
  'Visión global, Datos y Segmentación, Volumen y condiciones, PICOS, Planes Trade Mkt, Visitas';
const distributorTabs = 'Datos Generales, Planes de Acción, Visitas, Reporting';

it.each([
  ['KX_rt_pdv', true, false, outletTabs],
  ['KX_rt_pdv', true, true, outletTabs.replace('PICOS', 'Lumaro, PICOS')],
  ['KX_rt_pdv', false, true, outletTabs],
  ['KX_rt_distribuidor', true, false, distributorTabs],
  ['KX_rt_distribuidor', true, true, distributorTabs.replace('Visitas', 'Lumaro, Visitas')],
  ['KX_rt_distribuidor', false, true, distributorTabs],
  ['Origen', true, true, ''],
])(
  'Account page has the right tabs (record type: %s, GCA user: %s, account takes part in Lumaro: %s): %s',
  (type, isGCA, isInProgramme, tabs) => {
    const account = new Account({
      Lum_fld_incluidoEnLumaro__c: isInProgramme,
      Lum_fld_disLumaro__c: isInProgramme,
    });
    const names = accountPages(type, account, isGCA).flatMap(({ name }) => name ?? []);
    expect(names.join(', ')).toBe(tabs);
  },
);
