import { set, setISODay } from 'date-fns';
import { demoUsers } from '../org/data/organisation';
import { openPastVisit } from './calendar';
import { expect, pickTime, signIn, test, selectOptions } from './fixtures';
import { closeVisit } from './saves/save';

const [ana, luis] = demoUsers;
const now = set(setISODay(new Date(), 3), { hours: 9, minutes: 0 });

test('Visit history: finishing a meeting saves the selected results, and makes the meeting read-only', async ({
  page,
  org,
}) => {
  await page.clock.setSystemTime(now);
  await signIn(page, luis.username, luis.password);
  await openPastVisit(page, 'Reunión de Movilización');
  const question = page.locator('ion-alert');
  await page.getByRole('button', { name: 'Finalizar' }).click();
  await expect(question).toContainText('Debe añadir un resultado');
  await question.getByText('Aceptar').click();
  await expect(question).toHaveCount(0);
  await selectOptions(page, 'Objetivos', 'Acordar la ruta del mes');
  await selectOptions(page, 'Resultados', 'Planes revisados', 'Ruta acordada');
  await org.clearRequests();
  await closeVisit(page, 'Finalizar');

  await expect(page.getByLabel('Estado')).toHaveValue('Cerrada');
  await expect(page.getByLabel('Resultados')).toHaveValue('Planes revisados, Ruta acordada');
  await expect(page.getByLabel('Resultados')).toBeDisabled();
  await expect(page.getByRole('button', { name: 'Finalizar' })).toHaveCount(0);
  const patchRequests = (await org.requests()).filter(({ method }) => method === 'PATCH');
  expect(patchRequests.map(({ body }) => body)).toEqual([
    expect.objectContaining({
      Velmo_fld_estado__c: '3',
      Velmo_fld_objetivos__c: 'O1',
      Velmo_fld_resultados__c: 'R1;R2',
    }),
  ]);
});

test('Visit history: pages that are opened from a past visit, such as the account page, lead back to the visit', async ({
  page,
  org,
}) => {
  await org.steer({
    records: {
      KX_obj_segmentacion__c: (await org.records('KX_obj_segmentacion__c')).map((row) => ({
        ...row,
        KX_fld_ejecucion__c: 'EC',
      })),
    },
  });
  await page.clock.setSystemTime(now);
  await signIn(page, ana.username, ana.password);
  await openPastVisit(page);
  const pastVisitPage = page.locator('page-account-historico-detalle');
  const visitPage = page.locator('page-activity-details');

  await pastVisitPage.getByText('Histórico Notas').click();
  await visitPage.getByRole('button', { name: 'Volver', exact: true }).click();
  await expect(pastVisitPage).toBeVisible();
  for (const button of ['Ver Cliente', 'VER SURTIDO', 'VER VOLUMEN']) {
    await pastVisitPage.getByText(button).click();
    await page.locator('page-account-details').getByRole('button', { name: 'Volver' }).click();
    await expect(pastVisitPage).toBeVisible();
  }

  await pastVisitPage.getByRole('button', { name: 'Próxima Visita' }).click();
  await pickTime(page, 'Fecha');
  await pickTime(page, 'Hora inicio');
  await page.getByText('Crear nueva actividad').click();
  await expect(pastVisitPage).toHaveCount(0);
  await expect(visitPage).toBeVisible();

  // After the user has annulled a visit, its page closes. This also works if it was the only planned visit to
  // a point of sale with recurring visits.
  await page.goForward();
  await expect(visitPage).toBeHidden();
  const [, id] = /id=(\w+)/.exec(page.url())!;
  const [visit] = (await org.records('Event')).filter(({ Id }) => Id === id);
  await org.steer({ records: { Event: [visit] } });
  await closeVisit(page, 'Anular');
  await expect(pastVisitPage).toHaveCount(0);
  await expect(visitPage).toBeVisible();
});
