import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { agendaItems, openNextWeek, openVisit } from './calendar';
import { choose, expect, saveForm, signIn, test } from './fixtures';

const [ana, luis] = demoUsers;
const tap = (page: Page, text: string) => page.getByText(text, { exact: true }).click();

/** Taps a button that opens a form, fills in one field, and adds the new row to the list. */
async function addRow(page: Page, button: string, field: string, text: string): Promise<void> {
  await tap(page, button);
  const form = page.locator('app-modal');
  await form.getByLabel(field).fill(text);
  await form.locator('ion-button').click();
  await expect(form).toHaveCount(0);
}

/** Input on one tab of a visit, and what the tab shows after the input was saved. */
interface TabInput {
  user: (typeof demoUsers)[number];
  visit: string;
  tab?: string;
  saveInput: (page: Page) => Promise<void>;
  /** Texts that the tab shows exactly once. */
  texts?: string[];
  /** Expected values of the fields on the tab, by the caption of the field. */
  fields?: Record<string, string>;
}

const tabInputs: TabInput[] = [
  {
    user: ana,
    visit: 'Visita PdV',
    tab: 'Notas de la visita',
    saveInput: async (page) => {
      await page.getByRole('button', { name: 'Añadir Nota' }).click();
      await page.getByLabel('Descripción').fill('Café, 100% & más');
      await page.locator('add-notas-modal ion-button').click();
    },
    texts: ['Café, 100% & más'],
  },
  {
    user: luis,
    visit: 'Reunión de Cierre',
    saveInput: async (page) => {
      for (const point of await page.getByRole('radio', { name: 'OK' }).all()) await point.click();
      await page.getByLabel('Comentarios: Rotación').fill('Menos terraza');
      await saveForm(page);
    },
    fields: { 'Comentarios: Rotación': 'Menos terraza' },
  },
  {
    user: luis,
    visit: 'Reunión de Movilización',
    saveInput: async (page) => {
      for (const point of await page.getByRole('radio', { name: 'OK' }).all()) await point.click();
      await page.getByLabel('Otros').fill('Barra nueva');
      await saveForm(page);
    },
    fields: { Otros: 'Barra nueva' },
  },
  {
    user: luis,
    visit: 'Salida de Acompañamiento Distribuidor',
    saveInput: async (page) => {
      await tap(page, 'Elegir preventa');
      await page.locator('ion-modal').getByText('Jorge Marín').click();
      await page.locator('ion-modal').getByText('Aceptar').click();
      await page.getByLabel('Puntuación: ¿Tiene los objetivos claros').fill('3');
      await page.getByLabel('PUNTOS FUERTES:').fill('Buen trato');
      await saveForm(page);
    },
    fields: {
      Preventa: 'Jorge Marín',
      'Puntuación: ¿Tiene los objetivos claros': '3',
      'PUNTOS FUERTES:': 'Buen trato',
    },
  },
  {
    user: luis,
    visit: 'Despacho',
    tab: 'Resultado',
    saveInput: (page) => addRow(page, 'Añadir resultado', 'Causa', 'Obras en la calle'),
    texts: ['Obras en la calle'],
  },
  {
    user: luis,
    visit: 'Salida de Acompañamiento',
    tab: 'Valoración',
    saveInput: async (page) => {
      await addRow(page, 'Añadir punto fuerte', 'Punto fuerte', 'Escucha');
      await addRow(page, 'Añadir punto a trabajar', 'Punto a trabajar', 'Cerrar con una fecha');
    },
    texts: ['Escucha', 'Cerrar con una fecha'],
  },
  {
    user: luis,
    visit: 'Reunión de Equipo',
    tab: 'Puntos del día propuestos',
    saveInput: (page) => choose(page, 'Evaluación Novedades', 'En curso'),
    texts: ['Resultados del mes', 'Novedades', 'Ruegos y preguntas', 'En curso'],
  },
  {
    user: luis,
    visit: 'Reunión de Equipo',
    tab: 'Puntos reunión específicos',
    saveInput: (page) => addRow(page, 'Añadir punto', 'Cuestión', 'Zonas de verano'),
    texts: ['Zonas de verano'],
  },
  {
    user: luis,
    visit: 'Reunión de Equipo',
    tab: 'Plan operativo del mes',
    saveInput: (page) => addRow(page, 'Añadir plan', 'Plan operativo', 'Cuarenta locales'),
    texts: ['Cuarenta locales'],
  },
];

