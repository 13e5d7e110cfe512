import { set, setISODay } from 'date-fns';
import { demoUsers } from '../org/data/organisation';
import { openVisit } from './calendar';
import { expect, signIn, test } from './fixtures';

const luis = demoUsers[1];

test('Action plans: creating a plan during a meeting leads back to the agenda, from which the user has opened the meeting', async ({
  page,
  org,
}) => {
  await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
  await signIn(page, luis.username, luis.password);
  await openVisit(page, 'Reunión de Cierre');
  const visitId = page.url().match(/id=(\w+)/)![1];
  await page.getByRole('button', { name: 'Añadir plan' }).click();
  await page.locator('ion-alert').getByText('Aceptar').click();
  await page.getByLabel('Objetivo (nº con decimales)').fill('12,5');
  await page.getByText('Guardar', { exact: true }).last().dblclick();
  await expect(page).toHaveURL('/agenda');
  await expect(page.locator('page-account-action-plan-details')).toHaveCount(0);
  expect((await org.records('Velmo_obj_planDeAccion__c')).at(-1)).toMatchObject({
    Velmo_fld_idVisita__c: visitId,
    Velmo_fld_objetivo__c: 12.5,
  });
});
