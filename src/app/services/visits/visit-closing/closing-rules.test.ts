import { Event } from '../../../models/event';
import {
  closingObstacle,
  closingQuestion,
  pastVisitRules,
  visitPageRules,
  type ClosingFacts,
} from './closing-rules';

const weekend = 'Fecha fuera de horario comercial';
const noVisit = 'No se encuentra la visita. Vuelva a la agenda y ábrala de nuevo.';
const noAccount =
  'No se ha cambiado nada porque no se encuentra la cuenta de la visita. Cierre la sesión y vuelva a entrar.';
const noProfile = 'Debe seleccionar el perfil contestando a las preguntas del barómetro';
const noChannel = 'Debe seleccionar el canal contestando a las preguntas del segmentador';
const noResultFor = (objective: string) =>
  `Debes seleccionar un resultado para el objetivo '${objective}'`;
const noResult = 'Debe añadir un resultado antes de finalizar la actividad';
const noContact =
  'Por favor, para cerrar la visita es necesario crear un contacto para este cliente (nombre, un teléfono y un mail)';
const noEmail =
  'Por favor, para cerrar la visita es necesario completar los datos del cliente con su mail ';

/** Visit that a sales manager wants to finish, although it breaks every rule. */
const invalidFacts: ClosingFacts = {
  state: '3',
  type: 'Velmo_rt_visitaPdv',
  visit: new Event(),
  isOnWeekend: true,
  isInStore: false,
  objectives: ['61', '58', '59'],
  results: [],
  account: undefined,
  profile: 'GCA',
  contacts: [],
  contactWindow: 'inside',
};
const segmented = { desarrollo: false, ejecucion: 'EC', perfil: 'MIXTO', canal: 'CH1' };

/**
 * Returns why the visit can't be closed, as two messages: one on the visit's own page, and one on the page
 * that opens from the account's history. The two pages have different rules.
 */
const obstacles = (facts: ClosingFacts) =>
  [visitPageRules, pastVisitRules].map((rules) => closingObstacle(rules, facts)?.message);

it('Closing a visit: if several rules are broken, shows only the first message until the user has corrected the mistake', () => {
  const steps: [Partial<ClosingFacts>, onPage: string | undefined, inHistory?: string][] = [
    [{}, weekend],
    [{ isOnWeekend: false }, noVisit],
    [{ isInStore: true }, noAccount, noResultFor('Visita al Bar')],
    [{ account: { ...segmented, perfil: '', canal: '' } }, noProfile],
    [{ account: { ...segmented, canal: '' } }, noChannel],
    [{ account: segmented }, noResultFor('Visita al Bar')],
    [{ results: ['59'] }, noResultFor('VEDRA MAYOR')],
    [{ objectives: ['61'], results: [] }, noResult],
    [{ results: ['61'] }, noContact],
    [{ contacts: [{ Email: '' }] }, noEmail],
    [{ contacts: [{ Email: '' }, { Email: 'sol@bar.es' }] }, undefined],
  ];
  let facts = invalidFacts;
  for (const [changes, onPage, inHistory = onPage] of steps) {
    facts = { ...facts, ...changes };
    expect(obstacles(facts)).toEqual([onPage, inHistory]);
  }
});

/** Visit that could be closed if its account had a contact with an email address. */
const withoutEmail: ClosingFacts = {
  ...invalidFacts,
  isOnWeekend: false,
  isInStore: true,
  objectives: ['61'],
  results: ['61'],
  account: segmented,
};
const selectedResult = new Event({ Velmo_fld_resultados__c: '12' });
const writtenResult = new Event({ Velmo_fld_resultadostxt__c: 'Informe' });
const withoutResults = { objectives: [], results: [] };

it.each<[string, Partial<ClosingFacts>, onPage?: string, inHistory?: string]>([
  ['no email address required today', { contactWindow: 'outside' }],
  [
    'unknown whether an email address is required today',
    { contactWindow: 'unknown' },
    undefined,
    noContact,
  ],
  ['no objectives', { objectives: [] }, undefined, noContact],
  ['neither objectives nor results', withoutResults, undefined, noResult],
  [
    "promoter's visit without results",
    { type: 'Velmo_rt_visitaPromotorBH', results: [] },
    noResult,
    noResult,
  ],
  ['virtual visit', { type: 'Velmo_rt_visitaTelematica' }, noContact, noContact],
  [
    'visit to a distributor without results',
    { ...withoutResults, type: 'Velmo_rt_visitaDistribuidor' },
  ],
  [
    'outing with the area manager without results',
    { ...withoutResults, type: 'Velmo_rt_salidaDeAcompanamientoAMGCA' },
    undefined,
    noResult,
  ],
  ['outing with the area manager', { type: 'Velmo_rt_salidaDeAcompanamientoAMGCA' }],
  [
    'office work without a written result',
    { type: 'Velmo_rt_oficinaZOLK', account: undefined, visit: selectedResult },
    undefined,
    noResult,
  ],
  [
    'office work with a written result',
    { ...withoutResults, type: 'Velmo_rt_oficinaZOLK', account: undefined, visit: writtenResult },
  ],
  [
    'commercial meeting without a selected result',
    { type: 'Velmo_rt_reunionComercialDistribuidor', visit: writtenResult },
    undefined,
    noResult,
  ],
  [
    'commercial meeting with a selected result',
    { ...withoutResults, type: 'Velmo_rt_reunionComercialDistribuidor', visit: selectedResult },
  ],
])(
  "Closing a visit: the visit's own page and the page that opens from the account's history have different rules (%s)",
  (_, changes, onPage, inHistory) => {
    expect(obstacles({ ...withoutEmail, ...changes })).toEqual([onPage, inHistory]);
  },
);

it.each([
  ['GCA', 'EC', false, true],
  ['GCA', 'ED', true, false],
  ['PRO QVR', 'EC', true, true],
  ['PRO QVR', 'EC', false, false],
  ['PRO QVR', 'ED', true, false],
  ['GCC', 'EC', true, false],
])(
  'Closing a visit requires a complete segmentation (profile: %s, execution: %s, bottle development: %s): %s',
  (profile, ejecucion, desarrollo, isRequired) => {
    const account = { desarrollo, ejecucion, perfil: '', canal: '' };
    const facts = { ...withoutEmail, contacts: [{ Email: 'sol@bar.es' }], profile, account };
    const message = isRequired ? noProfile : undefined;
    expect(obstacles(facts)).toEqual([message, message]);
  },
);

it('Annulling a visit: works without results and contacts, but not if the visit is on a weekend', () => {
  const annulled: ClosingFacts = { ...invalidFacts, state: '4', isInStore: true };
  expect(obstacles(annulled)).toEqual([weekend, weekend]);
  expect(obstacles({ ...annulled, isOnWeekend: false })).toEqual([undefined, undefined]);
});

it('Closing a visit: opens the contact form only if the account has no contacts', () => {
  const next = (contacts: ClosingFacts['contacts']) =>
    closingObstacle(visitPageRules, { ...withoutEmail, contacts })?.next;
  expect(next([])).toBe('createContact');
  expect(next([{ Email: '' }])).toBeUndefined();
});

it('Closing a visit: reminds the user of advertising material only when a visit to a point of sale is finished', () => {
  expect(closingQuestion('Velmo_rt_visitaPdv', '3')[1]).toContain('elementos de visibilidad');
  expect(closingQuestion('Velmo_rt_oficinaZOLK', '3')[1]).toContain('finalizar la actividad');
  expect(closingQuestion('Velmo_rt_visitaPdv', '4')[1]).toContain('anular la actividad');
});
