/*
 * Checks the campaigns panel from the user's side, against a test org whose records and answers
 * each test sets. A test opens the panel with an event, ticks checkboxes and saves, and then
 * compares the list on the screen, the messages, the pending entries and the records that the org
 * really has. Much of it is about failures: a campaign must be neither lost nor added twice when a
 * request is refused or its response is lost. Opening the panel, ticking and saving only start
 * work, so the tests wait for the result before they continue.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { MenuController } from '@ionic/angular';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import { render, tap } from '../../../../testing/screen';
import { Event } from '../../../models/event';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { EventsService } from '../../../services/screen/events.service';
import { VisitFormRegistry } from '../../../services/visits/visit-form-registry';
import { CampaignsPanelComponent } from './campaigns-panel.component';

/**
 * Only "Barril" has a front, so it is listed only for points of sale with the segmentation "KM".
 * Its role and geographical scope serve to check that a new campaign takes them over from its
 * parent.
 */
const parents = [
  { Id: 'a1', Name: 'Terrazas' },
  { Id: 'a2', Name: 'Tapas' },
  {
    Id: 'a3',
    Name: 'Barril',
    Velmo_fld_Frente__c: 'KM',
    Velmo_fld_Roles__c: 'GCA',
    Velmo_fld_AmbitoGeo__c: 'Nacional',
  },
].map((fields) => ({
  ...fields,
  RecordType: { DeveloperName: 'Campa_aPadre' },
  Velmo_fld_Activo__c: true,
}));