async function openTab(page: Page, { visit, tab }: TabInput): Promise<void> {
  await agendaItems(page, visit).first().click();
  if (tab) await page.locator('app-account-tabs').getByText(tab).click();
}

async function checkInputs(page: Page, inputs: TabInput[]): Promise<void> {
  for (const input of inputs) {
    await openTab(page, input);
    for (const text of input.texts ?? [])
      await expect(page.getByText(text, { exact: true })).toHaveCount(1);
    for (const [field, value] of Object.entries(input.fields ?? {}))
      await expect(page.getByLabel(field, { exact: field === 'Preventa' })).toHaveValue(value);
    await page.getByText('Volver a Agenda').click();
  }
}

for (const user of [ana, luis])
  test(`Visits of a ${user.profile} user: saved input is shown exactly once, also after the next sign-in`, async ({
    page,
  }) => {
    const inputs = tabInputs.filter((input) => input.user === user);
    await signIn(page, user.username, user.password);
    await openNextWeek(page);
    for (const input of inputs) {
      await openTab(page, input);
      await input.saveInput(page);
      await page.getByText('Volver a Agenda').click();
    }
    await checkInputs(page, inputs);

    await page.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
    await page.locator('ion-alert').getByText('Aceptar').click();
    await signIn(page, user.username, user.password);
    await openNextWeek(page);
    await checkInputs(page, inputs);
  });

/**
 * Objects of the org whose records belong to visits. Each has the name of a visit, the tab of the visit that
 * lists the records, and the name of the records in the message about a failed download.
 */
const tabsByObject: Record<string, [visit: string, tab: string, text: string]> = {
  Velmo_obj_objetivos__c: ['Visita PdV', 'Actividad', 'los objetivos'],
  Otros_temas_a_tratar_visita__c: ['Despacho', 'Actividad', 'los otros temas de las visitas'],
  Resultado_visita__c: ['Despacho', 'Resultado', 'los resultados de las visitas'],
  Valoracion_visita__c: [
    'Salida de Acompañamiento',
    'Valoración',
    'las valoraciones de las visitas',
  ],
  Detalle_Punto_del_dia_propuesto__c: [
    'Reunión de Equipo',
    'Puntos del día propuestos',
    'los detalles de los puntos del día',
  ],
  Punto_reunion_especifico_visita__c: [
    'Reunión de Equipo',
    'Puntos reunión específicos',
    'los puntos de las reuniones',
  ],
  Plan_operativo_del_mes_visita__c: [
    'Reunión de Equipo',
    'Plan operativo del mes',
    'los planes del mes',
  ],
};

test('Visits: tabs whose records could not be downloaded say so, and offer a retry', async ({
  page,
  org,
}) => {
  const answers = Object.keys(tabsByObject).map((object) => ({
    match: `FROM ${object}`,
    status: 500,
  }));
  await org.steer({ answers });
  await signIn(page, luis.username, luis.password);
  await openNextWeek(page);
  const visitPage = page.locator('page-activity-details');
  for (const [visit, title, text] of Object.values(tabsByObject)) {
    await agendaItems(page, visit).first().click();
    const tabBar = visitPage.locator('app-account-tabs');
    await tabBar.getByText(title, { exact: true }).click();
    await expect(visitPage.locator('app-unread')).toContainText(
      `No se han podido descargar ${text}.`,
    );
    // The user can't add records, because the org may already have identical ones that were not downloaded.
    await expect(visitPage.getByText(/^Añadir /)).toHaveCount(0);
    await page.getByText('Volver a Agenda').click();
  }
  await openVisit(page);
  await org.steer({ answers: [] });
  await visitPage.getByText('Volver a intentarlo').click();
  await expect(visitPage.getByText('VER RESULTADO').first()).toBeVisible();
  await expect(visitPage.getByText('Añadir objetivo')).toBeVisible();
});
