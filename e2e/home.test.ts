import type { Locator, Page } from '@playwright/test';
import { addDays, set, setISODay } from 'date-fns';
import { demoUsers } from '../org/data/organisation';
import type { Row } from '../org/records';
import { choose, expect, pickTime, signIn, createTimedTap, test } from './fixtures';

const [ana, luis, marta] = demoUsers;
const cards = (page: Page) => page.locator('app-account-card');
const total = (page: Page) => page.getByText('Total:');
const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const names = (page: Page) => cards(page).locator('.name button').allInnerTexts();
const byName = (one: string, other: string) => +(one.toLowerCase() > other.toLowerCase()) || -1;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** Cards of accounts that are marked as duplicates. */
const marked = (page: Page) => page.locator('app-account-card .marked');

async function mark(page: Page, index: number): Promise<void> {
  await cards(page).nth(index).getByRole('button', { name: 'Información' }).click();
  await page.locator('info-modal').getByText('Deduplicar').click();
  await expect(page.locator('info-modal')).toHaveCount(0);
}

/** Returns how many pixels of a text are cut off on the right. */
const overflowOf = (text: Locator) =>
  text.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth);

const openHome = async (page: Page, { username, password }: (typeof demoUsers)[number] = ana) => {
  await signIn(page, username, password);
  await expect(cards(page)).toHaveCount(10);
};

for (const user of demoUsers)
  test(`Home page: ${user.name} (${user.profile}) sees their own points of sale and all distributors`, async ({
    page,
    org,
  }) => {
    const accounts = await org.records('Account');
    const fronts = new Map(
      (await org.records('KX_obj_segmentacion__c')).map((row) => [
        row['KX_fld_pdv__c'],
        String(row['KX_fld_frente__c']),
      ]),
    );
    const ownAccounts = accounts.filter((account) => {
      if (!account['KX_fld_nif__c'] || account['KX_fld_bloqueado__c']) return false;
      if (user === luis) return ['KM', 'CB'].includes(fronts.get(account['Id'])!);
      return user === ana || account['KX_fld_desarrollo__c'];
    });
    await openHome(page, user);
    await tab(page, user === ana ? 'Mis clientes' : 'Mis Clientes').click();
    await expect(total(page)).toHaveText(`Total: ${ownAccounts.length}`);
    await expect(page.getByLabel('Ordenar por')).toHaveText('Nombre PDV');
    const sortedNames = ownAccounts.map((account) => String(account['Name'])).sort(byName);
    expect(await names(page)).toEqual(sortedNames.slice(0, 10));
    await expect(cards(page).first()).toContainText(/Ejecución: (Compartida|Directa)/);
    // Sales figures are only downloaded for accounts that the user visits this week.
    await expect(cards(page).locator('.figure').nth(2)).toHaveText(/^–\s*VOLUMEN$/);

    await tab(page, 'Mis distribuidores').click();
    await expect(total(page)).toHaveText('Total: 12');
    await expect(cards(page).first()).toContainText('DIS');
    await expect(tab(page, user === ana ? 'Mi ejecución' : 'Ver todo')).toBeVisible();
  });

test('Home page: shows the sales figures of the accounts that the user visits this week, and keeps a separate sort order for each tab', async ({
  page,
  org,
}) => {
  await openHome(page);
  const [request, ...otherRequests] = (await org.requests()).filter(({ url }) =>
    url.endsWith('/home'),
  );
  expect(otherRequests).toEqual([]);
  const requestedAccounts = request.body as string[];
  await expect(total(page)).toHaveText(`Total: ${requestedAccounts.length}`);
  await expect(cards(page).locator('.figure').nth(2)).toContainText(/[1-9].*VOLUMEN/s);
  // By default, the accounts of the week are sorted by day, and each day has one heading.
  await expect(page.locator('page-new-home h2').filter({ hasText: 'Lunes, ' })).toHaveCount(1);

  await page.locator('.list').evaluate((list) => list.scrollTo(0, list.scrollHeight));
  await expect(page.getByText('Cargando más cuentas...')).toBeVisible();
  await expect(cards(page)).toHaveCount(20);

  const namesInWeek = await names(page);
  await page.getByLabel('Ordenar por').click();
  await page.getByRole('option', { name: 'Nombre PDV' }).click();
  await expect.poll(() => names(page)).not.toEqual(namesInWeek);
  await expect(cards(page).first()).toBeInViewport();
  const sortedNames = await names(page);
  // Sorting the accounts on another tab doesn't change the order on the tab "Mi Semana".
  await tab(page, 'Mis clientes').click();
  await choose(page, 'Ordenar por', 'Tasa de Fuga');
  await tab(page, 'Mi Semana').click();
  await expect.poll(() => names(page)).toEqual(sortedNames.slice(0, 10));
  await expect(page.getByLabel('Ordenar por')).toHaveText('Nombre PDV');
});

