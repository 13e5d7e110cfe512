/*
 * Tests the account header together with its nested components against a simulated org. Before
 * each test, the org gets three accounts, one segmentation and two route entries, which are then
 * downloaded into the app's services. show() renders the header for one account, and the tests
 * read its texts, tap its buttons and check the selected tab or the record stored in the org. The
 * dialog for a new front is replaced by the mock showChoice, whose resolved value plays the user's
 * selection.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { AccountEditsService } from '../../../services/accounts/account-edits/account-edits.service';
import { AccountDataService } from '../../../services/data/account-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { DocumentsService } from '../../../services/org/documents.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import type { AccountView } from '../../../services/screen/screens.service';
import { AccountDetailsService } from '../account-details.service';
import { AccountHeaderComponent } from './account-header.component';

/**
 * Has no time zone, so new Date() reads it as local time. The tests compare the saved date of a
 * front change with this same text.
 */
const now = '2027-03-01T09:00:00';
const BillingAddress = { street: 'Calle Mayor 1' };

describe('Account header', () => {
  // Must run before anything is injected, because TestBed can't be configured any more once its
  // injector exists. Hooks run in the order in which they are defined, so this one precedes the
  // setup below.
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let details: AccountDetailsService;
  let header: ComponentFixture<AccountHeaderComponent>;
  /** Mock of the dialog in which the user selects a front. */
  const showChoice = vi.fn<NotificationsService['showChoice']>();

  beforeEach(async () => {
    // Fakes only Date. The timers stay real, so vi.waitFor can keep polling while the saved dates
    // equal the fixed time exactly.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    const account = (Id: string, DeveloperName: string) => ({
      Id,
      RecordType: { DeveloperName },
      BillingAddress,
      PKV_fld_deliveryCompStatus__c: 'Activo',
    });
    await org.client.steer({
      records: {
        Account: [
          account('full', 'KX_rt_pdv'),
          account('bare', 'KX_rt_pdv'),
          account('distributor', 'KX_rt_distribuidor'),
        ],
        KX_obj_segmentacion__c: [
          {
            KX_fld_pdv__c: 'full',
            KX_fld_perfil__c: 'Alba / Bruno',
            KX_fld_frente__c: 'KM',
            Velmo_fld_canalSegunGestor__c: 'CH5',
            KX_fld_canal__c: 'CH4',
            KX_fld_opb__c: 'P',
          },
        ],
        Velmo_obj_rutaPdv__c: [{ Velmo_fld_pdv__c: 'full' }, { Velmo_fld_pdv__c: 'full' }],
      },
    });
    // Has to follow steer(), so that the app's services receive the records defined above.
    await org.download();
    await TestBed.inject(PicklistsService).download('KX_obj_segmentacion__c');
    await org.client.clearRequests();
    // mockReset() also removes resolved values set by an earlier test. Without a new value, the
    // mock returns undefined, which counts as a cancelled dialog.
    TestBed.inject(NotificationsService).showChoice = showChoice.mockReset();
    details = TestBed.inject(AccountDetailsService);
  });
  afterEach(() => vi.useRealTimers());

  // Falls back to a new account without a record type if the id is not among the downloaded
  // accounts. The test account "neither" uses this path.
  function show(id: string): void {
    const account = TestBed.inject(AccountDataService).getAccountById(id);
    header = render(AccountHeaderComponent, {
      account: account ?? new Account({ Id: id, BillingAddress }),
    });
  }
  const screen = () => header.nativeElement as HTMLElement;
  const storedSegmentation = async () => (await org.client.records('KX_obj_segmentacion__c'))[0];

  // The four values of "full" are the profile, the front (KM), the manager's channel (CH5, "Bar")
  // and the channel (CH4, "Cafetería"); its rating P gives the medal "Plata". A distributor has no
  // route text, because its type leaves the resource for the count without parameters. "neither"
  // is not a distributor, so its routes are counted, but it gets no state.
  it.each([
    ['full', 'Rutas asignadas: 2', ['Alba / Bruno', 'Km Cero', 'Bar', 'Cafetería'], ['Plata']],
    ['bare', 'Rutas asignadas: 0', ['', '', '', ''], []],
    ['distributor', '', ['–', 'Activo'], []],
    ['neither', 'Rutas asignadas: 0', [], []],
  ])(
    'shows the address, number of routes and state of an account (test account: "%s")',
    async (id, routes, values, medals) => {
      show(id);
      await header.whenStable();
      expect(texts(header, 'p')[0].replace(/\s+/g, ' ')).toBe(`Calle Mayor 1 ${routes}`.trim());
      expect(texts(header, 'b')).toEqual(values);
      const pictures = [...screen().querySelectorAll('img')].map(({ alt }) => alt);
      // Pictures with an empty alt text are decorative, so they are dropped before the comparison.
      expect(pictures.filter(Boolean)).toEqual(medals);
    },
  );

  it.each(Object.values(failures))(
    'shows a dash if the number of routes could not be loaded',
    async (failure) => {
      await org.answer('rutaPdv', failure);
      show('full');
      // getRutas() catches the error and logs it. The logged error therefore tells the test that
      // the request has failed, and no message may reach the user.
      await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
      expect(texts(header, 'p small')).toEqual(['Rutas asignadas: –']);
      expect(org.shownMessages).toEqual([]);
    },
  );

  it('opens the documents about the profile and the channel, if the account has a profile and a channel', () => {
    const documents = TestBed.inject(DocumentsService);
    const openPerfil = vi.spyOn(documents, 'openPerfil').mockResolvedValue();
    const openCanal = vi.spyOn(documents, 'openCanal').mockResolvedValue();
    show('full');
    // The name of the button is its value followed directly by its caption, without a space
    // between them.
    tap(header, 'Alba / BrunoPerfil');
    tap(header, 'CafeteríaCanal');
    expect(openPerfil).toHaveBeenCalledExactlyOnceWith('Alba / Bruno');
    expect(openCanal).toHaveBeenCalledExactlyOnceWith('CH4');
    show('bare');
    // Empty values are drawn as plain text instead of buttons, so for "bare" only the button for
    // the front remains.
    expect(texts(header, 'button')).toEqual(['MODIFICAR']);
  });

  it('has buttons only for pages that are available for the account', async () => {
    show('bare');
    const views: AccountView[] = ['vision', 'vision-segmentador', 'segmentador-canal'];
    // "vision" is included to show that it adds no button of its own: three pages give two buttons
    // besides "MODIFICAR".
    details.pages.set(views.map((view) => ({ view, load: vi.fn() })));
    header.detectChanges();
    expect(texts(header, 'button')).toEqual(['BARómetro', 'MODIFICAR', 'SEGMENTAR']);
    tap(header, 'BARómetro');
    expect(details.segmentSelected()).toBe('vision-segmentador');
    tap(header, 'SEGMENTAR');
    // Needs waitFor, unlike the tap on "BARómetro", because the tab changes only after the
    // asynchronous access check.
    await vi.waitFor(() => expect(details.segmentSelected()).toBe('segmentador-canal'));

    // Outside the segmentation period, the user can't change the channel of a point of sale that already has
    // one.
    await org.client.steer({ records: { Velmo_cmt_fechaSegmentadorHabilitado__mdt: [] } });
    // Resets the tab, which is still the segmenter from the step above. Otherwise the last
    // expectation could not show that the access was refused.
    details.segmentSelected.set('datos');
    show('full');
    tap(header, 'SEGMENTAR');
    await org.waitForMessages(expect.stringMatching('Fuera de fecha'));
    expect(details.segmentSelected()).toBe('datos');
  });

  it('shows the new front and opens the overview only after the org has accepted the change', async () => {
    details.segmentSelected.set('datos');
    show('full');
    // The user cancels the dialog first. changeFrente() then returns before it starts the loading
    // indicator, so no loading text may appear.
    showChoice.mockResolvedValueOnce(undefined);
    tap(header, 'MODIFICAR');
    await header.whenStable();
    expect(org.loadingTexts).toEqual([]);
    const [title, fronts, selectedFront] = showChoice.mock.lastCall!;
    expect([title, fronts.map(({ label }) => label), selectedFront]).toEqual([
      'Modificación del Frente',
      ['Km Cero', 'Campo Base'],
      'KM',
    ]);

    // With the save refused, change() reports no success. The header must keep "Km Cero" and the
    // tab must stay "datos".
    await org.answer('PATCH', failures['refused by status']);
    showChoice.mockResolvedValue('CB');
    tap(header, 'MODIFICAR');
    await org.waitForMessages(expect.stringMatching(/^Fallo: /));
    expect([texts(header, 'b')[1], details.segmentSelected()]).toEqual(['Km Cero', 'datos']);

    // Removes the refusal. The dialog mock still resolves to CB, so the same tap now succeeds.
    await org.client.steer({ answers: [] });
    tap(header, 'MODIFICAR');
    await vi.waitFor(() => expect(details.segmentSelected()).toBe('vision'));
    await vi.waitFor(() => expect(texts(header, 'b')[1]).toBe('Campo Base'));
    expect(await storedSegmentation()).toMatchObject({
      KX_fld_frente__c: 'CB',
      Velmo_fld_fechaModificacionFrente__c: now,
    });
  });

  it('offers all fronts as soon as the user has marked the point of sale as seasonal', async () => {
    show('full');
    const account = TestBed.inject(AccountDataService).getAccountById('full')!;
    // The save is deliberately not awaited before the tap: the dialog has to take the pending edit
    // into account. All four fronts are then offered, instead of the two that the previous test
    // gets for KM.
    const save = TestBed.inject(AccountEditsService).change(
      account,
      'KX_fld_temporalidad__c',
      true,
    );
    tap(header, 'MODIFICAR');
    await vi.waitFor(() => expect(showChoice).toHaveBeenCalledOnce());
    expect(showChoice.mock.lastCall![1]).toHaveLength(4);
    await save;
  });

  // CB is one of the two fronts normally offered for KM. Marked as inactive, it must disappear,
  // which leaves KM alone.
  it('lets the user select only fronts that are active in the org', async () => {
    const picklistValues = [
      { value: 'KM', label: 'Km Cero', validFor: null },
      { value: 'CB', label: 'Campo Base', validFor: null, active: false as const },
    ];
    TestBed.inject(PicklistsService).setFields('KX_obj_segmentacion__c', [
      { name: 'KX_fld_frente__c', picklistValues },
    ]);
    show('full');
    tap(header, 'MODIFICAR');
    await vi.waitFor(() => expect(showChoice).toHaveBeenCalledOnce());
    expect(showChoice.mock.lastCall![1].map(({ value }) => value)).toEqual(['KM']);
  });

  it('saves the current date as that of the last front change, even if the user selects the same front again', async () => {
    // KM is already the front of "full". changeFrente() doesn't compare the selection with the
    // current value, so the change is still sent and the date is set.
    showChoice.mockResolvedValue('KM');
    show('full');
    tap(header, 'MODIFICAR');
    await vi.waitFor(async () =>
      expect(await storedSegmentation()).toMatchObject({
        KX_fld_frente__c: 'KM',
        Velmo_fld_fechaModificacionFrente__c: now,
      }),
    );
  });

  it('immediately shows changes of the segmentation that were made on another page', async () => {
    show('full');
    const segmentations = TestBed.inject(SegmentacionDataService);
    // Changes the segmentation through the data service, without touching the header. The header
    // has to follow through its computed signals: CC becomes "Cliente Cima" and the rating O the
    // medal "Oro".
    segmentations.noteUpdated(segmentations.getSegmentacionByPdv('full'), {
      KX_fld_frente__c: 'CC',
      KX_fld_opb__c: 'O',
    });
    await vi.waitFor(() => expect(texts(header, 'b')[1]).toBe('Cliente Cima'));
    expect(screen().querySelector('img[alt=Oro]')).not.toBeNull();
  });
});
