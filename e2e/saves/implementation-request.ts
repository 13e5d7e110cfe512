import { expect, type Locator, type Page } from '@playwright/test';
import { requestMaterial } from '../implementation-page';
import { ana, count, countWhere, text, type Save } from './save';

/**
 * Starts a material request for the point of sale "Bar Madroño". Returns the dialog with its promotional
 * sheets.
 */
export async function openSheets(page: Page): Promise<Locator> {
  await page.getByRole('button', { name: 'Planes Trade Mkt' }).click();
  for (const name of ['ACTIVACIONES', 'PLANES NEVERAS Y VISIBILIDAD'])
    await page.getByRole('tab', { name, exact: true }).click();
  await page.locator('app-promociones').getByText('Añadir implementación').click();
  const modal = page.locator('add-implementacion-modal');
  await modal.getByRole('searchbox').fill('Bar Madroño');
  await modal.getByRole('button', { name: 'Bar Madroño' }).first().click();
  return modal;
}

/** Starts a material request for "Bar Madroño", and selects the given promotional sheet. */
async function openRequest(page: Page, sheet: string): Promise<void> {
  const modal = await openSheets(page);
  await modal.getByText(sheet, { exact: true }).click();
  await expect(page.locator('.reading')).toHaveCount(0);
  await text(modal, 'Aceptar Fichas').click();
}

/** Starts a material request for a promotional sheet that has no secondary materials, such as stickers. */
export async function openNight(page: Page): Promise<void> {
  await openRequest(page, 'Noche Vedra');
  await page.getByLabel('CUPO SOLICITADO').fill('2');
}

const request = {
  user: ana,
  save: (page: Page) => text(page, 'Enviar').click(),
  errorMessage: 'Ha habido un error',
  countChange: 1,
} as const;
const implementations = 'Velmo_obj_implementacion__c';

export const implementationRequests: Save[] = [
  {
    ...request,
    title: 'Creating an installation without a service order',
    open: async (page) => {
      await openRequest(page, 'Fiestas del barrio');
      await requestMaterial(page, 'Fiestas', 2);
    },
    request: 'crearImplementacion ',
    successText: 'La implementación se ha creado correctamente',
    countRecords: count(implementations),
  },
  {
    ...request,
    title: 'Creating an installation with a service order',
    open: openNight,
    request: 'crearImplementacionGuardar',
    successText: 'Orden creada',
    countRecords: count(implementations),
  },
  {
    ...request,
    title: 'Creating the service order of an installation',
    open: openNight,
    request: 'postAltaOrdenMaterial',
    successText: 'Orden creada',
    countRecords: countWhere(implementations, 'Velmo_fld_codigoODSFrostel__c'),
  },
];
