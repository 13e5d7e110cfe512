import { set, setISODay } from 'date-fns';
import { expect, signIn, test } from './fixtures';
import { account } from './saves/account';
import { accountVisits } from './saves/account-visits';
import { accountsAndAgenda } from './saves/accounts-and-agenda';
import { actionPlans } from './saves/action-plans';
import { alerts } from './saves/alerts';
import { dates } from './saves/dates';
import { exceptions } from './saves/exceptions';
import { expenseDistributions } from './saves/expense-distribution';
import { expenses } from './saves/expenses';
import { freeUnits } from './saves/free-units';
import { implementationRequests } from './saves/implementation-request';
import { externalTickets } from './saves/external-tickets';
import { pastVisits } from './saves/past-visits';
import { picos } from './saves/picos';
import { policies } from './saves/policy';
import { resegmentations } from './saves/resegmentation';
import { applyColleagueChanges } from './saves/save';
import { segmenters } from './saves/segmenters';
import { supportCases } from './saves/support-case';
import { tradeConditions } from './saves/trade-conditions';
import { tradePlans } from './saves/trade-plans';
import { visit } from './saves/visit';
import { volumes } from './saves/volumes';

const saves = [
  ...account,
  ...accountVisits,
  ...accountsAndAgenda,
  ...actionPlans,
  ...alerts,
  ...exceptions,
  ...expenseDistributions,
  ...expenses,
  ...freeUnits,
  ...implementationRequests,
  ...externalTickets,
  ...pastVisits,
  ...picos,
  ...policies,
  ...resegmentations,
  ...segmenters,
  ...supportCases,
  ...tradeConditions,
  ...tradePlans,
  ...visit,
  ...volumes,
];

for (const {
  title,
  user,
  prepare,
  open,
  save,
  request,
  errorMessage,
  successText,
  countRecords,
  countChange,
} of saves)
  test(`${title} takes effect exactly once, despite failed attempts and a lost response`, async ({
    page,
    org,
  }) => {
    /**
     * Closes the error message, and declines if it offers a retry. Closes toasts too, because waiting until
     * they close by themselves would slow the test down.
     */
    const closeMessage = async () => {
      const alert = page.locator('ion-alert').filter({ hasText: errorMessage });
      if (await alert.count()) await alert.getByRole('button').first().click();
      await page
        .locator('ion-toast')
        .evaluateAll((toasts) =>
          Promise.all(
            toasts.map((toast) => (toast as unknown as { dismiss(): Promise<boolean> }).dismiss()),
          ),
        );
      await expect(page.getByText(errorMessage)).toHaveCount(0);
    };
    await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
    await prepare?.(org);
    await signIn(page, user.username, user.password);
    await expect(page.locator('app-account-card').first()).toBeVisible();
    await open(page);

    const findOverwrittenFields = await applyColleagueChanges(org);
    const previousCount = await countRecords(org);
    // Three kinds of failures: the org rejects the request, the connection breaks, or the sign-in page of the
    // bar's Wi-Fi responds instead of the org.
    for (const rule of [
      { status: 400, body: [{ message: 'No' }] },
      { drop: true },
      { status: 200 },
    ]) {
      await org.steer({ answers: [{ match: request, ...rule }] });
      await save(page);
      await expect(page.getByText(errorMessage)).toBeVisible();
      await closeMessage();
      expect(await countRecords(org)).toBe(previousCount);
    }

    // The org saves the data, but its response is lost. If the application then shows an error message, the
    // user saves again.
    await org.steer({ answers: [{ match: request, lose: true }] });
    await save(page);
    if (successText) {
      const success = page.getByText(successText);
      await expect(success.or(page.getByText(errorMessage)).first()).toBeVisible();
      await org.steer({ answers: [] });
      if (!(await success.count())) {
        await closeMessage();
        await save(page);
      }
      await expect(success).toBeVisible();
    }
    await expect.poll(() => countRecords(org)).toBe(previousCount + countChange);
    await expect(page.getByText(errorMessage)).toHaveCount(0);
    expect(await findOverwrittenFields()).toEqual([]);
  });

for (const { title, user, open, save, object, colleagueDates } of dates)
  test(`${title} fails if a colleague has changed the dates of the same record`, async ({
    page,
    org,
  }) => {
    await page.clock.setSystemTime(set(setISODay(new Date(), 3), { hours: 9, minutes: 0 }));
    await signIn(page, user.username, user.password);
    await expect(page.locator('app-account-card').first()).toBeVisible();
    await open(page);
    await org.steer({ changes: { [object]: colleagueDates } });
    await save(page);
    await expect(page.getByText('Otra persona ha cambiado las fechas')).toBeVisible();
    for (const row of await org.records(object)) expect(row).toMatchObject(colleagueDates);
  });
