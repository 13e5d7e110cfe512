import type { Locator, Page } from '@playwright/test';
import { openVisit } from '../calendar';
import { choose, expect, pickTime } from '../fixtures';
import {
  ana,
  closeVisit,
  count,
  countWhere,
  luis,
  marta,
  plannedVisit,
  text,
  type Save,
} from './save';

const objective = (page: Page) =>
  page.locator('app-objetivos-resultados li').filter({ hasText: 'Visita al Bar' });

/** Fills in the result of an objective, but does not save it. */
export async function fillInResult(page: Page): Promise<void> {
  await openVisit(page);
  await objective(page).getByText('VER RESULTADO').click();
  await choose(page, /^Resultado/, 'Hecho');
}

export const campaignsPanel = (page: Page) => page.locator('app-campaigns-panel');

export async function chooseCampaign(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Campañas', exact: true }).click();
  await campaignsPanel(page).getByText('Terrazas de verano').click();
}

/** Moves the focus away from a field. The application then saves the text. */
async function leaveField(field: Locator): Promise<void> {
  await field.focus();
  await field.blur();
}
async function middleOf(element: Locator): Promise<number> {
  const { y, height } = (await element.boundingBox())!;
  return y + height / 2;
}
/** Opens the time picker for the end of a visit, and selects the given minute of the hour, such as 13. */
export async function pickEnd(page: Page, minute: number): Promise<void> {
  await page.getByLabel(/^Hora (de )?fin/i).click();
  const clock = page.locator('ion-datetime');
  const minutes = clock.locator('ion-picker-column').last();
  const selectedMinute = text(minutes, `${minute}`);
  // On a busy machine, the wheel of the time picker can stop too early. Tap again, as a user would.
  await expect(async () => {
    await selectedMinute.click();
    // Wait until the wheel has stopped, because it also selects the minutes that it passes.
    await expect
      .poll(async () => Math.abs((await middleOf(selectedMinute)) - (await middleOf(minutes))), {
        timeout: 5000,
      })
      .toBeLessThan(2);
    await expect(minutes).toHaveJSProperty('value', minute, { timeout: 5000 });
  }).toPass();
  await clock.getByText('Aceptar', { exact: true }).click();
  await expect(clock).toHaveCount(0);
}

const topics = (page: Page) => page.locator('app-other-topics').getByLabel('Comentario');