test('Home page: loads accounts until they fill a tall screen', async ({ page }) => {
  const [landscape, portrait] = [
    { width: 1280, height: 800 },
    { width: 1200, height: 1920 },
  ];
  await page.setViewportSize(portrait);
  await signIn(page, ana.username, ana.password);
  await expect(cards(page)).toHaveCount(20);
  await tab(page, 'Mis clientes').click();
  const search = page.getByRole('searchbox');
  await search.fill('500011');
  await expect(cards(page)).toHaveCount(1);
  await search.fill('');
  await expect(cards(page)).toHaveCount(20);

  await page.setViewportSize(landscape);
  await tab(page, 'Mis distribuidores').click();
  await expect(cards(page)).toHaveCount(10);
  await page.setViewportSize(portrait);
  await expect(cards(page)).toHaveCount(12);
});

test('Home page: after a change on the page of an account, shows it in the list, and keeps its position, the search and the selected duplicates', async ({
  page,
}) => {
  const list = page.locator('.list').first();
  const scrollTop = () => list.evaluate((element) => element.scrollTop);
  const account = page.locator('page-account-details').last();
  const openTabs = async (...labels: string[]) => {
    for (const name of labels) await account.getByRole('tab', { name, exact: true }).click();
  };
  /** Goes back, and waits until the page has closed. Otherwise, Playwright could scroll the list to tap a card. */
  const goBack = async () => {
    await account.getByLabel('Volver').click();
    await expect(account).toHaveCount(0);
  };
  await openHome(page);
  await tab(page, 'Mis clientes').click();
  await page.getByRole('searchbox').fill('bar');
  for (const index of [0, 1]) await mark(page, index);
  const count = Number((await total(page).innerText()).split(' ')[1]);
  const card = cards(page).nth(8);
  const name = await card.innerText();
  await list.evaluate((element) => element.scrollTo(0, 500));

  await card.locator('.name button').click();
  await openTabs('Datos y Segmentación', 'Segmentación');
  await account.getByLabel('Frente').click();
  const otherFront = page.locator('[role=option]:not([aria-selected=true])').first();
  const front = await otherFront.innerText();
  await otherFront.click();
  await goBack();
  await expect(card).toContainText(`Frente: ${front}`);
  await expect(total(page)).toHaveText(`Total: ${count}`);
  await expect(marked(page)).toHaveCount(2);
  expect(await scrollTop()).toBe(500);

  await card.locator('.name button').click();
  await openTabs('Datos y Segmentación', 'Contactos');
  await account.getByRole('switch', { name: 'Marcado para baja' }).click();
  await goBack();
  await expect(total(page)).toHaveText(`Total: ${count - 1}`);
  await expect(card).not.toContainText(name.split('\n')[1]);
  await expect(marked(page)).toHaveCount(2);
  expect(await scrollTop()).toBe(500);
});

test('Home page: shows the visits of a day in the order of their time', async ({ page }) => {
  await openHome(page, marta);
  const panel = page.locator('app-week-panel');
  await panel.getByRole('button', { name: 'X' }).click();
  const hours = await panel.locator('.visits span').allInnerTexts();
  expect(hours.length).toBeGreaterThan(3);
  expect(hours).toEqual([...hours].sort());
});

