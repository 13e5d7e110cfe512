import { expect, type Page } from '@playwright/test';
import { openLumaro } from '../lumaro-page';
import { ana, countWhere, text, type Save } from './save';

/** Assigns the whole amount of a new exceptional expense to one product. */
async function open(page: Page): Promise<void> {
  await openLumaro(page, 'Gastos Extraordinarios');
  await page.getByRole('button', { name: 'Distribuciones Norte, Toldo' }).click();
  await page
    .getByRole('checkbox', { name: /^Seleccionar (?!todos)/ })
    .first()
    .click();
  await text(page, 'Reparto Automático').click();
  await expect(text(page, 'Sin guardar')).toBeVisible();
}

export const expenseDistributions: Save[] = [
  {
    title: 'Dividing an exceptional expense among products',
    user: ana,
    open,
    save: (page) => text(page, 'Guardar').click(),
    request: 'postGuardarGastos',
    errorMessage: 'Error en la peticion para guardar el reparto de gastos',
    successText: 'El reparto se ha guardado correctamente',
    countRecords: countWhere('Lum_obj_repartoGasto__c', 'Lum_fld_reparto__c'),
    countChange: 1,
  },
  {
    title: 'Sending an exceptional expense for approval',
    user: ana,
    open,
    save: (page) => text(page, 'Enviar').click(),
    request: 'PATCH /services/data/v53.0/sobjects/Lum_obj_gastosExcepcionales__c',
    errorMessage: 'Algo ha salido mal durante la modificación del estado del gasto',
    successText: 'el reparto no se puede cambiar',
    countRecords: countWhere('Lum_obj_gastosExcepcionales__c', 'Lum_fld_estado__c', '3'),
    countChange: 1,
  },
];
