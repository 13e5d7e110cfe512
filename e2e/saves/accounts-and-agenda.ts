import type { Page } from '@playwright/test';
import { choose, expect, go, pickTime } from '../fixtures';
import { dragByMouse, agendaItems, openNextWeek, slotPoint, grabPoint } from '../calendar';
import { ana, count, countWhere, luis, marta, plannedVisit, text, type Save } from './save';

/** Opens the form that plans a visit, from the card of the first point of sale on the home page. */
export async function startVisitFromCard(page: Page): Promise<void> {
  const outlet = page.locator('app-account-card').filter({ hasText: 'PDV' }).first();
  await outlet.getByRole('button', { name: 'Información' }).click();
  await page.getByText('Añadir Actividad').click();
}

/** Drags an account's card onto Tuesday in the agenda. A dialog then asks whether to add the visit. */
export async function dropCard(page: Page): Promise<void> {
  const card = page.locator('.card-to-drag').nth(2);
  await dragByMouse(page, await grabPoint(card), await slotPoint(page, 1, '09:10'));
  await page.getByText('Añadir visita').waitFor();
}

/** Confirms the dialog that opens after the user has dropped a card. */
export async function confirmDrop(page: Page): Promise<void> {
  const add = page.getByText('Añadir visita');
  await add.waitFor();
  // On a busy machine, a tap may miss the dialog while it is still opening. In this case, tap again.
  await expect(async () => {
    if (await add.count()) await add.click({ timeout: 2000 });
    await expect(add).toHaveCount(0, { timeout: 2000 });
  }).toPass();
}