test("Home page: long names of accounts and towns are not cut off, and don't hide times and figures", async ({
  page,
  org,
}) => {
  const Name = 'Restaurante Santísima Trinidad del Monte de las Ánimas y San Fernando';
  const BillingCity = 'San Sebastián de los Reyes y Villanueva de la Cañada';
  const accounts = (await org.records('Account')).map((account) => ({
    ...account,
    Name,
    BillingCity,
  }));
  const events = (await org.records('Event')).map((event) => ({
    ...event,
    Subject: 'A'.repeat(80),
  }));
  await org.steer({ records: { Account: accounts, Event: events } });
  await openHome(page, marta);
  await page.locator('app-week-panel').getByRole('button', { name: 'X' }).click();
  for (const viewport of [
    { width: 1024, height: 768 },
    { width: 768, height: 1024 },
  ]) {
    await page.setViewportSize(viewport);
    const card = cards(page).filter({ hasText: 'VOLUMEN' }).first();
    const name = card.locator('.name button');
    expect(await overflowOf(name)).toBe(0);
    const town = card.locator('footer > b');
    await expect(town).toContainText(BillingCity);
    expect(await overflowOf(town)).toBe(0);
    await expect(card.locator('.figure').last()).toBeInViewport({ ratio: 1 });
    await expect(page.locator('.visits button').first().locator('span')).toBeInViewport({
      ratio: 1,
    });
  }
  await button(page, 'Filtrar').first().click();
  const distributor = page.getByLabel('Distribuidor');
  await distributor.click();
  const option = page.getByRole('option', { name: Name }).first();
  expect(await overflowOf(option)).toBe(0);
  await option.click();
  await expect(distributor).toHaveText(Name);
  expect(await overflowOf(distributor)).toBe(0);
});

test("Home page: names failed downloads and fields that the profile can't access, and shows the missing data after a retry", async ({
  page,
  org,
}) => {
  const field = 'KX_fld_nif__c';
  await org.steer({
    hidden: { Account: [field] },
    answers: ['FROM Account', 'FROM Event', 'Enlaces__c'].map((match) => ({
      match,
      status: 500,
      times: 2,
    })),
  });
  await signIn(page, ana.username, ana.password);
  const notice = page.getByText(/^No se han podido descargar/);
  await expect(notice).toContainText('las cuentas, las visitas y los enlaces.');
  await expect(page.getByText(/Total:|No tiene/)).toHaveCount(0);
  await expect(tab(page, 'Mi ejecución')).toHaveCount(0);

  await button(page, 'Volver a intentarlo').click();
  await expect(cards(page)).toHaveCount(10);
  // Select Monday, because the current day may be on a weekend, when there are no visits.
  await page.locator('app-week-panel').getByRole('button', { name: /^L \d/ }).click();
  await expect(page.locator('.visits button')).not.toHaveCount(0);
  await expect(tab(page, 'Mi ejecución')).toBeVisible();
  await expect(notice).toHaveCount(0);
  await expect(
    page.getByText(`Envíe esta lista a su administrador: Account.${field}`),
  ).toBeVisible();
});

test('Home page: if the segmentation of the points of sale could not be downloaded, a retry adds it to the lists of accounts', async ({
  page,
  org,
}) => {
  const failure = { match: 'KX_fld_clientesSingulares__c', status: 500 };
  await org.steer({ answers: [failure] });
  await openHome(page);
  const fronts = cards(page).getByText(/Frente: (Km Cero|Cliente|Campo)/);
  await expect(fronts).toHaveCount(0);
  await tab(page, 'Mis clientes').click();
  await page.getByRole('searchbox').fill('bar');
  const matchingTotal = 'Total: 37';
  await expect(total(page)).toHaveText(matchingTotal);

  // Filtering by front, such as "Km Cero", fails until the segmentation is downloaded, because the front of a
  // point of sale is part of it.
  const form = page.locator('filtrar-cuentas-modal');
  await button(page, 'Filtrar').first().click();
  await choose(page, 'Frente', 'Km Cero');
  await form.getByText('Filtrar', { exact: true }).click();
  await expect(page.locator('ion-toast')).toContainText('descargar la segmentación');
  await button(page, 'Cerrar').click();
  await expect(form).toHaveCount(0);

  await org.steer({ answers: [] });
  await button(page, 'Volver a intentarlo').click();
  await expect(fronts).toHaveCount(10);
  await expect(total(page)).toHaveText(matchingTotal);
  await tab(page, 'Mi Semana').click();
  await expect(fronts).not.toHaveCount(0);

  // Users with the profile GCC only see points of sale of certain fronts. Without the segmentation, the
  // fronts are unknown, so these users see no accounts.
  await page.reload();
  await org.steer({ answers: [failure] });
  await openHome(page, luis);
  await tab(page, 'Mis Clientes').click();
  await expect(total(page)).toHaveCount(0);
  await org.steer({ answers: [] });
  await button(page, 'Volver a intentarlo').click();
  await expect(cards(page)).toHaveCount(10);
});

