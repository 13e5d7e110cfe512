import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { render, tap } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { AccountDetailsService } from '../../account-details.service';
import { PylService } from '../pyl.service';
import { AccountPylPage } from './account-pyl.page';

describe('Profit and loss page', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({ providers: [AccountDetailsService, PylService] }),
  );
  const org = useOrg();

  async function show(crm = '500001') {
    const page = render(AccountPylPage, { account: new Account({ KX_fld_id__c: crm }) });
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    await vi.waitFor(() => expect(org.openIndicators).toBe(0));
    await page.whenStable();
    const screen = page.nativeElement as HTMLElement;
    const sales = () => screen.querySelector('.result td')?.textContent;
    return { page, screen, sales };
  }

  it('updates the figures when the user selects another period or certain origins', async () => {
    // The test runs on a day in June. In February, the closed month and the year to date would both be
    // January, and their figures would be equal.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 5, 15) });
    const { page, screen, sales } = await show();
    const details = TestBed.inject(AccountDetailsService);
    const monthSales = sales();
    details.tablePLY.set('2');
    await page.whenStable();
    const yearSales = sales();
    expect(yearSales).not.toBe(monthSales);
    expect(screen.querySelector('thead')!.textContent).toContain('RESULTADO DEL AÑO');

    details.disSelected.update(([first, ...others]) => [{ ...first, selected: true }, ...others]);
    await page.whenStable();
    expect(sales()).not.toBe(yearSales);
    expect(screen.querySelector('p')!.textContent).toContain(details.disSelected()[0].name);
    expect(screen.querySelector('p')!.textContent).not.toContain(details.disSelected()[1].name);
  });

  it('offers a retry if the figures could not be loaded', async () => {
    await org.answer('getPylDataTable', failures['cut off']);
    const { screen, sales } = await show();
    expect(screen.textContent).toContain('Mes Cerrado: No disponible');
    expect(sales()).toBeUndefined();

    await org.client.steer({ answers: [] });
    tap(screen, 'Volver a intentarlo');
    await vi.waitFor(() => expect(sales()).toContain('€'));
  });

  it('shows a message if the point of sale has not bought anything', async () => {
    const { screen } = await show('500009');
    expect(screen.querySelector('.empty')!.textContent).toContain('No hay datos');
    expect(screen.querySelector('app-retry')).toBeNull();
  });
});
