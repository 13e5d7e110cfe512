import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { openVisit } from './calendar';
import { accept, expect, signIn, tapBack, test } from './fixtures';

const objectivePath = 'sobjects/Velmo_obj_objetivos__c';
const refusal = { status: 400, body: [{ message: 'No' }] };
const panel = (page: Page) => page.locator('app-objectives-panel');
const saveButton = (page: Page) => panel(page).getByText('Guardar', { exact: true });

test.beforeEach(async ({ page }) => {
  await signIn(page, demoUsers[0].username, demoUsers[0].password);
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await openVisit(page);
});

test('Objectives panel: saves several new objectives, and a retry sends only the objectives that the org has rejected', async ({
  page,
  org,
}) => {
  const cards = page.locator('app-objetivos-resultados li');
  const readObjectives = () => org.records('Velmo_obj_objetivos__c');
  const [cardCount, previousCount] = [await cards.count(), (await readObjectives()).length];
  await page.getByText('Añadir objetivo').click();
  await saveButton(page).click();
  await accept(page, 'Debe seleccionar un objetivo.');

  await panel(page).getByText('Surtido', { exact: true }).click();
  for (const name of ['Recuperar un grifo', 'Surtido de barril'])
    await panel(page).getByText(name).click();
  await org.clearRequests();
  await org.steer({
    answers: [{ match: `POST /services/data/v53.0/${objectivePath}`, ...refusal, times: 1 }],
  });
  await saveButton(page).dblclick();
  await expect(page.getByText('Error en la peticion para guardar el objetivo')).toBeVisible();
  await expect(panel(page).getByRole('checkbox', { checked: true })).toHaveCount(1);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await saveButton(page).dblclick();
  await expect(cards).toHaveCount(cardCount + 2);
  await expect(saveButton(page)).toHaveCount(0);

  expect(await readObjectives()).toHaveLength(previousCount + 2);
  const postRequests = (await org.requests()).filter(({ method }) => method === 'POST');
  const keys = postRequests.map(
    ({ body }) => (body as Record<string, string>)['Velmo_fld_idVelmo__c'],
  );
  expect([keys.length, new Set(keys).size]).toEqual([3, 2]);
});

test('Objectives panel: if the org rejects a comment after the user has closed the panel, the comment is still there when the panel opens again', async ({
  page,
  org,
}) => {
  const comment = panel(page).getByLabel('Comentario');
  await page.getByText('VER DETALLE').first().click();
  await org.steer({ answers: [{ match: 'PATCH', ...refusal }] });
  await comment.fill('A las once');
  // Wait until the panel is completely open, because it can't be closed during its animation.
  const menu = panel(page).locator('ion-menu');
  const isOpen = () =>
    menu.evaluate((element) => (element as unknown as { isOpen(): Promise<boolean> }).isOpen());
  await expect.poll(isOpen).toBe(true);
  await tapBack(page);
  await expect(comment).toHaveCount(0);
  await expect(page.getByText('Error en la peticion para guardar el comentario')).toBeVisible();
  await expect(page.locator('page-activity-details')).toBeVisible();

  await org.steer({ answers: [] });
  await page.getByText('VER DETALLE').first().click();
  await expect(comment).toHaveValue('A las once');
  await saveButton(page).click();
  await expect(page.locator('app-objetivos-resultados').getByText('A las once')).toBeVisible();
  await expect(comment).toHaveCount(0);
});
