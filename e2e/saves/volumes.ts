import type { Page } from '@playwright/test';
import { choose } from '../fixtures';
import { ana, count, countWhere, openOutlet, text, type Save } from './save';

const potentials = 'KX_obj_volPotencial__c';

export async function openPotentials(page: Page): Promise<void> {
  await openOutlet(page);
  for (const name of ['Volumen y condiciones', 'Potencial'])
    await page.getByRole('tab', { name, exact: true }).click();
}

export const volumes: Save[] = [
  {
    title: 'Creating a potential volume',
    user: ana,
    open: async (page) => {
      await openPotentials(page);
      await text(page, 'Nueva linea').click();
      await choose(page, 'Tipo', 'Paralelo');
      await choose(page, 'Envase', 'Otras Botellas');
      await choose(page, 'Segmento', 'Especiales');
      await choose(page, 'Marca', 'Vedra Mayor');
      await choose(page, 'Formato', '75 cl');
      await page.getByLabel('Volumen Litros/Año').fill('37,5');
    },
    save: (page) => page.locator('ion-modal ion-button').click(),
    request: `POST /services/data/v53.0/sobjects/${potentials}`,
    errorMessage: 'Algo ha salido mal cuando se intentaba crear el volumen potencial',
    successText: '¡Creado!',
    countRecords: count(potentials),
    countChange: 1,
  },
  {
    title: 'Changing a potential volume',
    user: ana,
    open: async (page) => {
      await openPotentials(page);
      await page
        .getByRole('button', { name: /^Editar/ })
        .first()
        .click();
      await page.getByLabel('Volumen Litros/Año').fill('77,5');
    },
    save: (page) => page.locator('ion-modal ion-button').click(),
    request: 'PATCH',
    errorMessage: 'Algo ha salido mal durante la modificacion',
    successText: 'La modificacion fue exitosa',
    countRecords: countWhere(potentials, 'KX_fld_volumen__c', 77.5),
    countChange: 1,
  },
  {
    title: 'Deleting a potential volume',
    user: ana,
    open: openPotentials,
    save: (page) =>
      page
        .getByRole('button', { name: /^Eliminar/ })
        .first()
        .click(),
    request: 'DELETE',
    errorMessage: 'No se ha podido borrar',
    countRecords: count(potentials),
    countChange: -1,
  },
];
