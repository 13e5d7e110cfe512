import { expect, test as base, type BrowserContext, type Page } from '@playwright/test';
import { OrgClient } from '../org/client';
import { demoUsers } from '../org/data/organisation';
import { OrgServer } from '../org/server';
import { shiftClock } from '../tools/test-clock';

interface Fixtures {
  org: OrgClient;
  snapshot: boolean;
  /** Opens an empty page on another simulated tablet. */
  takeTablet: () => Promise<Page>;
}

/** Sets the tablet's clock to the time of the tests, and turns off features that only disturb them. */
export async function prepare(tablet: BrowserContext, { snapshot = false } = {}): Promise<void> {
  const slowdown = Number(process.env['SLOW_TABLET']);
  if (slowdown) tablet.on('page', (page) => void slowDown(page, slowdown));
  await tablet.addInitScript(shiftClock, globalThis.clockOffset ?? 0);
  await tablet.addInitScript((hasSnapshot) => {
    if (!hasSnapshot) Reflect.deleteProperty(globalThis, 'Worker');
    const style = new CSSStyleSheet();
    style.replaceSync(`
      /* The browser repaints the whole page 60 times a second while loading indicators turn. */
      ion-spinner { display: none }
      /* Let pages and dialogs appear in their place. If a button moves between "mousedown" and "mouseup", the
         browser doesn't report a click. Fingers are not affected. */
      .ion-page, .alert-wrapper, ion-modal::part(content), ion-popover::part(content) {
        transform: none !important;
      }
    `);
    document.adoptedStyleSheets.push(style);
  }, snapshot);
}

/** Slows the page down by the given factor. */
async function slowDown(page: Page, rate: number): Promise<void> {
  try {
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate });
  } catch {
    // The test has already closed the page.
  }
}

/**
 * Playwright's `test`, extended by a simulated org. Each worker starts its own server, which also serves the
 * built application. Each test starts with fresh demo data.
 */
export const test = base.extend<Fixtures, { server: OrgServer }>({
  /**
   * Whether the application writes a copy of the sign-in download to a database file. Off by default, because
   * this takes as long as the sign-in itself.
   */
  snapshot: [false, { option: true }],
  server: [
    // eslint-disable-next-line no-empty-pattern -- Playwright requires an object pattern here
    async ({}, use) => {
      const server = await OrgServer.start({ app: 'dist/app' });
      await use(server);
      await server.stop();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ server }, use) => use(server.origin),
  org: [
    async ({ server }, use) => {
      const org = new OrgClient(server);
      await org.steer({ data: 'demo' });
      await use(org);
    },
    { auto: true },
  ],
  context: async ({ context, snapshot }, use) => {
    await prepare(context, { snapshot });
    await use(context);
  },
  takeTablet: async ({ browser }, use) => {
    const tablets: BrowserContext[] = [];
    await use(async () => {
      const tablet = await browser.newContext();
      tablets.push(tablet);
      await prepare(tablet);
      return tablet.newPage();
    });
    await Promise.all(tablets.map((tablet) => tablet.close()));
  },
  page: async ({ page, org }, use) => {
    const consoleErrors: string[] = [];
    page.on('console', (message) => {
      if (/Content Security Policy|es\.json has no text/.test(message.text()))
        consoleErrors.push(message.text());
    });
    if (process.env['SECOND_USER']) await useAsLuis(page, org);
    await use(page);
    expect(consoleErrors).toEqual([]);
  },
});

export { expect } from '@playwright/test';

export async function signIn(page: Page, username: string, password: string): Promise<void> {
  if (!page.url().endsWith('/login')) await page.goto('/');
  await page.getByLabel('Nombre de usuario').fill(username);
  await page.getByLabel('Contraseña').fill(password);
  await page.getByRole('button', { name: 'Login' }).click();
}

export async function signOut(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
  await page.getByRole('button', { name: 'Aceptar', exact: true }).click();
  await expect(page).toHaveURL('/login');
}

/**
 * Signs Luis in, opens the agenda and signs him out again, so that the test runs as the tablet's second user.
 */
