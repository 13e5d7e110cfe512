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
  failed: string | RegExp;
  done?: string;
  /** How many of them the org has, and how many more the save makes. */
  held: (org: OrgClient) => Promise<number>;
  difference: 1 | -1;
}

/** What a colleague changes while the user is busy: fields that no save here is about. */
const colleague: Record<string, Record<string, unknown>> = {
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

/** Lets him do so, and gives what tells which of his changes are gone. */
export async function letColleagueWork(org: OrgClient): Promise<() => Promise<string[]>> {
  await org.steer({ changes: colleague });
  const changed = new Set<unknown>();
  for (const object of Object.keys(colleague))
    for (const { Id } of await org.records(object, 'Id')) changed.add(Id);
  return async () => {
    const undone: string[] = [];
    for (const [object, fields] of Object.entries(colleague))
      for (const row of await org.records(object, 'Id', ...Object.keys(fields)))
        for (const [name, value] of Object.entries(fields))
          if (changed.has(row['Id']) && row[name] !== value) undone.push(`${object}.${name}`);
    return undone;
  };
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
  (await org.records(object, 'Id')).length;
/** Those with that value in the field or, without one, with any. */
export const countWhere =
  (object: string, field: string, value?: unknown) => async (org: OrgClient) =>
    (await org.records(object, field)).filter((record) =>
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
