import type { Page } from '@playwright/test';
import { findChromium } from '../tools/chromium.mjs';
import { expect, signIn, test } from './fixtures';
import { begin, openSupport } from './saves/outside-tickets';
import { ana, count } from './saves/save';

/** As a browser is from the start: it opens no window five seconds after a tap. */
test.use({
  launchOptions: {
    executablePath: findChromium(),
    ignoreDefaultArgs: ['--disable-popup-blocking'],
  },
});
const late = 6000;

const opened = async (page: Page, tap: () => Promise<void>) => {
  const [popup] = await Promise.all([page.waitForEvent('popup'), tap()]);
  return popup;
};
/** Until the answer has come. The test looks at nothing meanwhile: the browser would take that for a tap. */
const wait = (page: Page) => page.waitForTimeout(late + 1500);
const question = (page: Page) =>
  page.locator('ion-alert').filter({ hasText: 'El navegador ha bloqueado la ventana' });
const answer = async (page: Page, choice: 'Abrir' | 'Cancelar') => {
  await question(page).getByText(choice, { exact: true }).click();
  await expect(question(page)).toHaveCount(0);
};

test('a ticket that was noted late opens with another tap, and is not made again', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupport(page);
  const before = await count('Case')(org);
  await org.steer({ answers: [{ match: 'FileToCase', delay: late }] });
  await begin(page, 'Peticiones QDK');
  await wait(page);
  await answer(page, 'Cancelar');

  // Nothing is left to wait for.
  const popup = await opened(page, () => begin(page, 'Peticiones QDK'));
  expect(popup.url()).toContain('crearTicketQDK');
  expect(await count('Case')(org)).toBe(before + 1);
});

test('a link whose server thinks for long opens with another tap', async ({ page, org }) => {
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Links', exact: true }).click();
  await org.steer({ answers: [{ match: '/links/workflow', delay: late, times: 1 }] });
  await page.getByRole('button', { name: 'WORKFLOW' }).click();
  await wait(page);
  const popup = await opened(page, () => answer(page, 'Abrir'));
  expect(popup.url()).toContain('workflow');
  await expect(question(page)).toHaveCount(0);
});
