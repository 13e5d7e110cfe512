import { expect, type Page } from '@playwright/test';
import { go } from '../fixtures';
import { ana, countWhere, text, type Save } from './save';

const units = 'Lum_obj_unidadesRegaladasRappel__c';

/** Opens the free products of the first distributor, and reduces the number of one product from 6 to 5. */
export async function openFreeUnits(page: Page): Promise<void> {
  await go(page, '/gastos-excepcionales');
  await page.getByRole('tab', { name: 'Unidades Regaladas' }).click();
  const panel = page.locator('app-unidades-regaladas');
  await text(panel, 'Distribuidor').click();
  await page.getByRole('radio').first().click();
  await text(page, 'Aceptar').click();
  await panel.getByLabel('UD 6').first().click();
  await page.locator('ion-modal input').fill('5');
  await page.getByRole('button', { name: 'Cerrar', exact: true }).click();
  await expect(panel.getByLabel('UD 5')).toBeVisible();
}

export const freeUnits: Save[] = [
  {
    title: 'Changing the number of free products',
    user: ana,
    open: openFreeUnits,
    save: (page) => text(page.locator('app-unidades-regaladas'), 'Guardar').click(),
    request: 'postGuardarUnidadesRegaladas',
    errorMessage: /el servicio postGuardarUnidadesRegaladas/i,
    successText: 'Se ha guardado correctamente',
    countRecords: countWhere(units, 'Lum_fld_unidades__c', 5),
    countChange: 1,
  },
  {
    title: 'Settling free products',
    user: ana,
    prepare: async (org) => {
      const [first] = await org.records(units);
      await org.steer({ records: { [units]: [first] } });
    },
    open: openFreeUnits,
    save: (page) => text(page, 'Guardar y liquidar').click(),
    request: 'postEnviarUnidadesRegaladas',
    errorMessage: /el servicio postEnviarUnidadesRegaladas/i,
    successText: 'Se ha guardado y liquidado correctamente',
    countRecords: countWhere(units, 'Lum_fld_liquidada__c', true),
    countChange: 1,
  },
];
