import { tabsOf } from './home-tabs';

const nobody = { isGCA: false, isGCC: false, isPro: false };
const more = ['Mi Semana', 'Mis Clientes', 'Mis distribuidores', 'Ver todo'];
const own = ['Mi Semana', 'Mis clientes', 'Mis distribuidores'];

it.each([
  ['GCC users', { isGCC: true }, 'https://bi', more],
  ['PRO QVR users', { isPro: true }, 'https://bi', more],
  ['GCA users', { isGCA: true }, 'https://bi', [...own, 'Mi ejecución']],
  ['GCA users without a link to Power BI', { isGCA: true }, '', own],
  ['users with another profile', {}, 'https://bi', own],
])('Home page: shows the tabs that belong to %s', (_, profile, address, labels) => {
  const tabs = tabsOf({ ...nobody, ...profile }, { getEnlaceByName: () => address });
  expect(tabs.map(({ label }) => label)).toEqual(labels);
});
