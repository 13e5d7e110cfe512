import type { Page } from '@playwright/test';
import { findChromium } from '../tools/chromium.mjs';
import { expect, signIn, test } from './fixtures';
import { startSupportRequest, openSupport } from './saves/external-tickets';
import { ana, count } from './saves/save';

/**
 * Turns on the browser's popup blocker, which Playwright disables. It prevents the application from opening a
 * window if the last tap was more than five seconds ago.
 */
test.use({
  launchOptions: {
    executablePath: findChromium(),
    ignoreDefaultArgs: ['--disable-popup-blocking'],
  },
});
const responseDelay = 6000;

const popupOpenedBy = async (page: Page, tap: () => Promise<void>) => {
  const [popup] = await Promise.all([page.waitForEvent('popup'), tap()]);
  return popup;
};
/**
 * Waits for a fixed time until the delayed response has arrived. Looking for texts on the page would count as
 * a tap for the browser, so it would not block the window.
 */
const waitForLateResponse = (page: Page) => page.waitForTimeout(responseDelay + 1500);
const question = (page: Page) =>
  page.locator('ion-alert').filter({ hasText: 'El navegador ha bloqueado la ventana' });
const answerQuestion = async (page: Page, choice: 'Abrir' | 'Cancelar') => {
  await question(page).getByText(choice, { exact: true }).click();
  await expect(question(page)).toHaveCount(0);
};

test('Support: if the browser blocks the window of an external ticket because of a late response, another tap opens it without creating a second ticket', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await openSupport(page);
  const previousCount = await count('Case')(org);
  await org.steer({ answers: [{ match: 'FileToCase', delay: responseDelay }] });
  await startSupportRequest(page, 'Peticiones QDK');
  await waitForLateResponse(page);
  await answerQuestion(page, 'Cancelar');

  // The ticket exists already, so its window opens immediately.
  const popup = await popupOpenedBy(page, () => startSupportRequest(page, 'Peticiones QDK'));
  expect(popup.url()).toContain('crearTicketQDK');
  expect(await count('Case')(org)).toBe(previousCount + 1);
});

test('Links: if the browser blocks the window of a link because of a slow server, another tap opens it', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Links', exact: true }).click();
  await org.steer({ answers: [{ match: '/links/workflow', delay: responseDelay, times: 1 }] });
  await page.getByRole('button', { name: 'WORKFLOW' }).click();
  await waitForLateResponse(page);
  const popup = await popupOpenedBy(page, () => answerQuestion(page, 'Abrir'));
  expect(popup.url()).toContain('workflow');
  await expect(question(page)).toHaveCount(0);
});
