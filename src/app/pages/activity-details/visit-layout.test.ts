import { layoutOf } from './visit-layout';

const planned = { state: '1', profile: 'GCA', isPast: false, tab: 0 };
const outlet = { ...planned, type: 'Velmo_rt_visitaPdv' };
const distributor = { ...planned, type: 'Velmo_rt_reunionCierreConDistribuidor' };
const team = { ...planned, type: 'Velmo_rt_reunionDeEquipo' };
const all = ['Próxima Visita', 'Anular', 'Finalizar', 'Cualifica tu PdV'];
const close = all.slice(1, 3);

describe('the page of a visit', () => {
  it.each([
    ['a planned visit', outlet, 3, 'information', ['Ver Cliente', 'Alertas'], all],
    ['its history', { ...outlet, tab: 1 }, 3, 'visits', ['Ver Cliente', 'Alertas'], []],
    ['its notes', { ...outlet, tab: 2 }, 3, 'notes', ['Ver Cliente', 'Alertas'], all],
    ['a closed one', { ...outlet, state: '3' }, 3, 'information', ['Ver Cliente', 'Alertas'], []],
    ['from the past', { ...outlet, isPast: true }, 1, 'information', expect.anything(), all],
    ['notes of the past', { ...outlet, isPast: true, tab: 2 }, 1, 'notes', expect.anything(), all],
    [
      'a promoter',
      { ...outlet, type: 'Velmo_rt_visitaPromotorBH', profile: 'PRO QVR' },
      3,
      'information',
      ['Alerta Oportunidad Barril', 'Ver Cliente'],
      all,
    ],
    [
      'a distributor',
      { ...distributor, profile: 'GCC' },
      2,
      'information',
      ['Ver Distribuidor'],
      all.slice(0, 3),
    ],
    [
      'notes without a tab',
      { ...distributor, isPast: true, tab: 2 },
      2,
      'notes',
      expect.anything(),
      all.slice(0, 3),
    ],
    ['a meeting to read', team, 3, 'points-of-the-day', [], []],
    ['a meeting to lead', { ...team, profile: 'GCC' }, 3, 'points-of-the-day', [], close],
    ['Outlook', { ...planned, type: 'Velmo_rt_outlook' }, 1, 'information', [], []],
    ['an unknown kind', { ...planned, type: '' }, 1, 'information', [], all.slice(0, 3)],
  ])('%s', (_, facts, tabs, part, head, foot) => {
    const layout = layoutOf(facts);
    expect({ ...layout, tabs: layout.tabs.length }).toEqual({ tabs, part, head, foot });
  });
});
