import type { Page } from '@playwright/test';
import { choose, go, pickTime } from '../fixtures';
import { ana, countWhere, plannedVisit, type Save } from './save';

/**
 * Opens the alerts of a category, such as "Fidelización". If `button` is given, taps the first button with
 * this text.
 */
export async function openAlerts(page: Page, category: string, button = ''): Promise<void> {
  await go(page, '/notifications');
  await page.getByRole('tab', { name: category }).click();
  if (button) await page.getByText(button, { exact: true }).first().click();
}

const alertas = 'Velmo_obj_alertas__c';
const alertSave: Pick<Save, 'user' | 'request' | 'errorMessage' | 'countChange'> = {
  user: ana,
  request: `PATCH /services/data/v53.0/sobjects/${alertas}`,
  errorMessage: 'Ha habido un error',
  countChange: 1,
};
const saveAnswer = (page: Page) => page.locator('alerta-config-modal').getByText('Guardar').click();

async function fillVisit(page: Page): Promise<void> {
  await openAlerts(page, 'Aperturas', 'Agendar Visita');
  await pickTime(page, 'Fecha');
  await pickTime(page, 'Hora inicio');
}

async function postpone(page: Page): Promise<void> {
  await page.getByLabel('Posponer a').first().click();
  await page.locator('ion-datetime').getByText('Aceptar', { exact: true }).click();
}

export const alerts: Save[] = [
  {
    ...alertSave,
    title: 'Answering an alert',
    open: async (page) => {
      await openAlerts(page, 'Fidelización', 'No procede visita');
      await choose(page, 'Respuesta', 'En estudio');
      await page.locator('alerta-config-modal').getByLabel('Comentario').fill('Lo estudia');
    },
    save: saveAnswer,
    countRecords: countWhere(alertas, 'Velmo_fld_comentariosRespuesta__c', 'Lo estudia'),
  },
  {
    ...alertSave,
    title: 'Entering the result of a customer survey',
    open: async (page) => {
      await openAlerts(page, 'Fidelización', 'Gestionar Alerta');
      await choose(page, 'Resultado', 'Visita al cliente');
    },
    save: saveAnswer,
    countRecords: countWhere(alertas, 'Velmo_fld_ResultadoNPS__c', 'N2'),
  },
  {
    ...alertSave,
    title: 'Marking an alert as reviewed',
    open: (page) => openAlerts(page, 'Equipos de frío'),
    save: (page) => page.getByText('Alerta Revisada', { exact: true }).first().click(),
    countRecords: countWhere(alertas, 'Velmo_fld_seleccionarRespuesta__c', '41'),
  },
  {
    ...alertSave,
    title: 'Postponing an alert',
    open: (page) => openAlerts(page, 'Acuerdos económicos'),
    save: postpone,
    countRecords: countWhere(alertas, 'Velmo_fld_posponerA__c'),
  },
  {
    ...alertSave,
    title: 'Cancelling the postponement of an alert',
    open: async (page) => {
      await openAlerts(page, 'Acuerdos económicos');
      const saveResponse = page.waitForResponse(
        (response) => response.request().method() === 'PATCH',
      );
      await postpone(page);
      await saveResponse;
    },
    save: (page) => page.getByText('Borrar fecha', { exact: true }).first().click(),
    countRecords: countWhere(alertas, 'Velmo_fld_posponerA__c'),
    countChange: -1,
  },
  {
    ...plannedVisit,
    user: ana,
    title: 'Planning a visit that deals with an alert',
    open: fillVisit,
  },
  {
    ...alertSave,
    title: 'Closing an alert that is still open after its visit was planned',
    prepare: (org) => org.steer({ answers: [{ match: alertSave.request, status: 400 }] }),
    open: async (page) => {
      await fillVisit(page);
      await plannedVisit.save(page);
      await page.locator('ion-alert').getByText('Cancelar').click();
    },
    save: (page) => page.getByText('Cerrar Alerta').click(),
    errorMessage: 'No se ha podido completar lo siguiente: cerrar las alertas',
    countRecords: countWhere(alertas, 'Velmo_fld_idVisita__c'),
  },
];