async function useAsLuis(page: Page, org: OrgClient): Promise<void> {
  const [, luis] = demoUsers;
  await signIn(page, luis.username, luis.password);
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  await page.locator('.agenda-item').first().waitFor();
  await signOut(page);
  await org.clearRequests();
}

/** Opens a page of the application by its address, without loading the application again. */
export const go = (page: Page, path: string) =>
  page.evaluate((location) => {
    history.pushState(null, '', location);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);

/** Enlarges all text to 130 %, as users can do in the tablet's settings. The test needs `isMobile: true`. */
export const enlargeText = (page: Page) =>
  page.addInitScript(() => {
    const style = new CSSStyleSheet();
    style.replaceSync('body { text-size-adjust: 130% !important }');
    document.adoptedStyleSheets.push(style);
  });

/** Simulates the back button of an Android tablet, because browsers don't have one. */
export const tapBack = (page: Page) =>
  page.evaluate(() => {
    const handlers: [priority: number, handler: (next: () => void) => void][] = [];
    const register = (...handler: (typeof handlers)[number]) => handlers.push(handler);
    document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
    handlers.sort(([a], [b]) => b - a);
    const next = () => handlers.shift()?.[1](next);
    next();
  });

/**
 * Waits until the page has been redrawn after a tap. Otherwise, a test could tap again faster than any user.
 */
export const waitForRedraw = (page: Page) =>
  page.evaluate(
    () => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))),
  );

/** Opens the drop-down list of a field, and selects an option. */
export async function choose(page: Page, field: string | RegExp, option: string): Promise<void> {
  await page.getByLabel(field).click();
  await page.getByRole('option', { name: option }).click();
  await expect(page.getByRole('option')).toHaveCount(0);
}

/** Opens the list of a field that allows several choices, and selects the given options. */
export async function selectOptions(
  page: Page,
  field: string,
  ...options: string[]
): Promise<void> {
  const list = page.locator('ion-alert');
  await page.getByLabel(field).click();
  for (const option of options) await list.getByText(option).click();
  await list.getByText('Aceptar').click();
  await expect(list).toHaveCount(0);
}

/**
 * Confirms the dialog that contains the message, and waits until it has closed. Another dialog may follow.
 */
export async function accept(page: Page, message: string): Promise<void> {
  const alert = page.locator('ion-alert').filter({ hasText: message });
  await alert.getByText('Aceptar', { exact: true }).click();
  await expect(alert).toHaveCount(0);
}

/** Saves a form on the page of a visit, and closes the dialog that confirms the save. */
export async function saveForm(page: Page): Promise<void> {
  await page.getByText('Guardar', { exact: true }).click();
  await accept(page, '');
}

/**
 * Opens the date or time picker of a field, and accepts the value that it suggests. `form` is the selector of
 * the dialog or form that contains the field.
 */
export async function pickTime(page: Page, field: string, form = 'ion-modal'): Promise<void> {
  const picker = page.locator('ion-datetime');
  // On a busy machine, the first tap may have no effect. Tap again, as a user would.
  await expect(async () => {
    if (!(await picker.isVisible())) await page.locator(form).getByLabel(field).click();
    await expect(picker).toBeVisible({ timeout: 5000 });
  }).toPass();
  await picker.getByText('Aceptar', { exact: true }).click();
  await expect(picker).toHaveCount(0);
}

export interface Point {
  x: number;
  y: number;
}

export async function createTouchSender(page: Page) {
  const session = await page.context().newCDPSession(page);
  return (
    type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel',
    point?: Point,
    timestamp?: number,
  ) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: point ? [point] : [],
      timestamp,
    });
}

/**
 * Returns a function that taps at the given point. Its parameter is the time that the browser reports for the
 * tap, in seconds from now. The application recognizes double taps by these times, so tests can simulate a
 * double tap even on a slow machine.
 */
export async function createTimedTap(page: Page, point: Point) {
  const touch = await createTouchSender(page);
  // Use the real time, even if `NOW` has changed the clock of the tests, because the browser does so too.
  const start = (Date.now() - (globalThis.clockOffset ?? 0)) / 1000;
  return async (seconds: number) => {
    await touch('touchStart', point, start + seconds);
    await touch('touchEnd', undefined, start + seconds);
    await page.waitForTimeout(50);
  };
}
