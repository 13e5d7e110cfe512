import { expect, type Page } from '@playwright/test';
import { share } from '../implementation-page';
import { ana, count, countWhere, text, type Save } from './save';

/** Starts a material request with one promotional sheet for "Bar Madroño". */
async function openRequest(page: Page, sheet: string): Promise<void> {
  await page.getByRole('button', { name: 'Planes Trade Mkt' }).click();
  for (const name of ['ACTIVACIONES', 'PLANES NEVERAS Y VISIBILIDAD'])
    await page.getByRole('tab', { name, exact: true }).click();
  await page.locator('app-promociones').getByText('Añadir implementación').click();
  const modal = page.locator('add-implementacion-modal');
  await modal.getByRole('searchbox').fill('Bar Madroño');
  await modal.getByRole('button', { name: 'Bar Madroño' }).first().click();
  await modal.getByText(sheet, { exact: true }).click();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await text(modal, 'Aceptar Fichas').click();
}

/** Starts a material request whose sheet needs no complements. */
async function openNight(page: Page): Promise<void> {
  await openRequest(page, 'Noche Vedra');
  await page.getByLabel('CUPO SOLICITADO').fill('2');
}

const request = {
  user: ana,
  save: (page: Page) => text(page, 'Enviar').click(),
  failed: 'Ha habido un error',
  difference: 1,
} as const;
const implementations = 'Velmo_obj_implementacion__c';

export const implementationRequests: Save[] = [
  {
    ...request,
    what: 'Creating an implementation without a service order',
    open: async (page) => {
      await openRequest(page, 'Fiestas del barrio');
      await share(page, 'Fiestas', 2);
    },
    request: 'crearImplementacion ',
    done: 'La implementación se ha creado correctamente',
    held: count(implementations),
  },
  {
    ...request,
    what: 'Creating an implementation with a service order',
    open: openNight,
    request: 'crearImplementacionGuardar',
    done: 'Orden creada',
    held: count(implementations),
  },
  {
    ...request,
    what: 'Creating the service order of an implementation',
    open: openNight,
    request: 'postAltaOrdenMaterial',
    done: 'Orden creada',
    held: countWhere(implementations, 'Velmo_fld_codigoODSFrostel__c'),
  },
];
