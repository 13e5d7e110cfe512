import { layoutOf } from './visit-layout';

const planned = { state: '1', profile: 'GCA', isPast: false, tab: 0 };
const outlet = { ...planned, type: 'Velmo_rt_visitaPdv' };
const distributor = { ...planned, type: 'Velmo_rt_reunionCierreConDistribuidor' };
const team = { ...planned, type: 'Velmo_rt_reunionDeEquipo' };
const allButtons = ['Próxima Visita', 'Anular', 'Finalizar', 'Cualifica tu PdV'];
const closeButtons = allButtons.slice(1, 3);

describe('Page of a visit', () => {
  it.each([
    ['a planned visit', outlet, 3, 'information', ['Ver Cliente', 'Alertas'], allButtons],
    [
      'the tab with past visits of a planned visit',
      { ...outlet, tab: 1 },
      3,
      'visits',
      ['Ver Cliente', 'Alertas'],
      [],
    ],
    [
      'the tab with notes of a planned visit',
      { ...outlet, tab: 2 },
      3,
      'notes',
      ['Ver Cliente', 'Alertas'],
      allButtons,
    ],
    ['a closed visit', { ...outlet, state: '3' }, 3, 'information', ['Ver Cliente', 'Alertas'], []],
    [
      'a visit that was opened from a list of past visits',
      { ...outlet, isPast: true },
      1,
      'information',
      expect.anything(),
      allButtons,
    ],
    [
      'the notes of a visit that was opened from a list of past visits',
      { ...outlet, isPast: true, tab: 2 },
      1,
      'notes',
      expect.anything(),
      allButtons,
    ],
    [
      'a visit by a promoter',
      { ...outlet, type: 'Velmo_rt_visitaPromotorBH', profile: 'PRO QVR' },
      3,
      'information',
      ['Alerta Oportunidad Barril', 'Ver Cliente'],
      allButtons,
    ],
    [
      'a visit to a distributor',
      { ...distributor, profile: 'GCC' },
      2,
      'information',
      ['Ver Distribuidor'],
      allButtons.slice(0, 3),
    ],
    [
      'the notes of a visit that has no tab for notes',
      { ...distributor, isPast: true, tab: 2 },
      2,
      'notes',
      expect.anything(),
      allButtons.slice(0, 3),
    ],
    ['a team meeting that the user can only read', team, 3, 'points-of-the-day', [], []],
    [
      'a team meeting that the user leads',
      { ...team, profile: 'GCC' },
      3,
      'points-of-the-day',
      [],
      closeButtons,
    ],
    [
      'an appointment from Outlook',
      { ...planned, type: 'Velmo_rt_outlook' },
      1,
      'information',
      [],
      [],
    ],
    [
      'an unknown type of visit',
      { ...planned, type: '' },
      1,
      'information',
      [],
      allButtons.slice(0, 3),
    ],
  ])('has the right tabs and buttons for %s', (_, facts, tabs, part, head, foot) => {
    const layout = layoutOf(facts);
    expect({ ...layout, tabs: layout.tabs.length }).toEqual({ tabs, part, head, foot });
  });
});
