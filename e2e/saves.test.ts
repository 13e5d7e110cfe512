import type { Locator, Page } from '@playwright/test';
import { set, setISODay } from 'date-fns';
import type { OrgClient } from '../org/client';
import { demoUsers } from '../org/data/organisation';
import { dragByMouse, items, openNextWeek, openVisit, slot, top } from './calendar';
import { choose, expect, go, pickTime, signIn, test } from './fixtures';

/** One kind of thing that a user saves. A new screen adds a row for each of its own. */
interface Save {
  what: string;
  user: (typeof demoUsers)[number];
  /** Before the sign-in: what the demonstration data lacks. */
  prepare?: (org: OrgClient) => Promise<void>;
  /** Leads to where it is saved, with everything typed. */
  open: (page: Page) => Promise<void>;
  /** The last tap, or the last ones. */
  save: (page: Page) => Promise<void>;
  /** Stands in its request. */
  request: string;
  /** What the user reads of a failure, and of the success if anything. */
  failed: string;
  done?: string;
  /** How many of them the org has, and how many more the save makes. */
  held: (org: OrgClient) => Promise<number>;
  difference: 1 | -1;
}

const [ana, luis, marta] = demoUsers;
const text = (page: Page | Locator, exact: string) => page.getByText(exact, { exact: true });
const count = (object: string) => async (org: OrgClient) => (await org.records(object)).length;
const countWhere = (object: string, field: string) => async (org: OrgClient) =>
  (await org.records(object)).filter((record) => record[field]).length;

const countClosed = (state: string) => async (org: OrgClient) =>
  (await org.records('Event')).filter((visit) => visit['Velmo_fld_estado__c'] === state).length;

/** Taps the button of a visit, and says that it is meant. */
async function close(page: Page, button: 'Finalizar' | 'Anular'): Promise<void> {
  await page.getByRole('button', { name: button }).click();
  await page.locator('ion-alert').getByText('Aceptar').click();
}

const objective = (page: Page) =>
  page.locator('app-objetivos-resultados li').filter({ hasText: 'Visita al Bar' });

/** What came of it, up to the last tap. */
async function fillInResult(page: Page): Promise<void> {
  await openVisit(page);
  await objective(page).getByText('VER RESULTADO').click();
  await choose(page, 'Resultado', 'Hecho');
}

const campaignsPanel = (page: Page) => page.locator('app-campaigns-panel');

async function chooseCampaign(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Campañas', exact: true }).click();
  await campaignsPanel(page).getByText('Terrazas de verano').click();
}

