import type { Locator, Page } from '@playwright/test';
import type { OrgClient } from '../../org/client';
import { demoUsers } from '../../org/data/organisation';

/**
 * Description of a save that `saves.test.ts` tests, such as deleting a contact. Everything that a user can
 * save needs an entry in one of the lists in this folder.
 */
export interface Save {
  /** Beginning of the test name, such as "Deleting a contact". */
  title: string;
  user: (typeof demoUsers)[number];
  /** Prepares the org before the sign-in, for example with records that the demo data lacks. */
  prepare?: (org: OrgClient) => Promise<void>;
  /** Opens the screen, and enters the data that will be saved. */
  open: (page: Page) => Promise<void>;
  /**
   * Taps the save button, and confirms any question that follows. If the save fails, the test calls this
   * function again.
   */
  save: (page: Page) => Promise<void>;
  /**
   * Text that occurs in the method, address or body of the request that saves the data. The test uses this
   * text to let the request fail.
   */
  request: string;
  /** Message that the user sees if the save fails. */
  errorMessage: string | RegExp;
  /** Text that the user sees after a successful save, if there is one. */
  successText?: string;
  /** Counts the org's records of the kind that the save creates, changes or deletes, such as all contacts. */
  countRecords: (org: OrgClient) => Promise<number>;
  /** Change in the result of `countRecords` after a successful save, such as -1 for a deleted contact. */
  countChange: 1 | -1;
}

/**
 * Fields that a colleague changes during each test, by object. The saves in this folder change other fields,
 * so the colleague's values must be kept.
 */
const colleagueChanges: Record<string, Record<string, unknown>> = {
  Account: { KX_fld_festivoSemanal__c: 'Lunes' },
  Condiciones_comerciales__c: { Condicion_Rappel__c: 'Al trimestre' },
  Contact: { Velmo_fld_telefono5__c: '600 000 000' },
  Event: { Velmo_fld_comentarioProximaVisita__c: 'Preguntar por la terraza' },
  KX_obj_relPdvDis__c: { KX_fld_nombreDistribuidor__c: 'Otro nombre' },
  KX_obj_segmentacion__c: { KX_fld_ensena__c: '3' },
  Lum_obj_politicacomercial__c: { Lum_fld_skuSustitutivo__c: '70099' },
  Punto_del_dia_propuesto_visita__c: { Punto_del_dia__c: 'Carta' },
  Velmo_obj_alertas__c: { Velmo_fld_remark__c: 'Urgente' },
  Velmo_obj_objetivos__c: { Velmo_fld_referencias__c: 'R1' },
  Velmo_obj_planDeAccion__c: { Velmo_fld_comentario__c: 'Visto' },
  Velmo_obj_resultados__c: { Velmo_fld_RapelCaja__c: 7 },
};

/**
 * Changes the fields in `colleagueChanges`, as if a colleague had done so. Returns a function that lists
 * which of these fields the application has overwritten since then.
 */
export async function applyColleagueChanges(org: OrgClient): Promise<() => Promise<string[]>> {
  await org.steer({ changes: colleagueChanges });
  const changedIds = new Set<unknown>();
  for (const object of Object.keys(colleagueChanges))
    for (const { Id } of await org.records(object, 'Id')) changedIds.add(Id);
  return async () => {
    const overwrittenFields: string[] = [];
    for (const [object, fields] of Object.entries(colleagueChanges))
      for (const row of await org.records(object, 'Id', ...Object.keys(fields)))
        for (const [name, value] of Object.entries(fields))
          if (changedIds.has(row['Id']) && row[name] !== value)
            overwrittenFields.push(`${object}.${name}`);
    return overwrittenFields;
  };
}

/** Opens the first point of sale on the home page. */
export const openOutlet = (page: Page) =>
  page.locator('app-account-card').filter({ hasText: 'PDV' }).first().click();

/** Taps the button that finishes or annuls the open visit, and confirms the question that follows. */
export async function closeVisit(page: Page, button: 'Finalizar' | 'Anular'): Promise<void> {
  await page.getByRole('button', { name: button }).click();
  await page.locator('ion-alert').getByText('Aceptar').click();
}

export const [ana, luis, marta] = demoUsers;
export const text = (page: Page | Locator, exact: string) => page.getByText(exact, { exact: true });
export const count = (object: string) => async (org: OrgClient) =>
  (await org.records(object, 'Id')).length;
/**
 * Counts the records whose field has the given value. If no value is given, counts the records whose field
 * isn't empty.
 */
export const countWhere =
  (object: string, field: string, value?: unknown) => async (org: OrgClient) =>
    (await org.records(object, field)).filter((record) =>
      value === undefined ? record[field] : record[field] === value,
    ).length;

/**
 * Save button, request and messages of the form that plans a visit. Many screens open this form, so several
 * tests use these values.
 */
export const plannedVisit: Omit<Save, 'title' | 'user' | 'open'> = {
  save: (page) => page.getByText('Crear nueva actividad').click(),
  request: 'POST /services/data/v53.0/sobjects/Event',
  errorMessage: 'Algo ha salido mal cuando se intentaba crear la visita',
  successText: 'Visita creada correctamente',
  countRecords: count('Event'),
  countChange: 1,
};
