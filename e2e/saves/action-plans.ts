import type { Page } from '@playwright/test';
import { ana, count, countWhere, text, type Save } from './save';

const plans = 'Velmo_obj_planDeAccion__c';
const followUps = 'Seguimiento__c';

/** Opens the action plans of a distributor. */
export async function openPlans(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Mis distribuidores' }).click();
  await page
    .locator('app-account-card')
    .filter({ hasText: 'Distribuciones Norte' })
    .first()
    .click();
  await page.getByRole('tab', { name: 'Planes de Acción' }).click();
}

export async function openPlan(page: Page): Promise<void> {
  await openPlans(page);
  await page.getByLabel('Abrir Subir la numérica').click();
}

export const actionPlans: Save[] = [
  {
    title: 'Creating an action plan',
    user: ana,
    open: async (page) => {
      await openPlans(page);
      await text(page, 'Añadir plan').click();
      await page.getByLabel('Descripción').fill('Terraza nueva');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: `POST /services/data/v53.0/sobjects/${plans}`,
    errorMessage: 'Error en la peticion para guardar el plan de acción',
    successText: 'Terraza nueva',
    countRecords: count(plans),
    countChange: 1,
  },
  {
    title: 'Changing the description of an action plan',
    user: ana,
    open: async (page) => {
      await openPlan(page);
      await page.getByLabel('Descripción').fill('Terraza nueva');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'PATCH',
    errorMessage: 'Error en la peticion para guardar el plan de acción',
    successText: 'Terraza nueva',
    countRecords: countWhere(plans, 'Velmo_fld_descripcion__c', 'Terraza nueva'),
    countChange: 1,
  },
  {
    title: 'Finishing an action plan',
    user: ana,
    open: openPlan,
    save: async (page) => {
      await text(page, 'Finalizar Plan').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'PATCH',
    errorMessage: 'Error en la peticion para finalizar el plan de acción',
    countRecords: countWhere(plans, 'Velmo_fld_estado__c', '3'),
    countChange: 1,
  },
  {
    title: 'Deleting an action plan',
    user: ana,
    open: openPlan,
    save: async (page) => {
      await text(page, 'Anular Plan').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'DELETE',
    errorMessage: 'Error en la peticion para anular el plan de acción',
    countRecords: count(plans),
    countChange: -1,
  },
  {
    title: 'E-mailing an action plan',
    user: ana,
    open: async (page) => {
      await openPlans(page);
      await text(page, 'Enviar planes').click();
      await page.getByRole('checkbox', { name: 'Recuperar grifos' }).click();
    },
    save: async (page) => {
      await text(page, 'Enviar selección').click();
      await text(page, 'Enviar Email').click();
    },
    request: 'PATCH',
    errorMessage: 'No se ha podido completar lo siguiente: enviar «Subir la numérica en el centro»',
    successText: 'Plan de acción enviado correctamente',
    countRecords: countWhere(plans, 'Velmo_fld_email__c'),
    countChange: 1,
  },
  {
    title: 'Adding a follow-up to an action plan',
    user: ana,
    open: async (page) => {
      await openPlan(page);
      await text(page, 'Añadir seguimiento').click();
    },
    save: (page) => page.locator('ion-modal ion-button').click(),
    request: `POST /services/data/v53.0/sobjects/${followUps}`,
    errorMessage: 'Error en la peticion para guardar el seguimiento',
    countRecords: count(followUps),
    countChange: 1,
  },
  {
    title: 'Deleting a follow-up of an action plan',
    user: ana,
    open: openPlan,
    save: (page) =>
      page
        .getByLabel(/^Eliminar seguimiento/)
        .first()
        .click(),
    request: 'DELETE',
    errorMessage: 'Error en la peticion para eliminar el seguimiento',
    countRecords: count(followUps),
    countChange: -1,
  },
];
