import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { useOrg } from '../../../../testing/org';
import { button, render, tap, texts } from '../../../../testing/screen';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecurrenciaVisitaDistService } from '../../../services/data/recurrencia-visita-dist.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { EventsService } from '../../../services/screen/events.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { EliminarRecurrenciaModalComponent } from '../eliminar-recurrencia-modal/eliminar-recurrencia-modal.component';
import { RecurrenceCarouselComponent } from './recurrence-carousel.component';

const [ana, luis] = demoUsers;

describe('Carousel of the agenda', () => {
  const org = useOrg();
  let fixture: ComponentFixture<RecurrenceCarouselComponent>;
  const openModal = vi.fn();

  afterEach(() => void vi.useRealTimers());

  async function open(profile: string): Promise<void> {
    Object.assign(TestBed.inject(NotificationsService), { openModal });
    TestBed.inject(ProfileDataService).myProfile = profile;
    TestBed.inject(AccountDataService).set(
      ['a', 'b', 'c', 'd', 'e'].map((Id) => ({ Id, Name: Id, BillingAddress: { city: Id } })),
    );
    const { userId } = TestBed.inject(UserDataService);
    TestBed.inject(RecurrenciaVisitaDistService).set(
      [1, 2, 3, 4, 5, 6, 7].map((number) => ({
        Id: `${number}`,
        Velmo_fld_distribuidorName__c: `${number}`,
        Velmo_fld_gestorComercial__c: userId,
        Velmo_fld_recurrencia__c: true,
        Velmo_fld_fechaAlerta__c: '2026-01-02',
      })),
    );
    await org.answer('visitasPdv', { body: ['e', 'gone', 'd', 'c', 'a'].map((Id) => ({ Id })) });
    fixture = render(RecurrenceCarouselComponent);
  }

  /**
   * Returns the names on the visible cards, and the total number of cards. Each name has one character, so
   * "123 7" means that the cards "1", "2" and "3" are visible, of seven in total.
   */
  function visibleCards(): string {
    fixture.detectChanges();
    const element = fixture.nativeElement as HTMLElement;
    const names = texts(element, '.card-to-drag h3');
    return `${names.join('')} ${element.querySelector('.total b')!.textContent}`;
  }
  async function tapAndWait(name: string): Promise<string> {
    tap(fixture, name);
    await org.waitForResponses();
    return visibleCards();
  }

  it('does not scroll beyond the first and the last card', async () => {
    await open('GCC');
    expect(await tapAndWait('Ver Distribuidor')).toBe('123 7');
    expect(await tapAndWait('Anterior')).toBe('123 7');
    expect(await tapAndWait('Siguiente')).toBe('456 7');
    expect(await tapAndWait('Siguiente')).toBe('7 7');
    expect(await tapAndWait('Siguiente')).toBe('7 7');
    expect(fixture.componentInstance.entryAt(0)).toMatchObject({ distribuidor: { Id: '7' } });

    // The carousel shows up to three cards at a time. If the user removes the only visible card, the carousel
    // shows the three cards before it.
    openModal.mockImplementation(async (_, { recurrenciaDistribuidor }) => {
      recurrenciaDistribuidor.distribuidor.Velmo_fld_recurrencia__c = false;
    });
    expect(await tapAndWait('Eliminar')).toBe('456 6');
  });

  it('updates the cards when the store of the selected list changes', async () => {
    await open('GCC');
    expect(await tapAndWait('Ver Distribuidor')).toBe('123 7');
    const store = TestBed.inject(RecurrenciaVisitaDistService);
    const undo = store.anticipate(store.find('1')!, { Velmo_fld_fechaAlerta__c: '2099-01-01' });
    TestBed.tick();
    const after = visibleCards();
    undo();
    TestBed.tick();
    expect([after, visibleCards()]).toEqual(['234 6', '123 7']);
  });

  it.each([
    { visit: 'virtual', user: ana, list: 'Ver Recurrencia', esVirtual: true },
    { visit: 'critical', user: luis, list: 'Ver Críticas', esVirtual: false },
  ])(
    'asks a $user.profile user why they cancel a $visit visit, even if the point of sale has visit reminders',
    async ({ user, list, esVirtual }) => {
      await org.signIn(user);
      await org.download();
      openModal.mockReset();
      Object.assign(TestBed.inject(NotificationsService), { openModal });
      const [cuenta] = TestBed.inject(AlertasDataService).dameAlertasRecurrencia();
      cuenta.Velmo_fld_habilitadoParaTelematicas__c = true;
      fixture = render(RecurrenceCarouselComponent);
      await tapAndWait(list);
      const entry = { cuenta, esVirtual };
      expect(fixture.componentInstance.entryAt(0)).toEqual(entry);
      await tapAndWait('Eliminar');
      expect(openModal).toHaveBeenLastCalledWith(EliminarRecurrenciaModalComponent, {
        recurrencia: entry,
      });
    },
  );

  it('shows visits that become due while the agenda stays open', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-12-25T12:00') });
    await open('GCC');
    expect(await tapAndWait('Ver Distribuidor')).toBe(' 0');
    vi.setSystemTime(new Date('2025-12-27T12:00'));
    document.dispatchEvent(new Event('visibilitychange'));
    await org.waitForResponses();
    expect(visibleCards()).toBe('123 7');
  });

  it('shows the points of sale that the user has never visited, and can filter them', async () => {
    await open('PRO QVR');
    expect(visibleCards()).toBe(' –');
    await fixture.componentInstance.obtenerClientesPorUsuario();
    expect(visibleCards()).toBe('edc 4');
    expect(await tapAndWait('Siguiente')).toBe('a 4');

    openModal.mockImplementation(async (_, { recurrenceFilterOptions }) => {
      recurrenceFilterOptions.localidad = 'd';
      return recurrenceFilterOptions;
    });
    expect(await tapAndWait('Filtrar')).toBe('d 4');
    // The user closes the filter dialog without applying the filter. The dialog then remembers the input, but
    // the carousel still shows the same cards.
    openModal.mockImplementation(async (_, { recurrenceFilterOptions }) => {
      recurrenceFilterOptions.localidad = 'c';
    });
    expect(await tapAndWait('Filtrar')).toBe('d 4');
    openModal.mockImplementation(async (_, options) => options.recurrenceFilterOptions);
    expect(await tapAndWait('Filtrar')).toBe('c 4');

    TestBed.inject(EventsService).event.next({ eventName: 'draggablesEvent' });
    expect(visibleCards()).toBe('edc 4');
  });

  it('shows a button to repeat the download of the unvisited points of sale only after the download has failed', async () => {
    await open('PRO QVR');
    await org.answer('visitasPdv', { status: 500, body: 'Sin servicio' });
    const download = fixture.componentInstance.obtenerClientesPorUsuario();
    fixture.detectChanges();
    expect(button(fixture, 'Volver a intentarlo')).toBeUndefined();
    await download;
    await org.answer('visitasPdv', { body: [{ Id: 'e' }] });
    fixture.detectChanges();
    expect(await tapAndWait('Volver a intentarlo')).toBe('e 1');
  });

  it("keeps its cards if the list of unvisited points of sale can't be downloaded, and shows no cards if the list is empty", async () => {
    await open('PRO QVR');
    const { componentInstance: carousel } = fixture;
    await carousel.obtenerClientesPorUsuario();
    await org.answer('visitasPdv', { status: 500, body: 'Sin servicio' });
    await carousel.updateAfterDrop();
    expect(visibleCards()).toBe('edc 4');
    expect(org.shownMessages).toEqual([
      'Error: Algo ha fallado en el servicio para obtener los pdvs sin visitar: compruebe su conexión o vuelva a intentarlo más tarde.',
    ]);
    await org.answer('visitasPdv', { body: '' });
    await carousel.updateAfterDrop();
    expect(visibleCards()).toBe(' 0');
  });
});