test('Home page: updates the search results while the user types', async ({ page }) => {
  await openHome(page);
  await tab(page, 'Mis clientes').click();
  await expect(total(page)).toHaveText('Total: 292');
  const search = page.getByRole('searchbox');
  await search.fill('cafeteria');
  await expect(cards(page).first()).toContainText('Cafetería');
  await search.fill('500011');
  await expect(total(page)).toHaveText('Total: 1');
  await search.fill('nada así');
  await expect(page.getByText('No hay cuentas que coincidan.')).toBeVisible();
  await search.fill('');
  await expect(total(page)).toHaveText('Total: 292');
});

test("Home page: shows the accounts of the week even if their sales figures can't be downloaded, and downloads these when the user returns", async ({
  page,
  org,
}) => {
  await org.steer({ answers: [{ match: 'apexrest/home', status: 500 }] });
  await signIn(page, marta.username, marta.password);
  await expect(page.getByText('Error en la peticion para obtener los KPI')).toBeVisible();
  await button(page, 'Aceptar').click();
  const volume = cards(page).locator('.figure').nth(2);
  await expect(volume).toHaveText(/^–\s*VOLUMEN$/);

  await org.steer({ answers: [] });
  await button(page, 'Agenda').click();
  await expect(page).toHaveURL('/agenda');
  await button(page, 'Mis cuentas').click();
  await expect(volume).toHaveText(/^[\d.]+\s*VOLUMEN$/);
});

test('Home page: if the user filters by distributor or by a code from another system, the application asks the org for the matching accounts', async ({
  page,
  org,
}) => {
  const relations = await org.records('KX_obj_relPdvDis__c');
  const accounts = await org.records('Account');
  const [, distributor] = accounts.filter((account) => account['KX_fld_disId__c']);
  const servedOutlets = relations
    .filter((relation) => relation['KX_fld_distribuidor__c'] === distributor['Id'])
    .map((relation) => accounts.find(({ Id }) => Id === relation['KX_fld_pdv__c'])!)
    .filter((outlet) => !outlet['KX_fld_bloqueado__c']);
  const filter = async (fields: Record<string, string>, texts: Record<string, string> = {}) => {
    await button(page, 'Filtrar').first().click();
    const form = page.locator('filtrar-cuentas-modal');
    for (const [field, text] of Object.entries(texts)) await form.getByLabel(field).fill(text);
    for (const [field, option] of Object.entries(fields)) {
      await form.getByLabel(field).click();
      await page.getByRole('option', { name: option }).click();
    }
    await form.getByText('Filtrar', { exact: true }).click();
    await expect(form).toHaveCount(0);
  };
  // Let the org send the list of a distributor's points of sale in several pages.
  await org.steer({ pageSize: { KX_obj_relPdvDis__c: 10 } });
  await openHome(page);
  const filterButton = button(page, 'Filtrar').first();
  const position = await filterButton.boundingBox();
  await tab(page, 'Mis clientes').click();
  await expect(page.locator('ion-toolbar').getByText('Deduplicar')).toBeVisible();
  expect(await filterButton.boundingBox()).toEqual(position);
  await expect(filterButton).toHaveAccessibleDescription('');
  await org.steer({ answers: [{ match: 'KX_obj_relPdvDis__c', hold: true, times: 1 }] });
  await filter({ Distribuidor: String(distributor['Name']) });
  await expect(page.getByText('Filtrando…')).toBeVisible();
  await org.release();
  await expect(total(page)).toHaveText(`Total: ${servedOutlets.length}`);
  await expect(filterButton).toHaveAccessibleDescription('Hay filtros activos');

  await filter({ 'Tipo Origen': 'ZCRM' });
  await expect(page.getByText('Debe introducir un código de origen válido')).toBeVisible();
  await button(page, 'Aceptar').click();
  await expect(total(page)).toHaveText('Total: 292');
  const origins = (await org.records('KX_obj_origen__c')).filter(
    (origin) => origin['KX_fld_tipo__c'] === 'ZCRM',
  );
  const isOriginOf = (outlet: Row) => (origin: Row) => origin['KX_fld_pdv__c'] === outlet['Id'];
  const outletWithOrigin = servedOutlets.find((outlet) => origins.some(isOriginOf(outlet)))!;
  await filter(
    {},
    { 'Código Origen': String(origins.find(isOriginOf(outletWithOrigin))!['KX_fld_id__c']) },
  );
  await expect(total(page)).toHaveText('Total: 1');
  await expect(cards(page)).toContainText(String(outletWithOrigin['Name']));

  await org.steer({ answers: [{ match: 'KX_obj_origen__c', drop: true }] });
  await filter({}, { 'Código Origen': "a&b#'+%" });
  await expect(page.getByText('Error en la peticion para obtener las cuentas')).toBeVisible();
  await expect(total(page)).toHaveText('Total: 1');
  const { url } = (await org.requests()).at(-1)!;
  expect(url).toContain("KX_fld_id__c = 'a&b#\\'+%'");
  await button(page, 'Aceptar').click();
  // A search after the failed filter doesn't show the error message again. It uses the accounts that the last
  // successful filter has found.
  const search = page.getByRole('searchbox');
  await search.fill('nada así');
  await expect(page.getByText('No hay cuentas que coincidan.')).toBeVisible();
  await search.fill('');
  await expect(total(page)).toHaveText('Total: 1');
  await expect(page.locator('ion-alert')).toHaveCount(0);
});

