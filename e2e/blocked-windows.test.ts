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
 * Waits for a fixed time, in which the delayed response arrives. Doesn't look for texts on the page instead,
 * because the browser would count this as a tap and would not block the new window.
 */
const waitForLateResponse = (page: Page) => page.waitForTimeout(responseDelay + 1500);
const question = (page: Page) =>
  page.locator('ion-alert').filter({ hasText: 'El navegador ha bloqueado la ventana' });
const answerQuestion = async (page: Page, choice: 'Abrir' | 'Cancelar') => {
  await question(page).getByText(choice, { exact: true }).click();
  await expect(question(page)).toHaveCount(0);
};

test('Support: if the org responds so late that the browser blocks the window of an external ticket system, another tap opens the window without creating a second support request', async ({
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

  // The org already has the support request, so the window of the ticket system opens immediately.
  const popup = await popupOpenedBy(page, () => startSupportRequest(page, 'Peticiones QDK'));
  expect(popup.url()).toContain('crearTicketQDK');
  expect(await count('Case')(org)).toBe(previousCount + 1);
});

test('Links: if another system responds so late that the browser blocks its window, another tap opens the window', async ({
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
