import { expect, type Page } from '@playwright/test';
import { dragByFinger, dragByMouse, openNextWeek, openVisit, grabPoint } from '../calendar';
import { openPlan } from './action-plans';
import { ana, text, type Save } from './save';
import { openConditions } from './trade-conditions';
import { pickEnd } from './visit';

/**
 * Change of one of two dates that belong together, such as the end of a visit. The tests check that the save
 * fails if a colleague has changed both dates since the user opened the screen.
 */
export interface DateSave extends Pick<Save, 'title' | 'user' | 'open' | 'save'> {
  object: string;
  /** Dates that a colleague saves after the user has opened the screen, and before the user saves. */
  colleagueDates: Record<string, string>;
}

const movedVisit = {
  object: 'Event',
  colleagueDates: {
    StartDateTime: '2030-01-07T09:00:00.000+0000',
    EndDateTime: '2030-01-07T10:00:00.000+0000',
  },
};

/** Selects a day other than the current value of the field. */
async function pickOtherDay(page: Page, field: string): Promise<void> {
  await page.getByLabel(field).click();
  const picker = page.locator('ion-datetime');
  const month = picker.locator('.calendar-month').nth(1);
  await month.locator('.calendar-day:not([aria-selected=true], [disabled])').last().click();
  await picker.getByText('Aceptar', { exact: true }).click();
}

export const dates: DateSave[] = [
  {
    title: "Changing the end of a visit on the visit's page",
    user: ana,
    open: (page) => openVisit(page, 'Visita al Distribuidor'),
    save: (page) => pickEnd(page, 13),
    ...movedVisit,
  },
  {
    title: 'Changing the end of a visit in a dialog',
    user: ana,
    open: async (page) => {
      await openVisit(page);
      await page.getByLabel('Editar fecha').click();
    },
    save: async (page) => {
      await pickEnd(page, 50);
      await page.locator('modificar-visita-modal ion-button').click();
    },
    ...movedVisit,
  },
  {
    title: 'Dragging the end of a visit in the agenda',
    user: ana,
    open: openNextWeek,
    save: async (page) => {
      const start = await grabPoint(page.locator('.agenda-item').first());
      await dragByFinger(page, start, start);
      const grip = page.locator('.agenda-grip');
      // A selected visit has a dot at its end, which the user drags to change the length. The calendar shows
      // two dots until it has noticed that the finger was lifted, so wait until there is only one.
      await expect(grip).toHaveCount(1);
      const end = await grabPoint(grip);
      await dragByFinger(page, end, { x: end.x, y: end.y + 60 });
    },
    ...movedVisit,
  },
  {
    title: 'Dragging a visit to another hour',
    user: ana,
    open: openNextWeek,
    save: async (page) => {
      const start = await grabPoint(page.locator('.agenda-item').first());
      await dragByMouse(page, start, { x: start.x, y: start.y + 60 });
    },
    ...movedVisit,
  },
  {
    title: 'Changing the last day of an action plan',
    user: ana,
    open: async (page) => {
      await openPlan(page);
      await pickOtherDay(page, 'Fecha fin');
    },
    save: (page) => text(page, 'Guardar').click(),
    object: 'Velmo_obj_planDeAccion__c',
    colleagueDates: { Velmo_fld_inicio__c: '2030-01-07', Velmo_fld_fin__c: '2030-02-07' },
  },
  {
    title: 'Changing the last day of a trade condition',
    user: ana,
    open: async (page) => {
      await openConditions(page);
      await page.getByLabel('Abrir Barril Korvane').click();
      await pickOtherDay(page, 'Fecha de fin');
    },
    save: (page) => text(page, 'Guardar').click(),
    object: 'Condiciones_comerciales__c',
    colleagueDates: { Fecha_inicio__c: '2030-01-07', Fecha_fin__c: '2030-02-07' },
  },
];
