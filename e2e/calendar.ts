import type { Locator, Page } from '@playwright/test';
import { expect, createTouchSender, go, type Point } from './fixtures';

/**
 * Opens next week in the agenda. All visits of next week are still planned, so tests can change them. On a
 * weekend, the agenda already opens with next week. Ana's office work and meetings exist only in the current
 * week.
 */
export async function openNextWeek(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Agenda', exact: true }).click();
  const isNextWeekShown = await dayCell(page, 0).evaluate(
    ({ dataset }) => new Date(`${dataset['date']}T00:00`) > new Date(),
  );
  if (!isNextWeekShown) await page.getByRole('button', { name: 'Semana siguiente' }).click();
  // Wait for the end of the page transition, because tests tap and drag at fixed points.
  await page.waitForTimeout(600);
}

/** Returns the column of a weekday in the agenda, from 0 for Monday to 4 for Friday. */
export const dayCell = (page: Page, weekday: number) =>
  page.locator('[role=gridcell][data-date]').nth(weekday);

/**
 * Returns the point on the screen at which the agenda shows a weekday and a time, such as Monday at "08:30".
 * Tests tap there, or drag a visit to it.
 */
export async function slotPoint(page: Page, weekday: number, hour: string) {
  const line = page.locator(`[data-time="${hour}:00"]`).last();
  await line.scrollIntoViewIfNeeded();
  const column = (await dayCell(page, weekday).boundingBox())!;
  const { y, height } = (await line.boundingBox())!;
  return { x: column.x + column.width / 2, y: y + height / 2 };
}

/** Returns the point at which tests grab an element to drag it: near its top, in the middle of its width. */
export const grabPoint = async (element: Locator) => {
  let box: Awaited<ReturnType<Locator['boundingBox']>> = null;
  // Wait, because the element has no position while the calendar redraws it.
  await expect.poll(async () => (box = await element.boundingBox())).not.toBeNull();
  const { x, y, width } = box!;
  return { x: x + width / 2, y: y + 4 };
};

export async function dragByMouse(page: Page, from: Point, to: Point): Promise<void> {
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move((from.x + to.x) / 2, (from.y + to.y) / 2, { steps: 5 });
  await page.mouse.move(to.x, to.y, { steps: 5 });
  await page.mouse.up();
}

/**
 * Drags an element with a finger. Starts with a long press, because otherwise the page would scroll. With
 * "touchCancel", the tablet ends the drag, for example because of a call.
 */
export async function dragByFinger(
  page: Page,
  from: Point,
  to: Point,
  end: 'touchEnd' | 'touchCancel' = 'touchEnd',
): Promise<void> {
  const touch = await createTouchSender(page);
  await touch('touchStart', from);
  await page.waitForTimeout(600);
  for (let step = 1; step <= 5; step++)
    await touch('touchMove', {
      x: from.x + ((to.x - from.x) * step) / 5,
      y: from.y + ((to.y - from.y) * step) / 5,
    });
  await touch(end);
}

/**
 * Converts a weekday of the displayed week and an hour on the tablet's clock to a time in the org's format.
 */
export const toOrgTime = (page: Page, weekday: number, hour: string) =>
  dayCell(page, weekday).evaluate(
    ({ dataset }, hour) =>
      new Date(`${dataset['date']}T${hour}`).toISOString().replace('Z', '+0000'),
    hour,
  );
export const agendaItems = (page: Page, text: string) =>
  page.locator('.agenda-item').filter({ hasText: text });

/** Opens the first of next week's visits that has the given name, such as "Visita PdV". */
export async function openVisit(page: Page, name = 'Visita PdV'): Promise<void> {
  await openNextWeek(page);
  await agendaItems(page, name).first().click();
  await expect(page.locator('page-activity-details')).toBeVisible();
}

/**
 * Opens a planned visit on the page that normally shows past visits. Users get to this page from the visit
 * history of an account.
 */
export async function openPastVisit(page: Page, name?: string): Promise<void> {
  await openVisit(page, name);
  await go(page, page.url().replace('activity-details', 'account-historico-detalle'));
  await expect(page.locator('page-activity-details')).toBeHidden();
}
