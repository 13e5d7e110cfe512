import type { Page } from '@playwright/test';
import { dragByMouse, openNextWeek, slotPoint, grabPoint } from './calendar';
import { expect, go, signIn, test } from './fixtures';
import { confirmDrop } from './saves/accounts-and-agenda';
import { ana, luis, marta } from './saves/save';

const cards = (page: Page) => page.locator('app-alert-card');
const total = (page: Page) => page.locator('app-alertas2').getByText('Total:');
const badge = (page: Page) => page.locator('page-alertas2 ion-title b');
const tab = (page: Page, name: string) => page.locator('app-alertas2').getByRole('tab', { name });

test('Alerts: the list keeps its search text, open details and scroll position while the user looks at an account, and an error message on another page names the list', async ({
  page,
  org,
}) => {
  const pendingAlerts = (await org.records('Velmo_obj_alertas__c')).filter(
    (alert) =>
      String(alert['Velmo_fld_notificacion__c']).includes('Campana') &&
      alert['Velmo_fld_alertaActiva__c'],
  );
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Alertas' }).click();
  await expect(badge(page)).toHaveText(`${pendingAlerts.length}`);
  await expect(tab(page, 'Aperturas')).toHaveAttribute('aria-selected', 'true');
  await tab(page, 'Acuerdos económicos').click();
  const agreements = pendingAlerts.filter((alert) =>
    /^2\d$/.test(String(alert['Velmo_fld_tipo__c'])),
  );
  await expect(total(page)).toHaveText(`Total: ${agreements.length}`);

  const search = page.locator('app-alertas2').getByRole('searchbox');
  await search.fill('distribuciones');
  await expect(total(page)).not.toHaveText(`Total: ${agreements.length}`);
  const matchingTotal = await total(page).textContent();
  const list = page.locator('app-alertas2 .list');
  await list.evaluate((element) => element.scrollTo(0, 500));
  const card = cards(page).nth(4);
  await card.getByRole('button', { name: 'Más Info' }).click();
  await expect(card.locator('.details')).toBeVisible();
  const scrollPosition = await list.evaluate(({ scrollTop }) => scrollTop);
  expect(scrollPosition).toBeGreaterThan(0);

  await card.locator('.name').click();
  await expect(page).toHaveURL(/account-detail/);
  await page.goBack();
  await expect(card.locator('.details')).toBeVisible();
  await expect(search).toHaveValue('distribuciones');
  await expect(total(page)).toHaveText(matchingTotal!);
  expect(await list.evaluate(({ scrollTop }) => scrollTop)).toBe(scrollPosition);

  await expect(page.locator('page-account-details')).toHaveCount(0);
  await org.steer({ answers: [{ match: 'PATCH', hold: true, status: 400 }] });
  await card.getByRole('button', { name: 'Alerta Revisada' }).click();
  await page.getByRole('button', { name: 'Volver' }).dblclick();
  await expect(page).toHaveURL(/mis-cuentas/);
  await org.release();
  await expect(page.locator('ion-toast')).toContainText('Notificaciones');
});

test('Alerts: a list that is opened from a visit shows only the alerts of the visited point of sale', async ({
  page,
  org,
}) => {
  const alerts = await org.records('Velmo_obj_alertas__c');
  const outletsWithAlerts = new Set(
    alerts
      .filter(
        (alert) =>
          alert['Velmo_fld_notificacion__c'] === 'Campana' && alert['Velmo_fld_alertaActiva__c'],
      )
      .map((alert) => alert['Velmo_fld_pdv__c']),
  );
  const visit = (await org.records('Event')).find(
    (event) =>
      event['Velmo_fld_estado__c'] === '1' && outletsWithAlerts.has(event['Velmo_fld_cuenta__c']),
  )!;
  const account = (await org.records('Account')).find(
    ({ Id }) => Id === visit['Velmo_fld_cuenta__c'],
  )!;
  await signIn(page, ana.username, ana.password);
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await go(page, `/activity-details;id=${String(visit['Id'])}`);
  await page.locator('page-activity-details ion-button', { hasText: 'Alertas' }).click();
  await expect(cards(page).first()).toBeVisible();
  for (const name of await cards(page).locator('.name').allInnerTexts())
    expect(name).toBe(account['Name']);
});

test('Alerts: after the user has planned a visit for an alert, the list first shows the alert as done and then removes it', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Alertas' }).click();
  await tab(page, 'Fidelización').click();
  await expect(cards(page).first()).toContainText('Riesgo de fuga');
  const previousCount = Number(await badge(page).textContent());
  const list = cards(page).locator('article');
  const accountName = (await list.first().locator('.name').textContent())!;

  await openNextWeek(page);
  const reminder = page.locator('.card-to-drag').filter({ hasText: accountName }).first();
  await page.getByRole('button', { name: 'Siguiente', exact: true }).click();
  await expect(reminder).toBeVisible();
  await dragByMouse(page, await grabPoint(reminder), await slotPoint(page, 1, '09:10'));
  await confirmDrop(page);
  await expect(page.getByText('La visita se ha creado correctamente')).toBeVisible();
  await page.goBack();
  await expect(list.first()).toHaveClass(/done/);
  await expect(badge(page)).toHaveText(`${previousCount - 1}`);
  await expect(list.first().locator('.name')).not.toHaveText(accountName);
});

for (const user of [luis, marta])
  test(`Alerts: ${user.name} (${user.profile}) only sees alerts about the opening of new bars`, async ({
    page,
  }) => {
    await signIn(page, user.username, user.password);
    const bell = page.getByRole('button', { name: 'Alertas' });
    const alertCount = await bell.locator('b').textContent();
    await expect(bell).toHaveAccessibleName(`Alertas: ${alertCount}`);
    await bell.click();
    await expect(badge(page)).toHaveText(alertCount!);
    await expect(cards(page).first()).toContainText('Apertura en la zona');
    // The alerts of this user all belong to one category, so there are no tabs for categories.
    await expect(page.locator('app-alertas2').getByRole('tab')).toHaveCount(0);
    await expect(total(page)).toHaveText(`Total: ${await badge(page).textContent()}`);
  });
