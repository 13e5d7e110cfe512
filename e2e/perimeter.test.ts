import { demoUsers } from '../org/data/organisation';
import { agendaItems, openNextWeek } from './calendar';
import { accept, choose, expect, go, signIn, test } from './fixtures';

const [, luis, marta] = demoUsers;

for (const { user, object, idField, change } of [
  {
    user: luis,
    object: 'KX_obj_segmentacion__c',
    idField: 'KX_fld_pdv__c',
    change: { KX_fld_frente__c: 'CR' },
  },
  { user: marta, object: 'Account', idField: 'Id', change: { KX_fld_desarrollo__c: false } },
])
  test(`After a colleague has removed a point of sale from the perimeter of a ${user.profile} user, the user can finish a visit there, and schedule a route`, async ({
    page,
    org,
  }) => {
    const [{ Velmo_fld_pdv__c: id }] = await org.records('Velmo_obj_rutaPdv__c');
    const outlet = (await org.records('Account')).find((account) => account['Id'] === id)!;
    const name = String(outlet['Name']);
    // Let all visits take place there, so that the test finds one next week.
    await org.steer({
      changes: { Event: { Velmo_fld_cuenta__c: id } },
      records: {
        Velmo_obj_objetivos__c: [],
        [object]: (await org.records(object)).map((row) =>
          row[idField] === id ? { ...row, ...change } : row,
        ),
      },
      answers: [{ match: 'FROM Account WHERE Id IN', hold: true, times: 1 }],
    });
    await signIn(page, user.username, user.password);
    await openNextWeek(page);
    await expect(agendaItems(page, 'Visita').first()).toBeVisible();
    await expect(agendaItems(page, name)).toHaveCount(0);
    await org.release();
    await agendaItems(page, name).first().click();
    await expect(page.getByRole('heading', { name }).first()).toBeVisible();
    await page.getByRole('button', { name: 'Finalizar' }).click();
    await accept(page, '¿Esta seguro de que desea finalizar la visita?');
    await expect(page).toHaveURL('/agenda');

    await go(page, '/activity-rutas');
    await page.getByLabel('Editar Centro').click();
    const stops = page.locator('page-activity-rutas-details tbody tr');
    await expect(stops.first()).toContainText(name);
    // The point of sale is not in the dialog, but stays on the route.
    await page.getByText('Agregar PDVs').click();
    const picker = page.locator('page-select-accounts');
    await expect(picker.locator('ion-checkbox').first()).toBeVisible();
    await expect(picker.getByText(name)).toHaveCount(0);
    await picker.getByText('Continuar').click();
    await expect(stops).toHaveCount(4);
    await page.getByText('Cancelar').click();
    await page.getByText('Agendar Ruta').click();
    await choose(page, 'Ruta a seleccionar', 'Centro');
    await page.getByText('Volcar al calendario').click();
    await expect(page.getByText('Visitas volcadas correctamente')).toBeVisible();
  });
