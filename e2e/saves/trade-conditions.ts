import type { Page } from '@playwright/test';
import { choose, pickTime } from '../fixtures';
import { ana, count, countWhere, openOutlet, text, type Save } from './save';

const conditions = 'Condiciones_comerciales__c';

export async function openConditions(page: Page): Promise<void> {
  await openOutlet(page);
  await page.getByRole('tab', { name: 'Volumen y condiciones' }).click();
  await page.getByRole('tab', { name: 'Condiciones Comerciales' }).click();
}

/** Fills in a new trade condition that starts today and differs from all existing ones. */
export async function typeCondition(page: Page): Promise<void> {
  await text(page, 'Añadir condición').first().click();
  await choose(page, 'Envase', 'Latas');
  await choose(page, 'Marca', 'Vedra Mayor');
  await choose(page, 'Material', 'Lata 33 cl');
  await page.getByLabel('Descuento total (€/L)').fill('0,55');
  for (const day of ['Fecha de inicio', 'Fecha de fin']) await pickTime(page, day, '.boxes');
}

async function openNew(page: Page): Promise<void> {
  await openConditions(page);
  await typeCondition(page);
}

export const tradeConditions: Save[] = [
  {
    title: 'Creating a trade condition',
    user: ana,
    open: openNew,
    save: (page) => text(page, 'Guardar').click(),
    request: `POST /services/data/v53.0/sobjects/${conditions}`,
    errorMessage: 'Error en la peticion para guardar la condición comercial',
    successText: '0.55',
    countRecords: count(conditions),
    countChange: 1,
  },
  {
    title: 'E-mailing a new trade condition',
    user: ana,
    open: openNew,
    save: async (page) => {
      await text(page, 'Guardar y Enviar').click();
      await page.getByLabel('Otro email:').fill('pedidos@norte.example');
      await text(page, 'Enviar').click();
    },
    request: 'PATCH',
    errorMessage: 'Error en la peticion para enviar la condición comercial',
    successText: '0.55',
    countRecords: countWhere(conditions, 'Cc__c'),
    countChange: 1,
  },
  {
    title: 'Changing a trade condition',
    user: ana,
    open: async (page) => {
      await openConditions(page);
      await page.getByLabel('Abrir Barril Korvane').click();
      await page.getByLabel('Descuento total (€/L)').fill('0,55');
    },
    save: (page) => text(page, 'Guardar').click(),
    request: 'PATCH',
    errorMessage: 'Error en la peticion para guardar la condición comercial',
    successText: '0.55',
    countRecords: countWhere(conditions, 'Descuento_total_euro_litro__c', 0.55),
    countChange: 1,
  },
  {
    title: 'E-mailing an existing trade condition',
    user: ana,
    open: async (page) => {
      await openConditions(page);
      await text(page, 'Enviar condiciones').click();
      await page.getByRole('checkbox', { name: 'Enviar Barril Korvane' }).click();
    },
    save: async (page) => {
      await text(page, 'Enviar selección').click();
      await page.getByLabel('Email Distribuidor').fill('pedidos@norte.example');
      await text(page, 'Enviar Email').click();
    },
    request: 'PATCH',
    errorMessage: 'No se ha podido completar lo siguiente: enviar las condiciones',
    successText: 'Condición comercial enviada correctamente',
    countRecords: countWhere(conditions, 'Cc__c'),
    countChange: 1,
  },
];
