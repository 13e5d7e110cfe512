import { tabsOf } from './home-tabs';

const nobody = { isGCA: false, isGCC: false, isPro: false };
const more = ['Mi Semana', 'Mis Clientes', 'Mis distribuidores', 'Ver todo'];
const own = ['Mi Semana', 'Mis clientes', 'Mis distribuidores'];

it.each([
  ['GCC', { isGCC: true }, 'https://bi', more],
  ['PRO QVR', { isPro: true }, 'https://bi', more],
  ['GCA', { isGCA: true }, 'https://bi', [...own, 'Mi ejecución']],
  ['GCA without the link', { isGCA: true }, '', own],
  ['another', {}, 'https://bi', own],
])('the tabs of a user: %s', (_, profile, address, labels) => {
  const tabs = tabsOf({ ...nobody, ...profile }, { getEnlaceByName: () => address });
  expect(tabs.map(({ label }) => label)).toEqual(labels);
});
