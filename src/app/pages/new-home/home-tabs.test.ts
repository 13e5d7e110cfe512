import { tabsOf } from './home-tabs';

const noProfile = { isGCA: false, isGCC: false, isPro: false };
const widerTabs = ['Mi Semana', 'Mis Clientes', 'Mis distribuidores', 'Ver todo'];
const defaultTabs = ['Mi Semana', 'Mis clientes', 'Mis distribuidores'];

it.each([
  ['GCC users', { isGCC: true }, 'https://bi', widerTabs],
  ['PRO QVR users', { isPro: true }, 'https://bi', widerTabs],
  ['GCA users', { isGCA: true }, 'https://bi', [...defaultTabs, 'Mi ejecución']],
  ['GCA users without a link to Power BI', { isGCA: true }, '', defaultTabs],
  ['users with another profile', {}, 'https://bi', defaultTabs],
])('Home page: shows the correct tabs to %s', (_, profile, address, labels) => {
  const tabs = tabsOf({ ...noProfile, ...profile }, { getEnlaceByName: () => address });
  expect(tabs.map(({ label }) => label)).toEqual(labels);
});
