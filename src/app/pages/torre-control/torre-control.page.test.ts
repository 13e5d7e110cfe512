import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import { button, render, waitForText, tap } from '../../../testing/screen';
import { WindowBlocked } from '../../device/open-window';
import { SystemBrowser } from '../../device/system-browser';
import { CaseDataService } from '../../services/data/case-data.service';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { connectionFailureMessage } from '../../services/utils/messages';
import { ModalSoporteComponent } from './modal-soporte/modal-soporte.component';
import { TorreControlPage } from './torre-control.page';

describe('Support requests page', () => {
  const openPage = vi.fn();
  const openForm = vi.fn();
  beforeEach(() => {
    openPage.mockReset();
    openForm.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: SystemBrowser, useValue: { open: openPage } },
        { provide: ScreensService, useValue: { openSupportRequest: openForm } },
      ],
    });
  });
  const org = useOrg();
  const accepted = { status: 200, body: { responseCode: '200' } };

  async function open() {
    await org.download();
    const fixture = render(TorreControlPage);
    const screen = fixture.nativeElement as HTMLElement;
    return {
      screen,
      /**
       * Starts a support request of this group with a double tap. Waits until the form or the external system
       * opens, or an error message appears.
       */
      startRequest: async (group: string) => {
        const outcomes = () =>
          [...openPage.mock.calls, ...openForm.mock.calls, ...org.shownMessages].length;
        const previousCount = outcomes();
        org.dialogResults.set(ModalSoporteComponent, { value: group });
        tap(screen, 'Nueva Solicitud de Soporte', 2);
        await vi.waitFor(() => expect(outcomes()).toBe(previousCount + 1));
      },
      selected: () => screen.querySelector('[aria-selected=true]')!.textContent.trim(),
      rows: () => screen.querySelectorAll('tbody tr:not(:has(.empty))').length,
    };
  }
  const recordedRequests = async () =>
    (await org.client.requests())
      .filter(({ url }) => url.endsWith('/FileToCase'))
      .map(({ body }) => body as Record<string, unknown>);
  const address = (link: string) => expect.stringMatching(`/links/${link}$`) as string;

  it.each([
    ['1', { status: '6', grupo: '1' }, 'crearTicketQDK'],
    ['13', { status: '6', grupo: '1' }, 'crearTicketQDK'],
    ['11', { status: '7', grupo: '11' }, 'zuntar'],
  ])(
    'records a support request of group %s in the org, and opens the external system for this group',
    async (group, expectedFields, link) => {
      await org.answer('FileToCase', accepted);
      const page = await open();
      await page.startRequest(group);
      await org.waitForResponses();
      const [request, ...more] = await recordedRequests();
      expect(more).toEqual([]);
      expect(Object.keys(request)).toEqual(['file', 'recordType', 'status', 'grupo', 'idVelmo']);
      expect(request).toMatchObject({
        file: [],
        ...expectedFields,
        recordType: expect.stringMatching(/^012/) as string,
        idVelmo: expect.stringMatching(/^local_\d{12}$/) as string,
      });
      expect(openPage).toHaveBeenCalledExactlyOnceWith(address(link));
    },
  );

  it.each([{ responseCode: '500' }, {}])(
    'opens the external system after every response of the org, such as %j',
    async (body) => {
      await org.answer('FileToCase', { status: 200, body });
      const page = await open();
      await page.startRequest('11');
      expect(openPage).toHaveBeenCalledOnce();
      expect(org.shownMessages).toEqual([]);
    },
  );

  it('sends a support request with the same key until the org has responded, and the next one with a new key', async () => {
    const page = await open();
    for (const failure of [lostResponse, ...Object.values(failures), { status: 200 }]) {
      await org.answer('FileToCase', failure);
      await page.startRequest('1');
    }
    expect(openPage).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual(Array(5).fill(connectionFailureMessage));
    await org.answer('FileToCase', accepted);
    await page.startRequest('13');
    await page.startRequest('1');
    const [first, ...others] = (await recordedRequests()).map(({ idVelmo }) => idVelmo);
    expect(others.map((key) => key === first)).toEqual([true, true, true, true, true, false]);
  });

  it('records a support request only once, even if the browser first blocks the window of the external system', async () => {
    const page = await open();
    const notifications = TestBed.inject(NotificationsService);
    const showAlert = vi.spyOn(notifications, 'showAlert').mockResolvedValue(false);
    openPage.mockRejectedValueOnce(new WindowBlocked());
    await page.startRequest('1');
    await vi.waitFor(() => expect(showAlert).toHaveBeenCalledOnce());
    await org.waitForResponses();
    await page.startRequest('1');
    expect(openPage).toHaveBeenCalledTimes(2);
    expect(await recordedRequests()).toHaveLength(1);
  });

  it('does not record a support request if the link to its external system is missing', async () => {
    const page = await open();
    TestBed.inject(EnlaceDataService).setEnlaces([{ Name: 'zuntar', URL__c: 'https://z.example' }]);
    await page.startRequest('11');
    expect(await recordedRequests()).toEqual([]);
    expect(org.shownMessages).toEqual([expect.stringContaining('No se puede abrir el enlace')]);
  });

  it('does not offer groups that are switched off in the org, but still names them in old support requests', async () => {
    const groups = [
      { value: '2', label: 'Redes' },
      { value: '4', label: 'Precios', active: false },
    ];
    await org.client.steer({ picklists: { Case: { Velmo_fld_grupo__c: groups } } });
    await TestBed.inject(PicklistsService).download('Case');
    const page = await open();
    const offeredGroups = vi.fn();
    org.dialogResults.set(ModalSoporteComponent, offeredGroups);
    tap(page.screen, 'Nueva Solicitud de Soporte');
    await vi.waitFor(() => expect(offeredGroups).toHaveBeenCalledOnce());
    expect(offeredGroups.mock.lastCall).toEqual([
      { values: [expect.objectContaining({ value: '2' })] },
    ]);
    expect(page.screen.querySelector('tbody')!.textContent).toContain('Precios');
  });

  it('opens the form in Velmo if the selected group has no external system', async () => {
    const page = await open();
    await page.startRequest('4');
    expect(openForm).toHaveBeenCalledExactlyOnceWith('4');
    expect(await recordedRequests()).toEqual([]);
  });

  it('refreshes the list of support requests after a new one, and keeps the previous list if the download fails', async () => {
    const page = await open();
    const store = TestBed.inject(CaseDataService);
    tap(page.screen, 'Histórico');
    await vi.waitFor(() => expect(page.selected()).toBe('Histórico'));
    const previousCount = page.rows();
    await org.answer('from Case', { ...failures['cut off'], delay: 300 });
    store.refreshCases.next(true);
    await waitForText(page.screen, 'Actualizando casos...');
    expect(page.screen.textContent).not.toContain('Todavía no tiene');
    await vi.waitFor(() => expect(button(page.screen, 'Volver a intentarlo')).toBeDefined());
    expect([page.selected(), page.rows()]).toEqual(['Histórico', previousCount]);
    expect(org.shownMessages).toEqual([expect.stringContaining('para actualizar los casos')]);
    // The list of support requests is still marked as outdated, so that it is downloaded when the user next
    // opens the page.
    expect(store.refreshCases.value).toBe(true);

    await org.client.steer({ answers: [], pageSize: { Case: 2 } });
    tap(page.screen, 'Volver a intentarlo');
    await vi.waitFor(() => expect(page.selected()).toBe('En Curso'));
    expect(button(page.screen, 'Volver a intentarlo')).toBeUndefined();
    expect(store.getCases()).toHaveLength(8);
    expect(store.refreshCases.value).toBe(false);
  });
});