export const accountsAndAgenda: Save[] = [
  {
    title: 'Planning a visit to a point of sale',
    user: marta,
    open: async (page) => {
      await startVisitFromCard(page);
      await pickTime(page, 'Fecha');
      await pickTime(page, 'Hora inicio');
    },
    ...plannedVisit,
  },
  {
    title: 'Creating a weekly route',
    user: ana,
    open: async (page) => {
      await go(page, '/activity-rutas');
      await text(page, 'Nueva Ruta').click();
      await page.getByLabel('NOMBRE DE RUTA').fill('Feria');
      await text(page, 'Agregar PDVs').click();
      await page.locator('page-select-accounts ion-checkbox').first().click();
      await page.locator('page-select-accounts').getByText('Continuar').click();
      await page.locator('page-activity-rutas-details').getByLabel('Editar').click();
      await pickTime(page, 'Inicio');
      await choose(page, 'Dia', 'Lunes');
    },
    // The dialog for the hours of a stop also saves the route. After the first attempt, this dialog is
    // closed, so use the save button of the route.
    save: async (page) => {
      const form = page.getByText('Modificar Línea Ruta');
      await ((await form.isVisible()) ? form : text(page, 'Guardar')).click();
    },
    request: 'gestionRutaPdv',
    errorMessage: 'Error en la petición para crear linea de ruta',
    successText: 'La ruta se ha guardado correctamente',
    countRecords: count('Velmo_obj_ruta__c'),
    countChange: 1,
  },
  {
    title: 'Changing a weekly route',
    user: ana,
    open: async (page) => {
      await go(page, '/activity-rutas');
      await page.getByLabel('Editar Centro').click();
      await page.getByLabel('DESCRIPCIÓN').fill('Solo en abril');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'gestionRutaPdv',
    errorMessage: 'Error en la petición para crear linea de ruta',
    successText: 'La ruta se ha guardado correctamente',
    countRecords: countWhere('Velmo_obj_ruta__c', 'Velmo_fld_descripcion__c', 'Solo en abril'),
    countChange: 1,
  },
  {
    title: 'Deleting a weekly route',
    user: ana,
    open: (page) => go(page, '/activity-rutas'),
    save: async (page) => {
      await page.getByLabel('Eliminar Centro').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'deleteRutasPdv',
    errorMessage: 'Algo ha fallado en el servicio para eliminar la ruta seleccionada',
    successText: 'La ruta ha sido eliminada correctamente',
    countRecords: count('Velmo_obj_ruta__c'),
    countChange: -1,
  },
  {
    title: 'Taking over an account as a promoter',
    user: marta,
    open: (page) => page.getByRole('tab', { name: 'Ver todo' }).click(),
    save: (page) => page.locator('app-perimeter-card').nth(2).locator('button').click(),
    request: 'PATCH /services/data/v53.0/sobjects/Account',
    errorMessage: 'Algo ha salido mal durante la modificacion',
    successText: 'La modificación fue exitosa',
    countRecords: countWhere('Account', 'KX_fld_desarrollo__c'),
    countChange: 1,
  },
  {
    title: 'Taking over an account as a sales manager',
    user: luis,
    open: (page) => page.getByRole('tab', { name: 'Ver todo' }).click(),
    save: (page) => page.locator('app-perimeter-card').nth(2).getByText('Km Cero').click(),
    request: 'PATCH /services/data/v53.0/sobjects/KX_obj_segmentacion__c',
    errorMessage: 'Algo ha salido mal durante la modificacion',
    successText: 'La modificación fue exitosa',
    countRecords: countWhere('KX_obj_segmentacion__c', 'KX_fld_frente__c', 'KM'),
    countChange: 1,
  },
  {
    title: 'Cancelling the recurring visits to a point of sale',
    user: luis,
    open: async (page) => {
      const carousel = page.locator('app-recurrence-carousel');
      await page.getByRole('button', { name: 'Agenda' }).click();
      await carousel.getByText('Ver Recurrencia').click();
      await carousel.getByRole('button', { name: 'Eliminar' }).first().click();
      await choose(page, 'Seleccionar justificación', 'Cierre definitivo');
    },
    save: (page) =>
      page.locator('eliminar-recurrencia-modal').getByText('Eliminar', { exact: true }).click(),
    request: 'PATCH /services/data/v53.0/sobjects/Account',
    errorMessage: 'Error al eliminar la visita',
    successText: 'La visita se ha eliminado correctamente',
    countRecords: countWhere('Account', 'Velmo_fld_motivoCierreVisitaRec__c'),
    countChange: 1,
  },
  {
    title: 'Deleting the reminder of a visit',
    user: ana,
    open: async (page) => {
      await page.getByRole('button', { name: 'Agenda' }).click();
      await page.locator('app-recurrence-carousel').getByLabel('Eliminar').first().click();
      await page.getByPlaceholder('Introduce aqui tu comentario').fill('Cerrado por obras');
    },
    save: (page) => text(page, 'Aceptar').click(),
    request: 'PATCH /services/data/v53.0/sobjects/Velmo_obj_alertas__c',
    errorMessage: 'Error en la peticion para eliminar la alerta',
    // Count points of sale instead of alerts, because all alerts of a point of sale are deleted together.
    countRecords: async (org) => {
      const alerts = await org.records('Velmo_obj_alertas__c');
      const removed = alerts.filter((alert) => alert['Velmo_fld_comentarioAlerta__c']);
      return new Set(removed.map((alert) => alert['Velmo_fld_pdv__c'])).size;
    },
    countChange: 1,
  },
  {
    title: 'Cancelling the recurring visits to a distributor',
    user: luis,
    open: async (page) => {
      const carousel = page.locator('app-recurrence-carousel');
      await page.getByRole('button', { name: 'Agenda' }).click();
      await carousel.getByText('Ver Distribuidor').click();
      await carousel.getByLabel('Eliminar').first().click();
      await choose(page, 'Seleccionar justificación', 'Otros');
      await page.getByPlaceholder('Por favor, escribe aqui el motivo').fill('Lo lleva Irene');
    },
    save: (page) => page.locator('ion-modal').getByText('Eliminar', { exact: true }).click(),
    request: 'PATCH /services/data/v53.0/sobjects/Velmo_obj_recurrenciaVisitas__c',
    errorMessage: 'Error en la peticion para eliminar la visita',
    countRecords: countWhere('Velmo_obj_recurrenciaVisitas__c', 'Velmo_fld_comentarioAnulacion__c'),
    countChange: 1,
  },
  {
    title: 'Moving a visit in the agenda',
    user: ana,
    open: openNextWeek,
    save: async (page) =>
      dragByMouse(
        page,
        await grabPoint(agendaItems(page, 'Visita PdV').first()),
        await slotPoint(page, 0, '09:10'),
      ),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error al modificar la visita',
    // Count the visits that start at ten past the hour, because only the moved visit does.
    countRecords: async (org) =>
      (await org.records('Event')).filter(({ StartDateTime }) =>
        String(StartDateTime).includes(':10:00'),
      ).length,
    countChange: 1,
  },
  {
    title: "Planning a visit by dragging an account's card onto the calendar",
    user: ana,
    open: openNextWeek,
    save: async (page) => {
      await dropCard(page);
      await confirmDrop(page);
    },
    request: 'POST /services/data/v53.0/sobjects/Event',
    errorMessage: 'Algo ha salido mal cuando se intentaba crear la visita',
    successText: 'La visita se ha creado correctamente',
    countRecords: count('Event'),
    countChange: 1,
  },
];
