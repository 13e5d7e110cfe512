import { TestBed } from '@angular/core/testing';
import { addDays } from 'date-fns';
import { useOrg } from '../../../../testing/org';
import { render, texts } from '../../../../testing/screen';
import { AddImplementacionModalComponent } from '../../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { DetalleCupoDataService } from '../../../services/data/detalle-cupo-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { ConnectionStatusEnum, NetworkService } from '../../../services/screen/network.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PromocionesComponent } from './promociones.component';

describe('View with promotional sheets', () => {
  const org = useOrg();
  afterEach(() => vi.useRealTimers());

  async function open() {
    await org.download();
    await TestBed.inject(PicklistsService).download('Velmo_obj_fichaPromocional__c');
    const fixture = render(PromocionesComponent);
    const screen = fixture.nativeElement as HTMLElement;
    return {
      /**
       * Returns the name and the type of each promotional sheet in the table, and the user's quota for it:
       * the assigned amount, and the amount that is still available.
       */
      rows: () => {
        fixture.detectChanges();
        return [...screen.querySelectorAll('tbody tr')].map((row) =>
          texts(row, 'td').filter((_, column) => column !== 2 && column !== 3),
        );
      },
      /** Double-taps the button that starts a new request for promotional material. */
      async add() {
        const button = screen.querySelector('ion-button')!;
        button.click();
        button.click();
        await new Promise((resolve) => setTimeout(resolve));
      },
    };
  }

  it("lists the promotional sheets that are valid today, with the user's quotas", async () => {
    const page = await open();
    expect(page.rows()).toHaveLength(5);
    expect(page.rows()).toContainEqual(['Nevera de barra', 'Barra', '12', '0']);
    TestBed.inject(DetalleCupoDataService).set([]);
    expect(page.rows()).toContainEqual(['Nevera de barra', 'Barra', '–', '–']);
  });

  it('updates the list of valid promotional sheets when the tablet wakes up on another day', async () => {
    const page = await open();
    const names = () => page.rows().map(([name]) => name);
    expect(names()).toContain('Nevera de barra');
    vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 45) });
    document.dispatchEvent(new Event('visibilitychange'));
    expect(names()).toEqual([
      'Terraza de verano',
      'Barra Lumbre',
      'Fiestas del barrio',
      'Noche Vedra',
    ]);
  });

  it('allows new requests for material only if the tablet is online, and not during the hours in which they are blocked', async () => {
    const page = await open();
    const openModal = vi.spyOn(TestBed.inject(NotificationsService), 'openModal');
    const setTime = (now: string) => vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    const cutOffMessage = (reason = '') =>
      expect.stringMatching(RegExp(`fuera del horario de corte${reason}$`)) as string;

    const body = [{ message: 'Su perfil no ve las horas' }];
    await org.answer('Fecha_Implementaciones', { status: 400, body, times: 1 });
    setTime('2026-03-02T12:00+01:00');
    await page.add();
    await org.waitForMessages(cutOffMessage('\nSu perfil no ve las horas'));
    // The second attempt successfully downloads the hours in which users can't request material. 3:00 is one
    // of them.
    setTime('2026-03-02T03:00+01:00');
    await page.add();
    await vi.waitFor(() => expect(org.shownMessages.slice(1)).toEqual([cutOffMessage()]));
    setTime('2026-03-02T12:00+01:00');
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    await page.add();
    expect(org.shownMessages.at(-1)).toBe('Para acceder necesitas estar conectado a internet');
    expect(openModal).not.toHaveBeenCalled();
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Online;
    await page.add();
    expect(openModal).toHaveBeenCalledExactlyOnceWith(AddImplementacionModalComponent);
  });
});
