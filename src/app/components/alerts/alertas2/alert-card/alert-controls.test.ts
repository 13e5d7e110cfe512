import type { Account } from '../../../../models/account';
import { Alerta } from '../../../../models/alert';
import { controlsOf, isPending, priorityOf } from './alert-controls';

const pdv = { Id: 'bar' } as Account;

it.each([
  ['no button if no flag is set', {}, pdv, []],
  ['a visit as the main action', { generaVisita: true }, pdv, ['Agendar Visita!']],
  [
    'a critical visit as the main action',
    { generaVisita: true, visitaCritica: true },
    pdv,
    ['Agendar Visita Critica!'],
  ],
  ['no visit if only the critical flag is set', { visitaCritica: true }, pdv, []],
  ['to decline the visit, without emphasis', { gestionarAlerta: true }, pdv, ['No procede visita']],
  [
    'an answer as the main action, before the review',
    { gestionarAlerta: true, nombreGestionarAlerta: true, cerrarAlerta: true },
    pdv,
    ['Gestionar Alerta!', 'Alerta Revisada'],
  ],
  [
    'the review as the main action, before declining the visit',
    { gestionarAlerta: true, cerrarAlerta: true },
    pdv,
    ['Alerta Revisada!', 'No procede visita'],
  ],
  [
    'links and details without emphasis',
    { masInfo: true, expMorosidad: true, polComerciales: true },
    pdv,
    ['Ir a Pol. Comerciales', 'Ir a Exp. Morosidad', 'Más Info'],
  ],
  ['no link to an account that is not on the tablet', { polComerciales: true }, undefined, []],
])('Alert card offers %s', (_, flags, account, texts) => {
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

it('Alert with a remark is pending until it is postponed', () => {
  const remarked = new Alerta({ Velmo_fld_remark__c: 'Sí' });
  expect(isPending(remarked, '')).toBe(true);
  expect(isPending(remarked, '2025-03-14')).toBe(false);
  expect(isPending(new Alerta(), '')).toBe(false);
});
