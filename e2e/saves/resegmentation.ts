import { expect, type Page } from '@playwright/test';
import { accept } from '../fixtures';
import { openLumaro } from '../lumaro-page';
import { ana, count, countWhere, text, type Save } from './save';

/** Enters the expected volume of the first product in the list. */
export async function typeVolume(page: Page, volume: string): Promise<void> {
  await page.getByLabel('Volumen estimado de').first().click();
  await page.locator('ion-modal input').fill(volume);
  await page.getByRole('button', { name: 'Cerrar', exact: true }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
}

async function open(page: Page): Promise<void> {
  await openLumaro(page, 'Resegmentar');
  await typeVolume(page, '77.5');
  await text(page, 'Añadir SKU').click();
  await page.getByLabel('Código de material').fill('70001');
  await page.locator('ion-modal ion-button').click();
  await expect(text(page, 'Korvane Clásica barril 30 L')).toBeVisible();
}

const save = (page: Page) => text(page, 'Guardar').click();
const resegmentation = {
  user: ana,
  open,
  countRecords: count('Lum_obj_resegmentacion__c'),
  countChange: 1,
} as const;

export const resegmentations: Save[] = [
  {
    ...resegmentation,
    title: 'Saving the expected volumes of a point of sale',
    save,
    request: 'postGuardarResegmentar',
    errorMessage: 'Error en la peticion para grabar la resegmentación',
    successText: 'La resegmentación se ha grabado correctamente',
  },
  {
    ...resegmentation,
    title: 'Sending the expected volumes of a point of sale',
    save: (page) => page.getByRole('button', { name: 'Resegmentar', exact: true }).click(),
    request: 'postEnviarResegmentar',
    errorMessage: 'Error en la peticion para enviar la resegmentación',
    successText: 'La resegmentación se ha enviado correctamente',
  },
  {
    ...resegmentation,
    title: 'Creating a potential volume from an expected volume',
    save: async (page) => {
      await save(page);
      await accept(page, 'La resegmentación se ha grabado correctamente');
    },
    request: 'POST /services/data/v53.0/sobjects/KX_obj_volPotencial__c',
    errorMessage: 'Error en la peticion para guardar los volúmenes potenciales',
    countRecords: countWhere('KX_obj_volPotencial__c', 'KX_fld_volumen__c', 77.5),
  },
];
