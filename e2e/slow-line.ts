import type { Page } from '@playwright/test';
import { set, setISODay } from 'date-fns';
import type { OrgClient } from '../org/client';
import { requestsInARow } from '../tools/bench/requests-in-a-row';
import { waitingTime } from '../tools/bench/waiting-time.mjs';
import { openNextWeek, openVisit } from './calendar';
import { pickTime, signIn } from './fixtures';
import { confirmDrop, dropCard, startVisitFromCard } from './saves/accounts-and-agenda';
import { openPlans } from './saves/action-plans';
import { openAlerts } from './saves/alerts';
import { openNight, openSheets } from './saves/implementation-request';
import { ana, plannedVisit, text } from './saves/save';
import { campaignsPanel, chooseCampaign, fillInResult } from './saves/visit';
import { openPotentials } from './saves/volumes';

/**
 * Measures how long the user has to wait after a tap. They can go on when nothing covers the page any more and
 * it contains an element that matches the selector.
 */
type Measure = (tap: () => Promise<void>, selector: string) => Promise<void>;
type Action = (page: Page, measure: Measure) => Promise<void>;

/** Global variable of the application, with which scripts can change Ionic's configuration. */
declare const Ionic: { config: { set(name: string, value: unknown): void } };

/** Returns a selector that matches as soon as the element has disappeared from the page. */
const without = (element: string) => `body:not(:has(${element}))`;

const dropOnAgenda: Action = async (page, measure) => {
  await openNextWeek(page);
  await dropCard(page);
  await measure(() => confirmDrop(page), 'ion-alert');
};

/** Fills in and saves the open form that plans a visit. */
const planVisit: Action = async (page, measure) => {
  await pickTime(page, 'Fecha');
  await pickTime(page, 'Hora inicio');
  await measure(() => plannedVisit.save(page), without('add-activity-modal'));
};

const planFromAlert: Action = async (page, measure) => {
  await openAlerts(page, 'Aperturas');
  const plan = text(page, 'Agendar Visita').first();
  await measure(() => plan.click(), 'add-activity-modal');
  await planVisit(page, measure);
};

const planFromCard: Action = async (page, measure) => {
  await startVisitFromCard(page);
  await planVisit(page, measure);
};

const saveResult: Action = async (page, measure) => {
  await fillInResult(page);
  const form = 'app-result-form';
  await measure(() => page.locator(form).getByText('Guardar').click(), without(form));
};

/** Finishes or annuls the open visit. The user waits twice: before the question and after it. */
async function closeVisit(page: Page, measure: Measure, button: string): Promise<void> {
  await measure(() => page.getByRole('button', { name: button }).click(), 'ion-alert');
  const confirm = page.locator('ion-alert').getByText('Aceptar');
  await measure(() => confirm.click(), without('page-activity-details'));
}

const finishVisit: Action = async (page, measure) => {
  // A visit can only be finished if it has a result.
  await saveResult(page, (tap) => tap());
  await closeVisit(page, measure, 'Finalizar');
};

const annulVisit: Action = async (page, measure) => {
  await openVisit(page);
  await closeVisit(page, measure, 'Anular');
};

const saveCampaign: Action = async (page, measure) => {
  await openVisit(page);
  await chooseCampaign(page);
  const save = text(campaignsPanel(page), 'Guardar');
  await measure(() => save.click(), 'app-campaigns-panel ion-menu:not(.show-menu)');
};

const chooseSheet: Action = async (page, measure) => {
  const sheet = text(await openSheets(page), 'Noche Vedra');
  await measure(() => sheet.click(), 'page-select-fichas .ticked');
};

const requestMaterial: Action = async (page, measure) => {
  await openNight(page);
  await measure(() => text(page, 'Enviar').click(), 'ion-alert');
};

const saveActionPlan: Action = async (page, measure) => {
  await openPlans(page);
  await text(page, 'Añadir plan').click();
  await page.getByLabel('Descripción').fill('Terraza nueva');
  await measure(() => text(page, 'Guardar').click(), without('page-account-action-plan-details'));
};

const importSales: Action = async (page, measure) => {
  await openPotentials(page);
  await text(page, 'Informe ventas').click();
  await text(page, 'Volcado datos').click();
  const confirm = page.locator('ion-alert').getByText('Aceptar');
  await measure(() => confirm.click(), '[aria-label="Volumen potencial"] .actions');
};

/**
 * Frequent actions of a sales manager. `targets` has the seconds that the user should wait after each measured
 * tap, if every response of the org takes one second.
 */
export const actions = {
  'drop a card on the agenda': { act: dropOnAgenda, targets: [2.2] },
  'plan a visit from an alert': { act: planFromAlert, targets: [0.1, 1.1] },
  "plan a visit from an account's card": { act: planFromCard, targets: [1.1] },
  'save a result': { act: saveResult, targets: [2.1] },
  'finish a visit': { act: finishVisit, targets: [1.1, 2.1] },
  'annul a visit': { act: annulVisit, targets: [1.1, 2.1] },
  'save a campaign': { act: saveCampaign, targets: [3.1] },
  'choose a promotional sheet': { act: chooseSheet, targets: [1.1] },
  'send a material request': { act: requestMaterial, targets: [4.1] },
  'save an action plan': { act: saveActionPlan, targets: [1.1] },
  'import the sales report': { act: importSales, targets: [4.1] },
};

/**
 * Signs a sales manager in, lets them do one of the `actions`, and delays every response of the org by one
 * second meanwhile. For each measured tap, returns how many seconds the user has waited, and how many requests
 * ran one after another in this time.
 */
export async function measureAction(page: Page, org: OrgClient, name: keyof typeof actions) {
  await org.steer({ changes: { KX_obj_segmentacion__c: segmentation } });
  // On a Wednesday morning, visits can be planned for the same day.
  await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
  await signIn(page, ana.username, ana.password);
  await page.locator('app-account-card').first().waitFor();
  // Turn off animations, so that only the requests take time.
  await page.evaluate(() => Ionic.config.set('animated', false));

  const waits: { seconds: number; requests: number }[] = [];
  await actions[name].act(page, async (tap, selector) => {
    // Let earlier saves end first, because their requests don't count.
    await page.waitForFunction(isFree, 'body');
    await org.steer({ answers: [{ match: '', delay: 1000 }] });
    await org.clearRequests();
    const time = await waitingTime(page, tap, isFree, selector);
    const requests = await org.requests();
    // Ignore requests that ended after the wait. On a busy computer, the list may already contain some.
    const awaited = requests.filter(({ end }) => end && end - requests[0]!.start <= time);
    waits.push({ seconds: time / 1000, requests: requestsInARow(awaited) });
    await org.steer({ answers: [] });
  });
  return waits;
}

/** Whether the user can go on. Playwright runs this function in the browser. */
const isFree = (selector: string) =>
  !document.querySelector('ion-loading, .reading') && !!document.querySelector(selector);

/**
 * Segmentation that all points of sale get. Without a profile and a channel, visits there could not be
 * finished. With the execution "EC", planning a visit also marks the point of sale as planned.
 */
const segmentation = {
  KX_fld_ejecucion__c: 'EC',
  KX_fld_perfil__c: 'MIXTO',
  KX_fld_canal__c: 'CH1',
};
