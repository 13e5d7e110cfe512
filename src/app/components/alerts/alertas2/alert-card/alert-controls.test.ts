import type { Account } from '../../../../models/account';
import { Alerta } from '../../../../models/alert';
import { controlsOf, isPending, priorityOf } from './alert-controls';

const pdv = { Id: 'bar' } as Account;

it.each([
  ['no buttons if the org allows no actions', {}, pdv, []],
  ['a main button for planning a visit', { generaVisita: true }, pdv, ['Agendar Visita!']],
  [
    'a main button for planning a critical visit',
    { generaVisita: true, visitaCritica: true },
    pdv,
    ['Agendar Visita Critica!'],
  ],
  [
    'no button for planning a visit if the org only marks the visit as critical',
    { visitaCritica: true },
    pdv,
    [],
  ],
  [
    'a button for declining a visit, which is not the main button',
    { gestionarAlerta: true },
    pdv,
    ['No procede visita'],
  ],
  [
    'a main button for answering, followed by one for marking the alert as reviewed',
    { gestionarAlerta: true, nombreGestionarAlerta: true, cerrarAlerta: true },
    pdv,
    ['Gestionar Alerta!', 'Alerta Revisada'],
  ],
  [
    'a main button for marking the alert as reviewed, followed by one for declining a visit',
    { gestionarAlerta: true, cerrarAlerta: true },
    pdv,
    ['Alerta Revisada!', 'No procede visita'],
  ],
  [
    'no main button if its buttons only open pages or details',
    { masInfo: true, expMorosidad: true, polComerciales: true },
    pdv,
    ['Ir a Pol. Comerciales', 'Ir a Exp. Morosidad', 'Más Info'],
  ],
  [
    'no button for the commercial policies of an account that is not on the tablet',
    { polComerciales: true },
    undefined,
    [],
  ],
])('Alert card has %s', (_, flags, account, texts) => {
  const fields = Object.entries(flags).map(([name, value]) => [`Velmo_fld_${name}__c`, value]);
  const row = { alerta: new Alerta(Object.fromEntries(fields)), pdv: account, objetivo: '' };
  expect(controlsOf(row).map(({ text, isMain }) => text + (isMain ? '!' : ''))).toEqual(texts);
});

it.each([
  ['1', 'ALTA'],
  [1, 'ALTA'],
  ['2', 'MEDIA'],
  [3, 'BAJA'],
  ['4', ''],
  [null, ''],
])('Alert card shows the priority %j as "%s"', (Velmo_fld_prioridad__c, name) =>
  expect(priorityOf(new Alerta({ Velmo_fld_prioridad__c }))).toBe(name),
);

it('Alert card marks an alert as pending if the org has set a remark and the alert is not postponed', () => {
  const remarked = new Alerta({ Velmo_fld_remark__c: 'Sí' });
  const today = '2025-03-14';
  expect(isPending(remarked, '', today)).toBe(true);
  expect(isPending(remarked, '2025-03-14', today)).toBe(false);
  expect(isPending(remarked, '2025-03-13', today)).toBe(true);
  expect(isPending(new Alerta(), '', today)).toBe(false);
});
