import { set, setISODay } from 'date-fns';
import { demoUsers } from '../org/data/organisation';
import { expect, go, pickTime, signIn, test } from './fixtures';

const [ana] = demoUsers;

test('Account page: a new visit appears in the list of visits, and pages that are opened from this list lead back to it', async ({
  page,
  org,
}) => {
  await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
  await org.steer({ records: { Event: [] } });
  await signIn(page, ana.username, ana.password);
  await page.getByRole('tab', { name: 'Mis clientes' }).click();
  await page.locator('app-account-card').first().click();
  await page.getByRole('tab', { name: 'Visitas', exact: true }).click();
  await expect(page.getByText('No tiene visitas a esta cuenta')).toBeVisible();

  await page.getByRole('button', { name: 'Añadir Actividad' }).click();
  await pickTime(page, 'Fecha');
  await pickTime(page, 'Hora inicio');
  await page.getByText('Crear nueva actividad').click();
  const visits = page.locator('page-account-historico-visita li');
  await expect(visits).toContainText(['Planificada']);
  await visits.getByText('VER NOTAS').click();
  await page.getByText('Volver', { exact: true }).click();
  await expect(visits).toBeVisible();

  await visits.getByText('VER VISITA').click();
  await page.getByText('Ver Cliente').click();
  const account = page.locator('page-account-details').last();
  await expect(account.getByRole('tab', { name: 'Visión global' })).toHaveAttribute(
    'aria-selected',
    'true',
  );
  await account.getByRole('button', { name: 'Volver' }).click();
  await page.getByText('Volver', { exact: true }).click();
  await expect(page.locator('page-account-historico-detalle')).toHaveCount(0);
  await expect(visits).toBeVisible();

  const [{ Id }] = await org.records('Event');
  await go(page, `/activity-details;id=${Id}`);
  await page.getByRole('tab', { name: 'Histórico de visitas' }).click();
  const latest = page.locator('page-account-visits li');
  for (const [button, expectedText] of [
    ['VER VISITA', 'Objetivos y resultados'],
    ['VER NOTAS', 'La visita no tiene notas'],
    ['VER VISITA', 'Objetivos y resultados'],
  ]) {
    await latest.getByText(button).click();
    await expect(page.getByText(expectedText)).toBeVisible();
    await page.getByText('Volver', { exact: true }).click();
    await expect(latest).toBeVisible();
  }
});
