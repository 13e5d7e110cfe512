/*
 * Checks how the segmentation page saves changed values and when it offers the channel segmenter
 * or a plain list of channels. Before each test, one segmentation is stored both in a simulated
 * org and in the local data service, and the page is opened for its account. The tests then fill
 * in selects or click the channel, and compare what the page shows with what the org has.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { componentsIn, fill } from '../../../../../testing/screen';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { Account } from '../../../../models/account';
import { SegmentationChangeService } from '../../../../services/accounts/segmentation-change/segmentation-change.service';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AccountDetailsService } from '../../account-details.service';
import { AccountOtrosDatosPage } from './account-otros-datos.page';

describe('Segmentation page of a point of sale', () => {
  // This hook is registered before those that inject services, because TestBed can't be configured
  // any more after the first injection.
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let page: ComponentFixture<AccountOtrosDatosPage>;
  const channel = 'Canal Horeca segun Gestor';

  beforeEach(async () => {
    const row = {
      Id: 'a04S',
      KX_fld_pdv__c: (await org.client.records('Account'))[0]['Id'],
      KX_fld_frente__c: 'CC',
      KX_fld_ejecucion__c: 'ED',
      Velmo_fld_canalSegunGestor__c: 'CH1',
    };
    await org.client.steer({ records: { KX_obj_segmentacion__c: [row] } });
    // The page and the org must start from the same values, otherwise a restored value couldn't be
    // told from a wrong one.
    TestBed.inject(SegmentacionDataService).setSegmentaciones([row]);
    await TestBed.inject(PicklistsService).download('KX_obj_segmentacion__c');
    // Drops the requests of the setup, so that a test can expect that the page itself sent none.
    await org.client.clearRequests();
    page = TestBed.createComponent(AccountOtrosDatosPage);
    open(row.KX_fld_pdv__c as string);
  });

  function open(Id: string): void {
    page.componentRef.setInput('account', new Account({ Id }));
    page.detectChanges();
  }
  const element = () => page.nativeElement as HTMLElement;
  // Indexes the selects by title after a change detection, so that selects which have just
  // appeared or disappeared are taken into account.
  function selects(): Record<string, SelectInputComponent<string>> {
    page.detectChanges();
    const selectInputs = componentsIn(page, SelectInputComponent<string>);
    return Object.fromEntries(selectInputs.map((select) => [select.title(), select]));
  }
  const selectedValues = () => [selects()['Frente'].data(), selects()['Ejecución'].data()];

  it('shows the selected values while they are being saved, and afterwards the values that the org has', async () => {
    // Only the first PATCH is refused, after 50 ms. The delay leaves time to reopen the page, and
    // the later change is saved normally.
    await org.answer('PATCH', { ...failures['refused by status'], delay: 50, times: 1 });
    fill(page, { Frente: 'CR', Ejecución: 'EC' });
    // The selected values are still shown if the user reopens the page during the save.
    const { Id } = page.componentInstance.account();
    // A new component has no state of its own, so the values it shows must come from a service
    // that outlives the page.
    page.destroy();
    page = TestBed.createComponent(AccountOtrosDatosPage);
    open(Id);
    expect(selectedValues()).toEqual(['CR', 'EC']);
    await org.waitForMessages(failedRequestMessage('modificar la segmentación'));
    // Only the refused field goes back, from CR to CC. The other one keeps EC, because a failure
    // must not undo a different change.
    expect(selectedValues()).toEqual(['CC', 'EC']);
    await vi.waitFor(async () =>
      expect(await org.client.records('KX_obj_segmentacion__c')).toMatchObject([
        { KX_fld_frente__c: 'CC', KX_fld_ejecucion__c: 'EC' },
      ]),
    );
    expect(selectedValues()).toEqual(['CC', 'EC']);
  });

  it('sends no change if the point of sale has no segmentation', async () => {
    // No segmentation is stored for this ID, so there is no record that a change could be written
    // to.
    open('other');
    expect(element().textContent).not.toContain('Editar');
    fill(page, { Frente: 'KM' });
    await org.waitForMessages(expect.stringMatching(/^Error al modificar/));
    // The selection is undone as after a failed request, although nothing was sent.
    await vi.waitFor(() => expect(selectedValues()).toEqual(['', '']));
    expect(await org.client.requests()).toEqual([]);
  });

  // Each row gives the access to the segmenter, whether the account has one, the user's answer,
  // the view expected afterwards and whether the list of channels appears.
  it.each([
    [
      'does not let the user change the channel if the channel segmenter is not available to them',
      false,
      true,
      true,
      'datos',
      false,
    ],
    [
      'opens the channel segmenter if the user accepts the suggestion to use it',
      true,
      true,
      true,
      'segmentador-canal',
      false,
    ],
    [
      'shows a list of channels if the user declines to use the channel segmenter',
      true,
      true,
      false,
      'datos',
      true,
    ],
    [
      'changes nothing if the user does not answer whether to use the channel segmenter',
      true,
      true,
      undefined,
      'datos',
      false,
    ],
    [
      'shows a list of channels if the account has no channel segmenter',
      true,
      false,
      undefined,
      'datos',
      true,
    ],
  ])('%s', async (_, hasAccess, hasSegmenter, answer, view, showsList) => {
    const details = TestBed.inject(AccountDetailsService);
    // The account counts as having a channel segmenter if this view is among its pages.
    details.pages.set(hasSegmenter ? [{ view: 'segmentador-canal', load: vi.fn() }] : []);
    details.segmentSelected.set('datos');
    // Resolves to true, false or undefined. Undefined means that the user gave no answer, which
    // must not be treated like false: only false leads to the list.
    const showQuestion = vi.fn().mockResolvedValue(answer);
    Object.assign(TestBed.inject(NotificationsService), {
      showAlertAceptarCancelarSegmentador: showQuestion,
    });
    vi.spyOn(TestBed.inject(SegmentationChangeService), 'checkSegmenterAccess').mockResolvedValue(
      hasAccess,
    );
    page.detectChanges();
    element().querySelector<HTMLElement>('dd > button')!.click();
    // The access check and the question are asynchronous, so the result can only be checked once
    // the page is stable.
    await page.whenStable();
    // The question makes sense only if the user may open the segmenter and the account has one. It
    // is therefore expected in three of the five rows.
    expect(showQuestion).toHaveBeenCalledTimes(hasAccess && hasSegmenter ? 1 : 0);
    expect(details.segmentSelected()).toBe(view);
    // The select with this title exists only while the list of channels is shown.
    expect(channel in selects()).toBe(showsList);
  });

  it('has a button that opens the channel segmenter if the point of sale has no channel yet', async () => {
    const details = TestBed.inject(AccountDetailsService);
    vi.spyOn(TestBed.inject(SegmentationChangeService), 'checkSegmenterAccess').mockResolvedValue(
      true,
    );
    open('other');
    // Access alone isn't enough: the button appears only after the segmenter is added to the pages
    // below.
    expect(element().querySelector('ion-button')).toBeNull();
    details.pages.set([{ view: 'segmentador-canal', load: vi.fn() }]);
    page.detectChanges();
    element().querySelector<HTMLElement>('ion-button')!.click();
    await page.whenStable();
    expect(details.segmentSelected()).toBe('segmentador-canal');
  });
});