test('Home page: keeps the filter of the tab "Mis clientes" while the user looks at the tab "Mi Semana"', async ({
  page,
}) => {
  const openFilters = () => button(page, 'Filtrar').first().click();
  const form = page.locator('filtrar-cuentas-modal');
  await openHome(page);
  const weekTotal = await total(page).innerText();
  await tab(page, 'Mis clientes').click();
  await expect(total(page)).toHaveText('Total: 292');
  await openFilters();
  await choose(page, 'Desarrollo de botella', 'Si');
  await form.getByText('Filtrar', { exact: true }).click();
  await expect(total(page)).not.toHaveText('Total: 292');
  const filteredTotal = await total(page).innerText();

  await tab(page, 'Mi Semana').click();
  await expect(total(page)).toHaveText(weekTotal);
  await openFilters();
  await expect(form.getByLabel('Desarrollo de botella')).toHaveText('Si');
  // The tab "Mis clientes" always hides accounts that are marked for removal. The user hasn't chosen this
  // filter, so its field in the form is empty.
  await expect(form.getByLabel('Marcado para baja')).toHaveText('');
  await button(page, 'Cerrar').click();
  await tab(page, 'Mis clientes').click();
  await expect(total(page)).toHaveText(filteredTotal);
});

for (const user of [luis, marta])
  test(`Home page: ${user.name} (${user.profile}) can filter accounts that other users own`, async ({
    page,
    org,
  }) => {
    const distributor = (await org.records('Account')).find(
      (account) => account['KX_fld_disId__c'],
    )!;
    await openHome(page, user);
    await tab(page, 'Mis Clientes').click();
    await expect(page.locator('ion-toolbar').getByText('Deduplicar')).toBeVisible();
    const totalCount = Number((await total(page).innerText()).split(' ')[1]);
    const code = String(await cards(page).first().locator('.name').innerText()).match(/\d{6}/)![0];
    const outlet = (await org.records('Account')).find(
      (account) => account['KX_fld_id__c'] === code,
    )!;
    const origin = (await org.records('KX_obj_origen__c')).find(
      (row) => row['KX_fld_pdv__c'] === outlet['Id'],
    )!;
    const form = page.locator('filtrar-cuentas-modal');
    await button(page, 'Filtrar').first().click();
    await choose(page, 'Distribuidor', String(distributor['Name']));
    await form.getByText('Filtrar', { exact: true }).click();
    await expect(total(page)).not.toHaveText(`Total: ${totalCount}`);
    const servedCount = Number((await total(page).innerText()).split(' ')[1]);
    expect(servedCount).toBeGreaterThan(0);
    expect(servedCount).toBeLessThan(totalCount);

    await button(page, 'Filtrar').first().click();
    await form.getByText('Limpiar filtros').click();
    await choose(page, 'Tipo Origen', String(origin['KX_fld_tipo__c']));
    await form.getByLabel('Código Origen').fill(String(origin['KX_fld_id__c']));
    await form.getByText('Filtrar', { exact: true }).click();
    await expect(total(page)).toHaveText('Total: 1');
    await expect(cards(page)).toContainText(code);
  });

