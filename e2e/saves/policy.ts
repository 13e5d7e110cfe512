import { expect, type Page } from '@playwright/test';
import type { OrgClient } from '../../org/client';
import { editLine, openPolicy } from '../lumaro-page';
import { ana, text, type Save } from './save';

/**
 * Enters a new discount on a product for which a discount is already agreed. The save creates a second policy
 * line, and doesn't change the agreed one.
 */
async function open(page: Page): Promise<void> {
  await openPolicy(page);
  await editLine(page, 'Bebidas del Sur', 'Lumbre barril 50 L');
  await page.getByLabel('BONIFICACIÓN', { exact: true }).fill('3,5');
  await text(page.locator('ion-modal'), 'Guardar').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
}

/** Counts the policy lines, except those that are marked as deleted. */
export const countPolicies = async (org: OrgClient) =>
  (await org.records('Lum_obj_politicacomercial__c')).filter(
    (line) => line['Lum_fld_estado__c'] !== '4',
  ).length;

const policy = {
  user: ana,
  open,
  request: 'postPoliticaComercial',
  errorMessage: 'Error en la peticion para grabar las politicas',
  successText: 'Las politicas se han grabado correctamente',
  countRecords: countPolicies,
  countChange: 1,
} as const;

export const policies: Save[] = [
  {
    ...policy,
    title: 'Saving a commercial policy',
    save: (page) => text(page, 'Guardar').click(),
  },
  {
    ...policy,
    title: 'Requesting approval for a commercial policy',
    save: async (page) => {
      await text(page, 'Solicitar condiciones').click();
      await text(page.locator('ion-alert'), 'Si').click();
      await page.getByLabel('Comentarios').fill('Cliente nuevo');
      await text(page.locator('ion-modal'), 'Solicitar').click();
    },
  },
];
