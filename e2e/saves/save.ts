import type { Locator, Page } from '@playwright/test';
import type { OrgClient } from '../../org/client';
import { demoUsers } from '../../org/data/organisation';

/** One kind of thing that a user saves. A new screen adds a row for each of its own to a table beside this file. */
export interface Save {
  what: string;
  user: (typeof demoUsers)[number];
  /** Before the sign-in: what the demonstration data lacks. */
  prepare?: (org: OrgClient) => Promise<void>;
  /** Leads to where it is saved, with everything typed. */
  open: (page: Page) => Promise<void>;
  /** The last tap, or the last ones. */
  save: (page: Page) => Promise<void>;
  /** Stands in its request. */
  request: string;
  /** What the user reads of a failure, and of the success if anything. */
  failed: string;
  done?: string;
  /** How many of them the org has, and how many more the save makes. */
  held: (org: OrgClient) => Promise<number>;
  difference: 1 | -1;
}

/** Opens the first point of sale of the home page. */
export const openOutlet = (page: Page) =>
  page.locator('app-account-card').filter({ hasText: 'PDV' }).first().click();

/** Taps the button of a visit, and says that it is meant. */
export async function closeVisit(page: Page, button: 'Finalizar' | 'Anular'): Promise<void> {
  await page.getByRole('button', { name: button }).click();
  await page.locator('ion-alert').getByText('Aceptar').click();
}

export const [ana, luis, marta] = demoUsers;
export const text = (page: Page | Locator, exact: string) => page.getByText(exact, { exact: true });
export const count = (object: string) => async (org: OrgClient) =>
  (await org.records(object)).length;
/** Those with that value in the field or, without one, with any. */
export const countWhere =
  (object: string, field: string, value?: unknown) => async (org: OrgClient) =>
    (await org.records(object)).filter((record) =>
      value === undefined ? record[field] : record[field] === value,
    ).length;

/** How a visit is saved, on whatever screen its day and hour were chosen. */
export const plannedVisit: Omit<Save, 'what' | 'user' | 'open'> = {
  save: (page) => page.getByText('Crear nueva actividad').click(),
  request: 'POST /services/data/v53.0/sobjects/Event',
  failed: 'Algo ha salido mal cuando se intentaba crear la visita',
  done: 'Visita creada correctamente',
  held: count('Event'),
  difference: 1,
};