test('Home page: if a search finds none of the accounts of this week, the user can repeat it among all of their accounts', async ({
  page,
  org,
}) => {
  const visited = new Set(
    (await org.records('Event')).map((event) => event['Velmo_fld_cuenta__c']),
  );
  const [outlet] = (await org.records('Account')).filter(
    (account) =>
      account['KX_fld_nif__c'] && !account['KX_fld_bloqueado__c'] && !visited.has(account['Id']),
  );
  await openHome(page);
  await page.getByRole('searchbox').fill(String(outlet['KX_fld_id__c']));
  await expect(page.getByText('Ninguna cuenta de su semana coincide')).toBeVisible();
  // Wait until all responses have arrived, because each of them redraws the page. The test checks that a tap
  // on "Buscar en «Mis clientes»" is enough to redraw it.
  await page.waitForLoadState('networkidle');
  await page.getByText('Buscar en «Mis clientes»').click();
  await expect(cards(page)).toHaveCount(1);
  await expect(cards(page)).toContainText(String(outlet['Name']));
  await expect(tab(page, 'Mis clientes')).toHaveAttribute('aria-selected', 'true');
});

test('Home page: shows the current day, week and sales figures, even if it stays open for days', async ({
  page,
  org,
}) => {
  const panel = page.locator('app-week-panel');
  const selectedDay = panel.locator('[aria-pressed=true]');
  const monday = setISODay(new Date(), 1);
  const leaveUntil = async (days: number) => {
    await page.clock.setSystemTime(set(addDays(monday, days), { hours: 9, minutes: 0 }));
    await page.getByRole('button', { name: 'Agenda', exact: true }).click();
    await expect(page.locator('page-schedule')).toBeVisible();
    await page.getByRole('button', { name: 'Mis cuentas' }).click();
    await expect(page.locator('page-schedule')).toHaveCount(0);
  };
  await page.clock.setSystemTime(set(monday, { hours: 18, minutes: 0 }));
  await openHome(page);
  await expect(selectedDay).toContainText('L');
  await panel.getByRole('button', { name: /^V \d/ }).click();
  await expect(panel.locator('[aria-current=date]')).toContainText('L');
  await leaveUntil(0);
  await expect(selectedDay).toContainText('V');
  await org.clearRequests();
  await leaveUntil(1);
  await expect(selectedDay).toContainText('M');
  const isFigures = ({ url }: { url: string }) => url.endsWith('apexrest/home');
  await expect.poll(async () => (await org.requests()).filter(isFigures).length).toBe(1);
  const previousTotal = await total(page).innerText();
  await leaveUntil(8);
  await expect(selectedDay).toContainText('M');
  await expect(page.locator('page-new-home h2').filter({ hasText: 'Lunes, ' })).toContainText(
    `Lunes, ${addDays(monday, 7).getDate()} de`,
  );
  await expect(total(page)).not.toHaveText(previousTotal);
});

test('Home page: keeps its tab, search and sales figures while the user opens a visit of today', async ({
  page,
  org,
}) => {
  await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
  await openHome(page);
  const volume = cards(page).locator('.figure').nth(2);
  await expect(volume).toHaveText(/^[\d.]+\s*VOLUMEN$/);
  await tab(page, 'Mis clientes').click();
  const search = page.getByRole('searchbox');
  await search.fill('Bar Madroño');
  await expect(total(page)).toHaveText('Total: 2');

  await page.locator('.visits button').first().click();
  await expect(page).toHaveURL(/activity-details/);
  await page.getByText('Volver a Agenda').click();
  await expect(page).toHaveURL('/agenda');
  await org.clearRequests();
  await button(page, 'Mis cuentas').click();
  await expect(page.locator('page-schedule')).toBeHidden();
  await expect(tab(page, 'Mis clientes')).toHaveAttribute('aria-selected', 'true');
  await expect(search).toHaveValue('Bar Madroño');
  await expect(total(page)).toHaveText('Total: 2');
  await tab(page, 'Mi Semana').click();
  await expect(volume).toHaveText(/^[\d.]+\s*VOLUMEN$/);
  expect(await org.requests()).toEqual([]);
});

