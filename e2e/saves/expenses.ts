import { expect, type Page } from '@playwright/test';
import { choose } from '../fixtures';
import { openLumaro } from '../lumaro-page';
import { ana, count, countWhere, text, type Save } from './save';

const object = 'Lum_obj_gastosExcepcionales__c';
const addLabel = 'Añadir Gastos Extraordinarios';
const form = (page: Page) => page.locator('add-gasto-modal');

async function openExpenses(page: Page): Promise<void> {
  await openLumaro(page, 'Gastos Extraordinarios');
  await expect(text(page, 'Toldo para la terraza')).toBeVisible();
}

export const expenses: Save[] = [
  {
    title: 'Creating an exceptional expense',
    user: ana,
    open: async (page) => {
      await openExpenses(page);
      await text(page, addLabel).click();
      await choose(page, 'Distribuidor', 'Distribuciones Norte');
      await choose(page, 'Tipo', 'Evento');
      await choose(page, 'Concepto', 'Fiesta local');
      await page.getByLabel('Detalle').fill('Verbena de San Juan');
      await page.getByLabel('Importe').fill('150,5');
    },
    // The form closes after a rejection. When the user opens it again, it still has their input.
    save: async (page) => {
      if (!(await form(page).count())) await text(page, addLabel).click();
      await form(page).locator('ion-button').click();
      const closed = page.locator('body:not(:has(add-gasto-modal))');
      await closed.or(text(page, 'Creación realizada')).waitFor();
    },
    request: 'postAnadirGastoExcepcional',
    errorMessage: 'Error en la peticion para crear el gasto',
    successText: 'El gasto se ha grabado correctamente',
    countRecords: countWhere(object, 'Lum_fld_importe__c', 150.5),
    countChange: 1,
  },
  {
    title: 'Deleting an exceptional expense',
    user: ana,
    open: openExpenses,
    save: async (page) => {
      await page
        .getByRole('button', { name: /^Eliminar/ })
        .first()
        .click();
      await text(page.locator('ion-modal'), 'Eliminar').click();
    },
    request: 'DELETE',
    errorMessage: 'No se ha podido borrar',
    successText: 'El gasto excepcional se ha borrado correctamente',
    countRecords: count(object),
    countChange: -1,
  },
];
