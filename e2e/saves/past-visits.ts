import type { Page } from '@playwright/test';
import type { OrgClient } from '../../org/client';
import { openPastVisit } from '../calendar';
import { tick } from '../fixtures';
import { closeVisit, luis, text, type Save } from './save';

/** Opens a meeting, and chooses what came of it. */
async function chooseResult(page: Page): Promise<void> {
  await openPastVisit(page, 'Reunión de Movilización');
  await tick(page, 'Resultados', 'Planes revisados');
}

const countMeetings = (state: string) => async (org: OrgClient) =>
  (await org.records('Event')).filter(
    (visit) => visit['Velmo_fld_resultados__c'] === 'R1' && visit['Velmo_fld_estado__c'] === state,
  ).length;

export const pastVisits: Save[] = [
  {
    what: 'what came of a meeting in the history',
    user: luis,
    open: chooseResult,
    // On the way to its account, and back. The page of its notes would send a refused change again.
    save: async (page) => {
      await text(page, 'Ver Cliente').click();
      await page
        .locator('page-account-details')
        .getByRole('button', { name: 'Volver', exact: true })
        .click();
    },
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    failed: 'Error en la peticion para guardar la visita',
    held: countMeetings('1'),
    difference: 1,
  },
  {
    what: 'a meeting finished in the history',
    user: luis,
    open: chooseResult,
    save: (page) => closeVisit(page, 'Finalizar'),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    failed: 'Error en la peticion para finalizar la visita',
    held: countMeetings('3'),
    difference: 1,
  },
];