test("Home page: a visit that is planned from an account's card gets an objective for each selected alert", async ({
  page,
  org,
}) => {
  const [alerta] = (await org.records('Velmo_obj_alertas__c')).filter(
    (alert) => alert['Velmo_fld_notificacion__c'] === 'Aviso' && alert['Velmo_fld_alertaActiva__c'],
  );
  const outlet = (await org.records('Account')).find(
    ({ Id }) => Id === alerta['Velmo_fld_pdv__c'],
  )!;
  await page.clock.install({ time: set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }) });
  await openHome(page);
  await tab(page, 'Mis clientes').click();
  // Wait until the tab "Mis clientes" is open. When it opens, it lists all of its accounts, which would undo
  // an earlier search.
  await expect(tab(page, 'Mis clientes')).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('searchbox').fill(String(outlet['KX_fld_id__c']));
  await expect(cards(page)).toHaveCount(1);
  const visitCount = (await org.records('Event')).length;
  const planVisit = async () => {
    await cards(page).getByRole('button', { name: 'Información' }).click();
    await page.getByText('Añadir Actividad').click();
    await expect(page.getByText('Datos de la actividad')).toBeVisible();
    for (const field of ['Fecha', 'Hora inicio']) await pickTime(page, field);
    await page.getByText('Crear nueva actividad').click();
    await expect(page.getByText(String(alerta['Velmo_fld_descripcionAlerta__c']))).toBeVisible();
  };

  // If the user closes the list of alerts, no visit is created.
  await planVisit();
  await page.locator('custom-popover').getByRole('button', { name: 'Cerrar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(await org.records('Event')).toHaveLength(visitCount);

  await planVisit();
  await page.getByText('Añadir visita').click();
  await expect(page.getByText('Visita creada correctamente')).toBeVisible();
  await expect(page.locator('app-week-panel .visits')).toContainText(String(outlet['Name']));
  const visit = (await org.records('Event')).at(-1)!;
  expect(visit).toMatchObject({ Velmo_fld_cuenta__c: outlet['Id'], Subject: 'Visita PdV' });
  // Wait for the objective, because the application saves it after the visit.
  await expect
    .poll(async () => (await org.records('Velmo_obj_objetivos__c')).at(-1))
    .toMatchObject({
      Name: visit['Id'],
      Velmo_fld_objetivo__c: alerta['Velmo_fld_objetivo__c'],
    });
});

// Don't install Playwright's clock here, because it would change the timestamps of the taps.
test('Home page: ignores the second tap of a double tap that closes a dialog', async ({ page }) => {
  await openHome(page, marta);
  await cards(page).nth(2).getByRole('button', { name: 'Información' }).click();
  const closeButton = page.locator('info-modal').getByRole('button', { name: 'Cerrar' });
  await closeButton.tap({ trial: true });
  const { x, y } = (await closeButton.boundingBox())!;
  // An account's card is behind the dialog. If the application handled the second tap, it would open this
  // account.
  const tapAt = await createTimedTap(page, { x: x + 20, y: y + 20 });
  await tapAt(0);
  await page.waitForTimeout(250);
  await tapAt(0.3);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page).toHaveURL('/mis-cuentas');
});

test('Home page: the form for a new visit keeps its text if the org rejects the visit', async ({
  page,
  org,
}) => {
  await page.clock.install({ time: set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }) });
  await openHome(page, marta);
  const previousCount = Number((await total(page).innerText()).split(' ')[1]);
  const outlet = cards(page).filter({ hasText: 'PDV' }).first();
  await outlet.getByRole('button', { name: 'Información' }).click();
  await page.getByText('Añadir Actividad').click();
  await page.getByLabel('Descripción').fill('Llevar la carta nueva');
  for (const field of ['Fecha', 'Hora inicio']) await pickTime(page, field);
  await org.steer({ answers: [{ match: 'sobjects/Event', status: 400 }] });
  await page.getByText('Crear nueva actividad').click();
  await expect(
    page.getByText('Algo ha salido mal cuando se intentaba crear la visita'),
  ).toBeVisible();
  await button(page, 'Aceptar').click();
  await expect(page.getByLabel('Descripción')).toHaveValue('Llevar la carta nueva');
  await org.steer({ answers: [] });
  await page.getByText('Crear nueva actividad').click();
  await expect(page.getByText('Visita creada correctamente')).toBeVisible();
  const visit = (await org.records('Event')).at(-1)!;
  expect(visit['Description']).toBe('Llevar la carta nueva');
  await expect(total(page)).toHaveText(`Total: ${previousCount + 1}`);
});

test('Home page: opens a page of the org that merges the accounts that the user has marked as duplicates', async ({
  page,
}) => {
  await openHome(page);
  await tab(page, 'Mis distribuidores').click();
  const merge = () => page.locator('ion-toolbar').getByText('Deduplicar').click();
  await mark(page, 0);
  await merge();
  await expect(page.getByText('Tienes que seleccionar al menos 2 cuentas')).toBeVisible();
  await mark(page, 1);
  await mark(page, 2);
  await expect(marked(page)).toHaveCount(3);

  await merge();
  await page
    .getByRole('button', { name: /^Eliminar/ })
    .nth(1)
    .click();
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.locator('page-add-deduplicado-modal ion-button').click(),
  ]);
  expect(popup.url()).toMatch(/\/links\/deduplicados\?id1=001\w+&id2=001\w+$/);
  await expect(marked(page)).toHaveCount(0);
});