const saves: Save[] = [
  {
    what: 'a visit',
    user: marta,
    open: async (page) => {
      const outlet = page.locator('app-account-card').filter({ hasText: 'PDV' }).first();
      await outlet.getByRole('button', { name: 'Información' }).click();
      await page.getByText('Añadir Actividad').click();
      await pickTime(page, 'Fecha');
      await pickTime(page, 'Hora inicio');
    },
    save: (page) => page.getByText('Crear nueva actividad').click(),
    request: 'POST /services/data/v53.0/sobjects/Event',
    failed: 'Algo ha salido mal cuando se intentaba crear la visita',
    done: 'Visita creada correctamente',
    held: count('Event'),
    difference: 1,
  },
  {
    what: 'a route',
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
    // The hours of a stop save the route too.
    save: async (page) => {
      const form = page.getByText('Modificar Línea Ruta');
      await ((await form.isVisible()) ? form : text(page, 'Guardar')).click();
    },
    request: 'gestionRutaPdv',
    failed: 'Error en la petición para crear linea de ruta',
    done: 'La ruta se ha guardado correctamente',
    held: count('Velmo_obj_ruta__c'),
    difference: 1,
  },
  {
    what: 'the deletion of a route',
    user: ana,
    open: (page) => go(page, '/activity-rutas'),
    save: async (page) => {
      await page.getByLabel('Eliminar Centro').click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'deleteRutasPdv',
    failed: 'Algo ha fallado en el servicio para eliminar la ruta seleccionada',
    done: 'La ruta ha sido eliminada correctamente',
    held: count('Velmo_obj_ruta__c'),
    difference: -1,
  },
  {
    what: 'an account for the own perimeter',
    user: marta,
    open: (page) => page.getByRole('tab', { name: 'Ver todo' }).click(),
    save: (page) => page.locator('app-perimeter-card').nth(2).locator('button').click(),
    request: 'PATCH /services/data/v53.0/sobjects/Account',
    failed: 'Algo ha salido mal durante la modificacion',
    done: 'La modificación fue exitosa',
    held: countWhere('Account', 'KX_fld_desarrollo__c'),
    difference: 1,
  },
  {
    what: 'a visit that is not due any more',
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
    failed: 'Error al eliminar la visita',
    done: 'La visita se ha eliminado correctamente',
    held: countWhere('Account', 'Velmo_fld_motivoCierreVisitaRec__c'),
    difference: 1,
  },
  {
    what: 'a reminder that is taken back',
    user: ana,
    open: async (page) => {
      await page.getByRole('button', { name: 'Agenda' }).click();
      await page.locator('app-recurrence-carousel').getByLabel('Eliminar').first().click();
      await page.getByPlaceholder('Introduce aqui tu comentario').fill('Cerrado por obras');
    },
    save: (page) => text(page, 'Aceptar').click(),
    request: 'PATCH /services/data/v53.0/sobjects/Velmo_obj_alertas__c',
    failed: 'Error en la peticion para eliminar la alerta',
    // A point of sale can have several.
    held: async (org) => {
      const alerts = await org.records('Velmo_obj_alertas__c');
      const removed = alerts.filter((alert) => alert['Velmo_fld_comentarioAlerta__c']);
      return new Set(removed.map((alert) => alert['Velmo_fld_pdv__c'])).size;
    },
    difference: 1,
  },
  {
    what: 'a distributor who is not visited',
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
    failed: 'Error en la peticion para eliminar la visita',
    held: countWhere('Velmo_obj_recurrenciaVisitas__c', 'Velmo_fld_comentarioAnulacion__c'),
    difference: 1,
  },
  {
    what: 'a visit moved in the agenda',
    user: ana,
    open: openNextWeek,
    save: async (page) =>
      dragByMouse(page, await top(items(page, 'Visita PdV').first()), await slot(page, 0, '09:10')),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    failed: 'Error al modificar la visita',
    // No other begins at that minute.
    held: async (org) =>
      (await org.records('Event')).filter(({ StartDateTime }) =>
        String(StartDateTime).includes(':10:00'),
      ).length,
    difference: 1,
  },
  {
    what: 'a card dropped on the agenda',
    user: ana,
    open: openNextWeek,
    save: async (page) => {
      const card = page.locator('.card-to-drag').nth(2);
      await dragByMouse(page, await top(card), await slot(page, 1, '09:10'));
      const add = page.getByText('Añadir visita');
      await add.waitFor();
      // On a busy machine a tap can come before the dialog has come to rest, and is made again.
      await expect(async () => {
        if (await add.count()) await add.click({ timeout: 2000 });
        await expect(add).toHaveCount(0, { timeout: 2000 });
      }).toPass();
    },
    request: 'POST /services/data/v53.0/sobjects/Event',
    failed: 'Algo ha salido mal cuando se intentaba crear la visita',
    done: 'La visita se ha creado correctamente',
    held: count('Event'),
    difference: 1,
  },
  {
    what: 'an objective of a visit',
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
    failed: 'Error en la peticion para guardar el objetivo',
    held: count('Velmo_obj_objetivos__c'),
    difference: 1,
  },
  {
    what: 'the comment of an objective',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await page.getByText('VER DETALLE').first().click();
      await page.getByLabel('Comentario').fill('Antes de las once');
    },
    // It is saved when its field is left.
    save: async (page) => {
      await page.getByLabel('Comentario').focus();
      await page.getByLabel('Comentario').blur();
    },
    request: 'PATCH /services/data/v53.0/sobjects/Velmo_obj_objetivos__c',
    failed: 'Error en la peticion para guardar el comentario',
    held: async (org) =>
      (await org.records('Velmo_obj_objetivos__c')).filter(
        (objective) => objective['Velmo_fld_comentarioObjetivo__c'] === 'Antes de las once',
      ).length,
    difference: 1,
  },
  {
    what: 'the deletion of an objective',
    user: ana,
    open: openVisit,
    save: async (page) => {
      await page.locator('app-objetivos-resultados').getByLabel('Eliminar').first().click();
      await page.locator('ion-alert').getByText('Aceptar').click();
    },
    request: 'DELETE /services/data/v53.0/sobjects/Velmo_obj_objetivos__c',
    failed: 'Error en la peticion para eliminar el objetivo',
    held: count('Velmo_obj_objetivos__c'),
    difference: -1,
  },
  {
    what: 'a finished visit',
    user: marta,
    prepare: (org) => org.steer({ records: { Velmo_obj_objetivos__c: [] } }),
    open: (page) => openVisit(page, 'Visita Promotor BH'),
    save: (page) => close(page, 'Finalizar'),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    failed: 'Error en la peticion para finalizar la visita',
    held: countClosed('3'),
    difference: 1,
  },
  {
    what: 'an annulled visit',
    user: luis,
    open: openVisit,
    save: (page) => close(page, 'Anular'),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    failed: 'Error en la peticion para anular la visita',
    held: countClosed('4'),
    difference: 1,
  },
  {
    what: 'a contact without whom a visit cannot be finished',
    user: luis,
    prepare: async (org) => {
      const visits = (await org.records('Event')).map(({ Id }) => Id);
      await org.steer({
        records: {
          Contact: [],
          Velmo_obj_objetivos__c: visits.map((Name) => ({ Name, Velmo_fld_objetivo__c: '61' })),
          Velmo_obj_resultados__c: visits.map((Name) => ({ Name, Velmo_fld_objetivos__c: '61' })),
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
    failed: 'Error en la peticion para guardar el contacto',
    held: count('Contact'),
    difference: 1,
  },
  {
    what: 'the next visit',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await page.getByRole('button', { name: 'Próxima Visita' }).click();
      await pickTime(page, 'Fecha');
      await pickTime(page, 'Hora inicio');
    },
    save: (page) => page.getByText('Crear nueva actividad').click(),
    request: 'POST /services/data/v53.0/sobjects/Event',
    failed: 'Algo ha salido mal cuando se intentaba crear la visita',
    done: 'Visita creada correctamente',
    held: count('Event'),
    difference: 1,
  },
  {
    what: 'a result',
    user: ana,
    open: fillInResult,
    save: (page) => page.locator('app-result-form').getByText('Guardar').dblclick(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_resultados__c',
    failed: 'Error en la peticion para guardar el resultado',
    held: count('Velmo_obj_resultados__c'),
    difference: 1,
  },
  {
    what: 'a corrected result',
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
    failed: 'Error en la peticion para guardar el resultado',
    held: countWhere('Velmo_obj_resultados__c', 'Velmo_fld_comentarioResultado__c'),
    difference: 1,
  },
  {
    what: 'a campaign for a visit',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await chooseCampaign(page);
    },
    save: (page) => text(campaignsPanel(page), 'Guardar').click(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_Campanias__c',
    failed: 'Error en la peticion para añadir Terrazas de verano',
    held: count('Velmo_obj_Campanias__c'),
    difference: 1,
  },
  {
    what: 'the deletion of a campaign',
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
    failed: 'Error en la peticion para eliminar la campaña',
    held: count('Velmo_obj_Campanias__c'),
    difference: -1,
  },
  {
    what: 'an alert about a barrel',
    user: marta,
    open: async (page) => {
      await openVisit(page, 'Visita Promotor BH');
      await text(page, 'Alerta Oportunidad Barril').click();
      await page.getByLabel('Comentario').fill('Quieren un grifo en la terraza');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'POST /services/data/v53.0/sobjects/Velmo_obj_alertas__c',
    failed: 'Error en la peticion para crear la alerta',
    held: count('Velmo_obj_alertas__c'),
    difference: 1,
  },
];

for (const { what, user, prepare, open, save, request, failed, done, held, difference } of saves)
  test(`${what} is saved once, however often the way to the org breaks`, async ({ page, org }) => {
    /** An alert is closed, a toast goes by itself. */
    const closeMessage = async () => {
      const alert = page.locator('ion-alert').filter({ hasText: failed });
      if (await alert.count()) await alert.getByText('Aceptar').click();
      await expect(page.getByText(failed)).toHaveCount(0);
    };
    await page.clock.setFixedTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
    await prepare?.(org);
    await signIn(page, user.username, user.password);
    await expect(page.locator('app-account-card').first()).toBeVisible();
    await open(page);

    const before = await held(org);
    for (const rule of [{ status: 400, body: [{ message: 'No' }] }, { drop: true }]) {
      await org.steer({ answers: [{ match: request, ...rule }] });
      await save(page);
      await expect(page.getByText(failed)).toBeVisible();
      await closeMessage();
      expect(await held(org)).toBe(before);
    }

    // The org does what it is asked, but its answer is lost: the user may have to ask again.
    await org.steer({ answers: [{ match: request, lose: true }] });
    await save(page);
    if (done) {
      const saved = page.getByText(done);
      await expect(saved.or(page.getByText(failed)).first()).toBeVisible();
      await org.steer({ answers: [] });
      if (!(await saved.count())) {
        await closeMessage();
        await save(page);
      }
      await expect(saved).toBeVisible();
    }
    await expect.poll(() => held(org)).toBe(before + difference);
    await expect(page.getByText(failed)).toHaveCount(0);
  });
