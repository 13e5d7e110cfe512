import type { Page } from '@playwright/test';
import { ana, count, countWhere, text, type Save } from './save';

const plans = 'Velmo_obj_planDeAccion__c';
const followUps = 'Seguimiento__c';

/** Opens the list of action plans of a distributor that has some. */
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
    what: 'Creating an action plan',
    user: ana,
    open: async (page) => {
      await openPlans(page);
      await text(page, 'Añadir plan').click();
      await page.getByLabel('Descripción').fill('Terraza nueva');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: `POST /services/data/v53.0/sobjects/${plans}`,
    failed: 'Error en la peticion para guardar el plan de acción',
    done: 'Terraza nueva',
    held: count(plans),
    difference: 1,
  },
  {
    what: 'Changing the description of an action plan',
    user: ana,
    open: async (page) => {
      await openPlan(page);
      await page.getByLabel('Descripción').fill('Terraza nueva');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'PATCH',
    failed: 'Error en la peticion para guardar el plan de acción',
    done: 'Terraza nueva',
    held: countWhere(plans, 'Velmo_fld_descripcion__c', 'Terraza nueva'),
    difference: 1,
  },
  {
    what: 'Finishing an action plan',
    user: ana,
    open: openPlan,
    save: async (page) => {
      await text(page, 'Finalizar Plan').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'PATCH',
    failed: 'Error en la peticion para finalizar el plan de acción',
    held: countWhere(plans, 'Velmo_fld_estado__c', '3'),
    difference: 1,
  },
  {
    what: 'Deleting an action plan',
    user: ana,
    open: openPlan,
    save: async (page) => {
      await text(page, 'Anular Plan').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'DELETE',
    failed: 'Error en la peticion para anular el plan de acción',
    held: count(plans),
    difference: -1,
  },
  {
    what: 'E-mailing an action plan',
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
    failed: 'No se ha podido completar lo siguiente: enviar «Subir la numérica en el centro»',
    done: 'Plan de acción enviado correctamente',
    held: countWhere(plans, 'Velmo_fld_email__c'),
    difference: 1,
  },
  {
    what: 'Adding a follow-up to an action plan',
    user: ana,
    open: async (page) => {
      await openPlan(page);
      await text(page, 'Añadir seguimiento').click();
    },
    save: (page) => page.locator('ion-modal ion-button').click(),
    request: `POST /services/data/v53.0/sobjects/${followUps}`,
    failed: 'Error en la peticion para guardar el seguimiento',
    held: count(followUps),
    difference: 1,
  },
  {
    what: 'Deleting a follow-up of an action plan',
    user: ana,
    open: openPlan,
    save: (page) =>
      page
        .getByLabel(/^Eliminar seguimiento/)
        .first()
        .click(),
    request: 'DELETE',
    failed: 'Error en la peticion para eliminar el seguimiento',
    held: count(followUps),
    difference: -1,
  },
];
