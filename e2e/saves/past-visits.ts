import type { Page } from '@playwright/test';
import type { OrgClient } from '../../org/client';
import { openPastVisit } from '../calendar';
import { selectOptions } from '../fixtures';
import { closeVisit, luis, text, type Save } from './save';

/** Opens a meeting in the visit history, and selects a result. */
async function chooseResult(page: Page): Promise<void> {
  await openPastVisit(page, 'Reunión de Movilización');
  await selectOptions(page, 'Resultados', 'Planes revisados');
}

const countMeetings = (state: string) => async (org: OrgClient) =>
  (await org.records('Event')).filter(
    (visit) => visit['Velmo_fld_resultados__c'] === 'R1' && visit['Velmo_fld_estado__c'] === state,
  ).length;

export const pastVisits: Save[] = [
  {
    title: 'Changing the result of a meeting in the visit history',
    user: luis,
    open: chooseResult,
    // The selected result is only sent when the user leaves the visit, so open the account page. The page
    // with the notes isn't suitable for this test, because opening it would send a rejected result a second
    // time.
    save: async (page) => {
      await text(page, 'Ver Cliente').click();
      await page
        .locator('page-account-details')
        .getByRole('button', { name: 'Volver', exact: true })
        .click();
    },
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para guardar la visita',
    countRecords: countMeetings('1'),
    countChange: 1,
  },
  {
    title: 'Finishing a meeting in the visit history',
    user: luis,
    open: chooseResult,
    save: (page) => closeVisit(page, 'Finalizar'),
    request: 'PATCH /services/data/v53.0/sobjects/Event',
    errorMessage: 'Error en la peticion para finalizar la visita',
    countRecords: countMeetings('3'),
    countChange: 1,
  },
];