describe('Campaigns panel', () => {
  // Shared by all tests, so the calls must be cleared before each one. Otherwise,
  // `toHaveBeenCalledOnce` would also count the calls of earlier tests.
  const menus = { enable: vi.fn(), open: vi.fn(), close: vi.fn() };
  let fixture: ComponentFixture<CampaignsPanelComponent>;
  let screen: HTMLElement;

  beforeEach(() => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({ providers: [{ provide: MenuController, useValue: menus }] });
  });
  const org = useOrg();
  beforeEach(async () => {
    // The records must be in place before the download, and the download must finish before the
    // panel is rendered. Only "bar" has a segmentation, so "pub" gets no campaigns for a certain
    // front.
    await org.client.steer({
      records: {
        Account: [{ Id: 'bar' }, { Id: 'pub' }],
        Event: [{ Id: '00U', Subject: 'Despacho' }],
        KX_obj_segmentacion__c: [{ KX_fld_pdv__c: 'bar', KX_fld_frente__c: 'KM' }],
        Velmo_obj_Campanias__c: parents,
      },
    });
    await org.download();
    fixture = render(CampaignsPanelComponent);
    screen = fixture.nativeElement as HTMLElement;
  });

  // Opens the panel for a visit. Each call also checks that the campaigns of the previous opening
  // disappear at once, before the new list arrives.
  const open = (Id: string, account = 'bar') => {
    TestBed.inject(EventsService).event.next({
      eventName: 'clickMenuCampania',
      eventSF: new Event({ Id, Velmo_fld_cuenta__c: account }),
    });
    fixture.detectChanges();
    expect(listedCampaigns()).toEqual([]);
  };
  /** Returns the names of the campaigns that the panel lists. Selected campaigns have a check mark. */
  const listedCampaigns = () =>
    [...screen.querySelectorAll('ion-checkbox')].map(
      (box) => box.textContent!.trim() + (box.checked ? ' ✓' : ''),
    );
  // Compares the whole list in its order, so a name without a check mark also proves that the
  // campaign is not selected.
  const waitForCampaigns = (...names: string[]) =>
    vi.waitFor(() => expect(listedCampaigns()).toEqual(names));
  // Toggles the campaigns at these positions. A position that is given twice ends up as it was:
  // `tick(0, 1, 2, 1)` selects only the first and third campaigns.
  const tick = (...indexes: number[]) => {
    for (const index of indexes)
      screen.querySelectorAll('ion-checkbox')[index].dispatchEvent(new CustomEvent('ionChange'));
  };
  /** Taps "Guardar" twice, to check that a double tap doesn't save twice. */
  const save = () => tap(screen, 'Guardar', 2);
  // Leaves out the parent campaigns, and sorts the rest so that the order of saving doesn't
  // matter.
  const created = async () =>
    (await org.client.records('Velmo_obj_Campanias__c'))
      .filter((row) => row['CampaniaPadre__c'])
      .map((row) => `${row['Velmo_fld_idVisitaSalesforce__c']}: ${row['Name']}`)
      .sort();

  it('adds each selected campaign once, and closes afterwards', async () => {
    open('00U');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    // Nothing is selected yet, so this must only show a message.
    save();
    await org.waitForMessages('Debe seleccionar una campaña');
    org.shownMessages.length = 0;
    tick(0, 1, 2, 1);
    await waitForCampaigns('Terrazas ✓', 'Tapas', 'Barril ✓');
    save();
    await vi.waitFor(() => expect(menus.close).toHaveBeenCalledOnce());
    expect(await created()).toEqual(['00U: Barril', '00U: Terrazas']);
    const object = 'Velmo_obj_Campanias__c';
    const recordTypes = TestBed.inject(RecordTypeDataService);
    expect(await org.client.records(object)).toContainEqual(
      expect.objectContaining({
        CampaniaPadre__c: 'a3',
        RecordTypeId: recordTypes.getRecordTypeByDeveloperName('Campa_aHijo', object)!.Id,
        Velmo_fld_Roles__c: 'GCA',
        Velmo_fld_AmbitoGeo__c: 'Nacional',
      }),
    );

    open('00U');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    // "Terrazas" already belongs to the visit, and "Tapas" doesn't. The duplicate stops the whole
    // save, so "Tapas" isn't added either, and both lose their check marks.
    tick(0, 1);
    save();
    await org.waitForMessages('Campaña duplicada: La campaña ya existe para esta visita.');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    expect(await created()).toHaveLength(2);
    // This one call comes from the first save. The panel stays open after the duplicate.
    expect(menus.close).toHaveBeenCalledOnce();
  });

  it.each(Object.entries(failures))(
    "adds nothing if the campaigns that the visit already has can't be downloaded: %s",
    async (_, failure) => {
      open('00U');
      await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
      tick(0);
      await org.answer('FROM Velmo_obj_Campanias__c', failure);
      save();
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
      expect(await created()).toEqual([]);
      await waitForCampaigns('Terrazas ✓', 'Tapas', 'Barril');
    },
  );

  it('retries only the campaigns that the org has not confirmed', async () => {
    open('00U');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    tick(0, 1, 2);
    // The org accepts the campaign "Terrazas", but the response is lost, and Velmo can't find out whether the
    // org has the campaign. The org rejects the campaign "Tapas".
    await org.client.steer({
      answers: [
        { match: '"Name":"Terrazas"', ...lostResponse, times: 1 },
        { match: 'CreatedById', drop: true, times: 2 },
        { match: '"Name":"Tapas"', ...failures['refused by status'], times: 1 },
      ],
    });
    save();
    // Only the confirmed campaign "Barril" loses its check mark.
    await waitForCampaigns('Terrazas ✓', 'Tapas ✓', 'Barril');
    expect(org.shownMessages).toEqual([expect.stringContaining('añadir Terrazas, Tapas')]);
    expect(menus.close).not.toHaveBeenCalled();
    expect(pending()).toEqual(['Campaña: Despacho, Terrazas, Tapas']);
    // Deselecting a campaign that could not be saved also removes it from the pending entry, and
    // selecting it again puts it back.
    tick(1);
    expect(pending()).toEqual(['Campaña: Despacho, Terrazas']);
    tick(1);

    // The campaigns of this visit stay pending while the user selects others for another visit.
    open('00V');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    tick(2);
    // "Barril" is selected for the other visit but is not listed here, because a selection only
    // becomes pending when the user tries to save it.
    expect(pending()).toEqual(['Campaña: Despacho, Terrazas, Tapas']);
    const forms = TestBed.inject(VisitFormRegistry);
    // A visit with unconfirmed campaigns has a validation error; a mere selection, as for "00V",
    // causes none.
    const isRefused = (Id: string) => !!forms.findValidationError(new Event({ Id }));
    expect(['00U', '00V'].map(isRefused)).toEqual([true, false]);
    open('00U');
    await waitForCampaigns('Terrazas ✓', 'Tapas ✓', 'Barril');

    save();
    await vi.waitFor(() => expect(menus.close).toHaveBeenCalled());
    expect(pending()).toEqual([]);
    // "Terrazas" appears once, although the org had already accepted it before the retry.
    expect(await created()).toEqual(['00U: Barril', '00U: Tapas', '00U: Terrazas']);
  });

  it("saves selected campaigns even if the list of campaigns can't be downloaded", async () => {
    open('00U');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    tick(0);
    await org.answer('', failures['cut off']);
    save();
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    open('00U');
    // Without the downloaded list, the panel still shows what was selected before.
    await waitForCampaigns('Terrazas ✓');
    save();
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));

    // The user doesn't have to wait for another attempt to download the list.
    await org.answer('getCampanias', { delay: 2000 });
    tap(screen, 'Volver a intentarlo');
    save();
    await vi.waitFor(() => expect(menus.close).toHaveBeenCalledOnce());
    expect(await created()).toEqual(['00U: Terrazas']);
  });

  it('refuses a campaign that the visit already has, but keeps others that could not be saved', async () => {
    open('00U');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    tick(0, 1);
    await org.answer('"Name":"Tapas"', failures['refused by status']);
    save();
    await waitForCampaigns('Terrazas', 'Tapas ✓', 'Barril');
    // This time, nothing is sent, because the campaigns of the visit can't be downloaded.
    tick(2);
    await org.answer('FROM Velmo_obj_Campanias__c', failures['refused by status']);
    save();
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
    await org.client.steer({ answers: [] });
    org.shownMessages.length = 0;
    tick(0);
    save();
    await org.waitForMessages('Campaña duplicada: La campaña ya existe para esta visita.');
    await waitForCampaigns('Terrazas', 'Tapas ✓', 'Barril ✓');
    // "Barril" is pending although it was never sent, because the user has tried to save it.
    expect(pending()).toEqual(['Campaña: Despacho, Tapas, Barril']);
    expect(await created()).toEqual(['00U: Terrazas']);
  });

  it("keeps the selected campaigns until it opens for another visit, and lists only campaigns for the visit's point of sale", async () => {
    open('00U');
    await waitForCampaigns('Terrazas', 'Tapas', 'Barril');
    tick(0, 2);
    // The panel opens for the same visit again, after the segmentation of the point of sale was deleted. The
    // campaign "Barril" is missing, because it is only for points of sale with a certain front.
    await org.client.steer({ records: { KX_obj_segmentacion__c: [] } });
    open('00U');
    await waitForCampaigns('Terrazas ✓', 'Tapas');

    await org.answer('"pdvId":"pub"', {
      delay: 150,
      body: { campanias: [{ campaniaName: 'Late' }] },
    });
    // The panel opens for a third visit while the answer for "pub" is still on its way. The pause
    // of 250 ms outlasts its delay of 150 ms, so the late answer would show up if the panel didn't
    // ignore it.
    open('00V', 'pub');
    open('00W');
    await waitForCampaigns('Terrazas', 'Tapas');
    await new Promise((resolve) => setTimeout(resolve, 250));
    expect(listedCampaigns()).toEqual(['Terrazas', 'Tapas']);
  });

  it('shows different messages if there are no campaigns, and if their download has failed', async () => {
    const text = () => screen.querySelector('ion-content')!.textContent!.trim();
    // An answer without `campanias` counts as a failed download, whereas `null` further down means
    // that there are no campaigns.
    await org.answer('getCampanias', { body: {}, times: 1 });
    open('00U');
    await vi.waitFor(() => expect(text()).toContain('Cargando'));
    await vi.waitFor(() => expect(text()).toContain('No se han podido descargar'));
    await org.answer('getCampanias', { body: { campanias: null } });
    tap(screen, 'Volver a intentarlo');
    await vi.waitFor(() => expect(text()).toBe('No hay campañas para este punto de venta.'));
  });
});