test('Home page: taking over an account on the tab "Ver todo" adds it to the tab "Mis Clientes", even if the org responds late, and changes nothing else there', async ({
  page,
  org,
}) => {
  await signIn(page, luis.username, luis.password);
  await tab(page, 'Mis Clientes').click();
  await expect(total(page)).toHaveText('Total: 151');
  await org.steer({ answers: [{ match: 'verTodo', hold: true }] });
  await tab(page, 'Ver todo').click();
  // The search field can be used while the accounts are being downloaded.
  await expect(total(page)).toHaveText('Total: –');
  await page.getByRole('searchbox').fill('bar');
  await org.release();
  await expect(total(page)).toHaveText('Total: 21');
  await org.steer({ answers: [{ match: 'FROM Account', hold: true }] });
  await page.locator('app-perimeter-card').nth(2).getByText('Km Cero').click();
  await tab(page, 'Mis Clientes').click();
  await expect(total(page)).toHaveText('Total: 151');
  for (const index of [0, 1]) await mark(page, index);
  await org.release();
  await expect(total(page)).toHaveText('Total: 152');
  await expect(marked(page)).toHaveCount(2);
});

test('Home page: the tab "Ver todo" lists accounts that aren\'t assigned to the user, and the user can take them over', async ({
  page,
  org,
}) => {
  await openHome(page, marta);
  await tab(page, 'Ver todo').click();
  const rows = page.locator('app-perimeter-card');
  await expect(rows).toHaveCount(10);
  const previousCount = Number((await total(page).innerText()).split(' ')[1]);
  const name = await rows.nth(2).locator('strong').innerText();

  const message = 'La cuenta está en auditoría';
  await org.steer({ answers: [{ match: 'sobjects/Account', status: 400, body: [{ message }] }] });
  await rows.nth(2).locator('button').click();
  await expect(page.getByText('Algo ha salido mal durante la modificacion')).toContainText(message);
  await expect(rows.nth(2).locator('button')).toHaveAttribute('aria-checked', 'false');

  await org.steer({ answers: [] });
  await rows.nth(2).locator('button').click();
  await expect(total(page)).toHaveText(`Total: ${previousCount - 1}`);
  const addedAccount = (await org.records('Account')).find((account) => account['Name'] === name);
  expect(addedAccount).toMatchObject({ KX_fld_desarrollo__c: true });
  // The row of the added account stays in the list. Otherwise the next account would move up, and a second
  // tap would add it by mistake.
  await expect(rows.nth(2)).toContainText(name);
  await expect(rows.nth(2)).toContainText('Añadida');
  await expect(rows.nth(2).locator('button')).toBeDisabled();
  const search = page.getByRole('searchbox');
  await search.fill(String(addedAccount!['KX_fld_id__c']));
  await expect(page.getByText('No hay cuentas que coincidan.')).toBeVisible();
  await search.fill('');
  await expect(total(page)).toHaveText(`Total: ${previousCount - 1}`);

  await tab(page, 'Mis Clientes').click();
  await search.fill(String(addedAccount!['KX_fld_id__c']));
  await expect(cards(page)).toHaveCount(1);
  await search.fill('');
  await expect(cards(page)).toHaveCount(10);

  // Simulate more than 20,000 accounts on the tab "Ver todo". Velmo then only downloads those that match a
  // filter.
  const records = [{ expr0: 20_001 }];
  await org.steer({
    answers: [{ match: 'count(Id)', body: { totalSize: 1, done: true, records } }],
  });
  await tab(page, 'Ver todo').click();
  await expect(page.getByText('Debido a la cantidad de Puntos de Ventas')).toBeVisible();
  await page.getByText('Descargar', { exact: true }).click();
  await page.getByLabel('Código Postal').fill('28013');
  await page.locator('filtrar-accounts-home').getByText('Filtrar', { exact: true }).last().click();
  await expect(rows.first()).toContainText('28013 Madrid');
  const filteredTotal = await total(page).innerText();
  await search.fill('madrid');
  await expect(rows.first()).toContainText('28013 Madrid');
  await expect(total(page)).toHaveText(filteredTotal);
});
