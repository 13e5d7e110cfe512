import type { Account } from '../../../../models/account';
import { Alerta } from '../../../../models/alert';
import { controlsOf, isPending, priorityOf } from './alert-controls';

const pdv = { Id: 'bar' } as Account;

it.each([
  ['nothing', {}, pdv, []],
  ['a visit', { generaVisita: true }, pdv, ['Agendar Visita!']],
  ['a critical one', { generaVisita: true, visitaCritica: true }, pdv, ['Agendar Visita Critica!']],
  ['no visit for being critical', { visitaCritica: true }, pdv, []],
  ['no visit', { gestionarAlerta: true }, pdv, ['No procede visita']],
  [
    'an answer',
    { gestionarAlerta: true, nombreGestionarAlerta: true, cerrarAlerta: true },
    pdv,
    ['Gestionar Alerta!', 'Alerta Revisada'],
  ],
  [
    'a review before the refusal',
    { gestionarAlerta: true, cerrarAlerta: true },
    pdv,
    ['Alerta Revisada!', 'No procede visita'],
  ],
  [
    'the rest',
    { masInfo: true, expMorosidad: true, polComerciales: true },
    pdv,
    ['Ir a Pol. Comerciales', 'Ir a Exp. Morosidad', 'Más Info'],
  ],
  ['no page of an account that is not held', { polComerciales: true }, undefined, []],
])('an alert offers %s, and emphasises what deals with it', (_, flags, account, texts) => {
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
])('the priority %j is called "%s"', (Velmo_fld_prioridad__c, name) =>
  expect(priorityOf(new Alerta({ Velmo_fld_prioridad__c }))).toBe(name),
);

it('is pending until it is put off', () => {
  const remarked = new Alerta({ Velmo_fld_remark__c: 'Sí' });
  expect(isPending(remarked, '')).toBe(true);
  expect(isPending(remarked, '2025-03-14')).toBe(false);
  expect(isPending(new Alerta(), '')).toBe(false);
});
