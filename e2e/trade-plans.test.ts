import { accept, choose, expect, pickTime, signIn, test } from './fixtures';
import { ana } from './saves/save';

const todayAt = (utcHours: number) => new Date().setUTCHours(utcHours, 0, 0, 0);

test("Trade-marketing plans: the user can see budgets and create requests, but can't request installations during the hours that are blocked every day", async ({
  page,
  org,
}) => {
  await page.clock.setSystemTime(todayAt(11));
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Planes Trade Mkt' }).click();
  const openTab = (name: string) => page.getByRole('tab', { name, exact: true }).click();
  const budgets = page.locator('app-presupuesto-horeca');

  await openTab('Fidelización');
  await expect(budgets).toContainText('Aportación económica');
  await org.steer({ revokeTradeTokens: true });
  await openTab('Eventos');
  await expect(budgets).toContainText('Conciertos');
  await expect(budgets).not.toContainText('Aportación económica');
  const logins = (await org.requests()).filter(({ url }) => url.endsWith('/Login'));
  expect(logins).toHaveLength(2);

  await budgets.getByText('Nueva Solicitud Conciertos').first().click();
  const picker = page.locator('page-select-ph1-modal');
  await picker.getByRole('searchbox').fill('madroño');
  await picker.getByText('Bar Madroño').first().click();
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    picker.getByText('PH-1000').click(),
  ]);
  await popup.close();
  const drafts = (await org.records('Tapforge_solicitud')).filter(
    ({ subEstado }) => subEstado === 'Borrador',
  );
  expect(drafts).toMatchObject([{ ph1: 'PH-1000', accionTipo: 'Conciertos' }]);

  await openTab('SOLICITUDES');
  const rows = page.getByRole('table', { name: 'IMPLEMEN FROSTEL' }).locator('tbody tr');
  await expect(rows).toHaveCount(16);
  await choose(page, 'Filtrar por', 'Nombre PDV');
  await page.getByRole('textbox', { name: 'Nombre PDV' }).fill('casa');
  await expect(rows).toHaveCount(3);
  await page.getByRole('button', { name: 'Código PDV' }).click();
  await expect(rows.first()).toContainText('500079');
  await choose(page, 'Filtrar por', 'Fecha de creación');
  await pickTime(page, 'Desde', 'main');
  await expect(rows).toHaveCount(16);
  await pickTime(page, 'Hasta', 'main');
  await expect(rows).toHaveText('No hay resultados. Cambie el filtro.');
  await openTab('ACTIVACIONES');
  await openTab('RESUMEN PLANES TRADE');
  await expect(page.getByRole('table', { name: 'IMPLEMENTACIONES FROSTEL' })).toContainText(
    'No hay resultados. Cambie el filtro en «SOLICITUDES».',
  );
  await openTab('SOLICITUDES');
  await page.getByText('Borrar filtro').click();
  await expect(rows).toHaveCount(16);

  await rows.first().getByRole('button').click();
  const implementation = page.locator('page-implementacion-info');
  await expect(implementation).toContainText('Pegatina Lumbre');
  await implementation.getByRole('button', { name: 'Volver' }).click();
  await expect(rows).toHaveCount(16);

  await openTab('ACTIVACIONES');
  await openTab('PLANES NEVERAS Y VISIBILIDAD');
  const addButton = page.locator('app-promociones').getByText('Añadir implementación');
  await page.clock.setSystemTime(todayAt(2));
  await addButton.click();
  await accept(page, 'fuera del horario de corte');
  await page.clock.setSystemTime(todayAt(11));
  await addButton.click();
  await expect(page.locator('add-implementacion-modal')).toBeVisible();
});

test('Trade-marketing plans: if the installations could not be downloaded, the page says so and offers a retry', async ({
  page,
  org,
}) => {
  await org.steer({ answers: [{ match: 'FROM VELMO_obj_implementacion__c', status: 500 }] });
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Planes Trade Mkt' }).click();
  await page.getByRole('tab', { name: 'SOLICITUDES' }).click();
  const plansPage = page.locator('page-planes-trade');
  await expect(plansPage).toContainText('No se han podido descargar las implementaciones.');
  await org.steer({ answers: [] });
  await plansPage.getByText('Volver a intentarlo').click();
  await expect(plansPage.getByRole('table').locator('tbody tr')).toHaveCount(16);
});
