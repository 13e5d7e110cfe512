import { choose, go, pickTime } from '../fixtures';
import { ana, count, luis, openOutlet, plannedVisit, type Save } from './save';

export const accountVisits: Save[] = [
  {
    title: 'Planning a visit to a distributor',
    user: ana,
    open: async (page) => {
      await page.getByRole('tab', { name: 'Mis distribuidores' }).click();
      await page.locator('app-account-card').filter({ hasText: 'DIS' }).first().click();
      await page.getByRole('tab', { name: 'Visitas', exact: true }).click();
      await page.getByRole('button', { name: 'Añadir Actividad' }).click();
      await page.getByRole('button', { name: 'Visita al Distribuidor' }).click();
      await pickTime(page, 'Fecha');
      await pickTime(page, 'Hora inicio');
    },
    ...plannedVisit,
  },
  {
    title: 'Answering the questions of the self-assessment for a point of sale',
    user: luis,
    prepare: (org) => org.steer({ records: { Velmo_obj_autoevaluaciongcc__c: [] } }),
    open: async (page) => {
      await openOutlet(page);
      await page.waitForURL('**/account-detail/*');
      const account = page.url().split('/').at(-1);
      await go(page, `/account-autoevaluacion-gcc;AccountId=${account}`);
      await choose(page, '¿Cómo está la nevera?', 'Bien');
    },
    save: (page) => page.getByText('Guardar', { exact: true }).click(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_autoevaluaciongcc__c',
    errorMessage: 'Error en la peticion para guardar la autoevaluación',
    successText: 'Datos guardados correctamente',
    countRecords: count('Velmo_obj_autoevaluaciongcc__c'),
    countChange: 1,
  },
];
