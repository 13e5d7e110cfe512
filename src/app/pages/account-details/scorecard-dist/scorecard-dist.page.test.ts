/*
 * Taps the three report images twice, first with a connection and then without, and counts what
 * reaches the system browser and the toast service. Only these two ends are replaced, so the check
 * of the connection in between runs for real.
 */
import { TestBed } from '@angular/core/testing';
import { render } from '../../../../testing/screen';
import { SystemBrowser } from '../../../device/system-browser';
import { Account } from '../../../models/account';
import { ConnectionStatusEnum, NetworkService } from '../../../services/screen/network.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScorecardDistPage } from './scorecard-dist.page';

it('"Reporting" tab: a tap on a report opens its web address, or shows a message if there is no connection', async () => {
  // Spying on the prototype catches calls on whichever instance the injector creates.
  const open = vi.spyOn(SystemBrowser.prototype, 'open').mockResolvedValue();
  const showToast = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showToast } }],
  });
  const page = render(ScorecardDistPage, {
    account: new Account({ Id: 'norte', KX_fld_disId__c: 'D0001' }),
  });
  // The click lands on the image and bubbles up to the button, which holds the handler.
  const openReport = (name: string) =>
    (page.nativeElement as HTMLElement).querySelector<HTMLElement>(`[alt="${name}"]`)!.click();
  const names = ['Scorecard', 'Sell In', 'Sell Out'];
  names.forEach(openReport);
  await page.whenStable();
  expect(open.mock.calls.flat()).toEqual(
    ['scorecard', 'sell-in', 'sell-out'].map((report) => `${location.origin}/links/${report}`),
  );

  TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
  names.forEach(openReport);
  // Still 3 calls, all from the first round, so the offline taps added none. Nothing is awaited
  // after those taps, so each toast has to be requested within the click itself.
  expect(open).toHaveBeenCalledTimes(3);
  expect(showToast).toHaveBeenCalledTimes(3);
});