export const visit: Save[] = [
  {
    title: 'Adding an objective to a visit',
    user: ana,
    open: async (page) => {
      const panel = page.locator('app-objectives-panel');
      await openVisit(page);
      await text(page, 'Añadir objetivo').click();
      await panel.getByText('Surtido', { exact: true }).click();
      await panel.getByText('Surtido de barril').click();
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_objetivos__c',
    errorMessage: 'Error en la peticion para guardar el objetivo',
    countRecords: count('Velmo_obj_objetivos__c'),
    countChange: 1,
  },
  {
    title: 'Changing the comment on an objective',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await page.getByText('VER DETALLE').first().click();
      await page.getByLabel('Comentario').fill('Antes de las once');
    },
    save: (page) => leaveField(page.getByLabel('Comentario')),
    request: 'PATCH /services/data/v53.0/sobjects/Velmo_obj_objetivos__c',
    errorMessage: 'Error en la peticion para guardar el comentario',
    countRecords: countWhere(
      'Velmo_obj_objetivos__c',
      'Velmo_fld_comentarioObjetivo__c',
      'Antes de las once',
    ),
    countChange: 1,
  },
  {
    title: 'Deleting an objective of a visit',
    user: ana,
    open: openVisit,
    save: async (page) => {
      await page.locator('app-objetivos-resultados').getByLabel('Eliminar').first().click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'DELETE /services/data/v53.0/sobjects/Velmo_obj_objetivos__c',
    errorMessage: 'Error en la peticion para eliminar el objetivo',
    countRecords: count('Velmo_obj_objetivos__c'),
    countChange: -1,
  },
  {
    title: 'Finishing a visit',
    user: marta,
    prepare: (org) => org.steer({ records: { Velmo_obj_objetivos__c: [] } }),
    open: (page) => openVisit(page, 'Visita Promotor BH'),
    save: (page) => closeVisit(page, 'Finalizar'),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para finalizar la visita',
    countRecords: countWhere('Event', 'Velmo_fld_estado__c', '3'),
    countChange: 1,
  },
  {
    title: 'Annulling a visit',
    user: luis,
    open: openVisit,
    save: (page) => closeVisit(page, 'Anular'),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para anular la visita',
    countRecords: countWhere('Event', 'Velmo_fld_estado__c', '4'),
    countChange: 1,
  },
  {
    title: 'Creating the contact that is missing to finish a visit',
    user: luis,
    prepare: async (org) => {
      const visits = (await org.records('Event')).map(({ Id }) => Id);
      await org.steer({
        records: {
          Contact: [],
          Velmo_obj_objetivos__c: visits.map((Name) => ({
            Id: `${Name}61`,
            Name,
            Velmo_fld_objetivo__c: '61',
          })),
          Velmo_obj_resultados__c: visits.map((Name) => ({
            Name,
            Velmo_fld_objetivo__c: `${Name}61`,
            Velmo_fld_objetivos__c: '61',
          })),
        },
      });
    },
    open: async (page) => {
      await openVisit(page);
      await page.getByRole('button', { name: 'Finalizar' }).click();
      await page.locator('ion-alert').getByText('Aceptar').click();
      for (const field of ['Nombre', 'Apellidos']) await page.getByLabel(field).fill('Sol');
      await page.getByLabel('Email').fill('sol@local.example');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'POST /services/data/v53.0/sobjects/Contact',
    errorMessage: 'Error en la peticion para guardar el contacto',
    countRecords: count('Contact'),
    countChange: 1,
  },
  {
    title: 'Planning the next visit on the page of a visit',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await page.getByRole('button', { name: 'Próxima Visita' }).click();
      await pickTime(page, 'Fecha');
      await pickTime(page, 'Hora inicio');
    },
    ...plannedVisit,
  },
  {
    title: 'Adding a result to an objective',
    user: ana,
    open: fillInResult,
    save: (page) => page.locator('app-result-form').getByText('Guardar').dblclick(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_resultados__c',
    errorMessage: 'Error en la peticion para guardar el resultado',
    countRecords: count('Velmo_obj_resultados__c'),
    countChange: 1,
  },
  {
    title: 'Changing the result of an objective',
    user: ana,
    open: async (page) => {
      await fillInResult(page);
      await page.locator('app-result-form').getByText('Guardar').click();
      await objective(page).getByText('VER DETALLE').click();
      await page.getByLabel('Editar Resultado 1').click();
      await page.locator('modal-objetivo').getByLabel('Comentario').fill('Probó la carta nueva');
    },
    save: (page) => page.getByText('Modificar').dblclick(),
    request: 'PATCH /services/data/v53.0/sobjects/Velmo_obj_resultados__c',
    errorMessage: 'Error en la peticion para guardar el resultado',
    countRecords: countWhere('Velmo_obj_resultados__c', 'Velmo_fld_comentarioResultado__c'),
    countChange: 1,
  },
  {
    title: 'Adding a campaign to a visit',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await chooseCampaign(page);
    },
    save: (page) => text(campaignsPanel(page), 'Guardar').click(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_Campanias__c',
    errorMessage: 'Error en la peticion para añadir Terrazas de verano',
    countRecords: count('Velmo_obj_Campanias__c'),
    countChange: 1,
  },
  {
    title: 'Deleting a campaign of a visit',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await chooseCampaign(page);
      await text(campaignsPanel(page), 'Guardar').click();
      await expect(page.getByLabel('Eliminar Terrazas de verano')).toBeVisible();
    },
    save: async (page) => {
      await page.getByLabel('Eliminar Terrazas de verano').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'DELETE /services/data/v53.0/sobjects/Velmo_obj_Campanias__c',
    errorMessage: 'Error en la peticion para eliminar la campaña',
    countRecords: count('Velmo_obj_Campanias__c'),
    countChange: -1,
  },
  {
    title: 'Creating an alert that a point of sale could start to buy kegs',
    user: marta,
    open: async (page) => {
      await openVisit(page, 'Visita Promotor BH');
      await text(page, 'Alerta Oportunidad Barril').click();
      await page.getByLabel('Comentario').fill('Quieren un grifo en la terraza');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_alertas__c',
    errorMessage: 'Error en la peticion para crear la alerta',
    countRecords: count('Velmo_obj_alertas__c'),
    countChange: 1,
  },
  {
    title: 'Changing the description of a visit',
    user: ana,
    open: async (page) => {
      await openVisit(page, 'Visita al Distribuidor');
      await page.getByLabel('Descripción').fill('Revisar la ruta');
    },
    save: (page) => leaveField(page.getByLabel('Descripción')),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para guardar la visita',
    countRecords: countWhere('Event', 'Description'),
    countChange: 1,
  },
  {
    title: "Changing the end of a visit on the visit's page",
    user: ana,
    open: (page) => openVisit(page, 'Visita al Distribuidor'),
    save: (page) => pickEnd(page, 13),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para guardar la visita',
    countRecords: async (org) =>
      (await org.records('Event')).filter(({ EndDateTime }) =>
        String(EndDateTime).includes(':13:00'),
      ).length,
    countChange: 1,
  },
  {
    title: 'Writing a comment about other topics of a visit',
    user: luis,
    open: async (page) => {
      await openVisit(page, 'Despacho');
      await topics(page).fill('Terraza');
    },
    save: (page) => leaveField(topics(page)),
    request: 'POST /services/data/v53.0/sobjects/Otros_temas_a_tratar_visita__c',
    errorMessage: 'Error en la peticion para guardar los otros temas a tratar',
    countRecords: count('Otros_temas_a_tratar_visita__c'),
    countChange: 1,
  },
  {
    title: 'Adding a result to a visit of type "Despacho"',
    user: luis,
    open: async (page) => {
      await openVisit(page, 'Despacho');
      await text(page, 'Resultado').click();
      await text(page, 'Añadir resultado').click();
      await page.getByLabel('Causa').fill('Obras en la calle');
    },
    save: (page) => page.locator('app-modal').getByText('Añadir', { exact: true }).click(),
    request: 'POST /services/data/v53.0/sobjects/Resultado_visita__c',
    errorMessage: 'Error en la peticion para guardar el resultado',
    countRecords: count('Resultado_visita__c'),
    countChange: 1,
  },
  {
    title: 'Rating a discussion point of a team meeting',
    user: luis,
    open: async (page) => {
      await openVisit(page, 'Reunión de Equipo');
      // When the meeting opens, the application creates its discussion points in the org. Wait until it has
      // done so, because the user can't rate them before.
      await expect(page.getByLabel('Evaluación Novedades')).toBeEnabled();
    },
    save: (page) => choose(page, 'Evaluación Novedades', 'En curso'),
    request: 'PATCH /services/data/v53.0/sobjects/Punto_del_dia_propuesto_visita__c',
    errorMessage: 'Error en la peticion para guardar los puntos del día',
    countRecords: countWhere('Punto_del_dia_propuesto_visita__c', 'Evaluacion__c'),
    countChange: 1,
  },
  {
    title: 'Saving the checklist of a meeting',
    user: luis,
    open: async (page) => {
      await openVisit(page, 'Reunión de Cierre');
      const list = page.locator('app-visit-checklist');
      for (const point of await list.getByRole('radio', { name: 'OK' }).all()) await point.click();
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'POST /services/apexrest/postCheck',
    errorMessage: 'Error en la peticion para guardar los datos',
    successText: 'Los datos se han guardado correctamente',
    countRecords: countWhere('Velmo_obj_complementarioVisitas__c', 'Velmo_fld_fluctuaciones__c'),
    countChange: 1,
  },
  {
    title: "Saving the feedback about a distributor's representative",
    user: luis,
    open: async (page) => {
      await openVisit(page, 'Salida de Acompañamiento Distribuidor');
      await page.getByLabel('PUNTOS FUERTES:').fill('Buen trato');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'POST /services/apexrest/postFeedback',
    errorMessage: 'Error en la peticion para guardar los datos',
    successText: 'Los datos se han guardado correctamente.',
    countRecords: count('Velmo_obj_complementarioVisitas__c'),
    countChange: 1,
  },
  {
    title: 'Changing a note of a visit',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await text(page, 'Notas de la visita').click();
      await page.getByLabel('Editar nota 1').click();
      await page.getByLabel('Descripción').fill('Lunes');
    },
    save: (page) => page.locator('add-notas-modal ion-button').dblclick(),
    request: 'textoNota=Lunes',
    errorMessage: 'Algo ha fallado en el servicio para modificar nota',
    countRecords: countWhere('Velmo_obj_notaVisita__c', 'Velmo_fld_texto__c', 'Lunes'),
    countChange: 1,
  },
  {
    title: 'Choosing the representative whom the user accompanies',
    user: luis,
    open: (page) => openVisit(page, 'Salida de Acompañamiento Distribuidor'),
    save: async (page) => {
      await page.getByRole('button', { name: 'Elegir preventa' }).click();
      await page.getByText('Elena Cano').click();
      await text(page, 'Aceptar').click();
    },
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para guardar la visita',
    countRecords: countWhere('Event', 'Velmo_fld_preventa__c'),
    countChange: 1,
  },
];
