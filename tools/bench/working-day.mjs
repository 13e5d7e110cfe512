/**
 * Tasks of a sales manager that the benchmark measures. Each function returns how long the user waits, in
 * milliseconds.
 */

const button = (page, name) => page.getByRole('button', { name, exact: true });
const waitUntilGone = (locator) => locator.first().waitFor({ state: 'detached' });
/** Returns the text of an element. Playwright runs this function in the browser. */
const textOf = (selector) => document.querySelector(selector)?.textContent ?? '';

/**
 * Signs in, and waits for the first account on the home page. Also returns the requests that the application
 * has sent to the org.
 */
export async function signIn(tablet, { username, password }) {
  const { page } = tablet;
  await page.goto('/', { waitUntil: 'networkidle' });
  await page.getByLabel('Nombre de usuario').fill(username);
  await page.getByLabel('Contraseña').fill(password);
  const requests = [];
  page.on('request', (request) => {
    const [url, method, headers] = [request.url(), request.method(), request.headers()];
    if (url.includes('/services/'))
      requests.push([url, { method, headers, body: request.postData() ?? undefined }]);
  });
  const time = await tablet.time(
    () => page.getByRole('button', { name: 'Login' }).click(),
    () => !!document.querySelector('app-account-card'),
  );
  return { time, requests: [...requests] };
}

/**
 * Measures the downloads alone: sends the requests of a sign-in again, without the application, and only
 * parses the responses. Also returns their total size.
 */
export async function download({ page }, requests) {
  await page.goto('/assets/i18n/es.json');
  return page.evaluate(async (requests) => {
    const start = performance.now();
    const sizes = await Promise.all(
      requests.map(async ([url, request]) => {
        const text = await (await fetch(url, request)).text();
        JSON.parse(text);
        return text.length;
      }),
    );
    return { time: performance.now() - start, size: sizes.reduce((sum, size) => sum + size) };
  }, requests);
}

/** Searches, filters and sorts all of the user's points of sale, and opens some of them. */
export async function findAccounts(tablet) {
  const { page } = tablet;
  const total = 'page-new-home .bar b';
  const untilTotalChanges = async (act) =>
    tablet.time(
      act,
      ([total, previousText]) => document.querySelector(total).textContent !== previousText,
      [total, await page.evaluate(textOf, total)],
    );
  await untilTotalChanges(() => page.getByRole('tab', { name: 'Mis clientes' }).click());

  const search = page.getByRole('searchbox');
  const letter = await tablet.medianTime('fmtzv', async (key) => {
    const time = await untilTotalChanges(() => search.press(key));
    await untilTotalChanges(() => search.press('Backspace'));
    return time;
  });

  const form = page.locator('filtrar-cuentas-modal');
  const apply = () => form.getByText('Filtrar', { exact: true }).click();
  const filter = await tablet.medianTime(['Getafe', 'Madrid', 'Alcorcón', ''], async (town) => {
    const openingTime = await tablet.time(
      () => button(page, 'Filtrar').first().click(),
      () => !!document.querySelector('filtrar-cuentas-modal input'),
    );
    await form.getByLabel('Localidad').fill(town);
    const filteringTime = await untilTotalChanges(apply);
    await waitUntilGone(form);
    return openingTime + filteringTime;
  });

  const first = 'page-new-home app-account-card .name';
  const sortBy = async (order) => {
    await page.getByLabel('Ordenar por').click();
    const time = await tablet.time(
      () => page.getByRole('option', { name: order }).click(),
      ([first, previousText]) => document.querySelector(first).textContent !== previousText,
      [first, await page.evaluate(textOf, first)],
    );
    await waitUntilGone(page.getByRole('option'));
    return time;
  };
  const sort = await tablet.medianTime([1, 2, 3], async () => {
    await sortBy('Tasa de Fuga');
    return sortBy('Nombre PDV');
  });

  const cards = page.locator('page-new-home app-account-card');
  const account = await tablet.medianTime([0, 1, 2, 3, 4], async (index) => {
    const time = await tablet.time(
      () => cards.nth(index).locator('.name button').click(),
      // The account page shows the heading "AÑO" with a number as soon as the account's figures are loaded.
      () => /AÑO \([1-9]/.test(document.querySelector('vision-360')?.textContent),
    );
    await waitUntilGone(page.locator('ion-loading'));
    await page.goBack();
    await waitUntilGone(page.locator('page-account-details'));
    return time;
  });
  return { letter, filter, sort, account };
}

/** Opens the list of alerts several times. */
export async function readAlerts(tablet) {
  const { page } = tablet;
  return tablet.medianTime([1, 2, 3, 4, 5], async () => {
    const time = await tablet.time(
      () => page.getByRole('button', { name: 'Alertas' }).first().click(),
      () => !!document.querySelector('app-alert-card'),
    );
    await page.goBack();
    await waitUntilGone(page.locator('page-alertas2'));
    return time;
  });
}

/** Switches between weeks in the agenda, and opens visits. */
export async function planWeek(tablet) {
  const { page } = tablet;
  const grid = 'app-agenda-calendar [role=grid]';
  const visits = page.locator('.agenda-item');
  await button(page, 'Agenda').click();
  await visits.first().waitFor();
  const [next, previous] = ['Semana siguiente', 'Semana anterior'];
  const week = await tablet.medianTime([next, previous, next, previous, next], async (name) =>
    tablet.time(
      () => button(page, name).click(),
      ([grid, previousText]) =>
        !!document.querySelector('.agenda-item') &&
        document.querySelector(grid).textContent !== previousText,
      [grid, await page.evaluate(textOf, grid)],
    ),
  );
  const visit = await tablet.medianTime([0, 1, 2, 1, 0], async (index) => {
    // Wait until the agenda has finished opening.
    await page.waitForTimeout(1000);
    const time = await tablet.time(
      () => visits.nth(index).click(),
      () => !!document.querySelector('ion-router-outlet > :last-child:not(page-schedule)'),
    );
    await page.goBack();
    await visits.first().waitFor();
    return time;
  });
  return { week, visit };
}
