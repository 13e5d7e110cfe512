import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { useOrg } from '../../../testing/org';
import { provideAddress, waitForText, tap, texts } from '../../../testing/screen';
import type { Account } from '../../models/account';
import { AccountDataService } from '../../services/data/account-data.service';
import { ContactDataService } from '../../services/data/contact-data.service';
import { DetalleCupoDataService } from '../../services/data/detalle-cupo-data.service';
import { ImplementacionDataService } from '../../services/data/implementacion-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/screen/network.service';
import { Stores } from '../../services/screen/stores';
import { AccountDetailsPage } from './account-details.page';

describe('Account page', () => {
  const back = vi.fn();
  let parameters: Record<string, string>;
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [{ provide: NavController, useValue: { back } }, provideAddress(() => parameters)],
    }),
  );
  const org = useOrg();
  let accounts: AccountDataService;

  beforeEach(async () => {
    await org.download();
    accounts = TestBed.inject(AccountDataService);
    back.mockReset();
  });

  async function open(id: string, tabInicial?: string) {
    parameters = { id, ...(tabInicial && { tabInicial }) };
    const page = TestBed.createComponent(AccountDetailsPage);
    await waitForRendering(page);
    return page;
  }
  async function waitForRendering(page: ComponentFixture<AccountDetailsPage>): Promise<void> {
    page.detectChanges();
    await page.whenStable();
    page.detectChanges();
    // The first wait only covers the rendering of the selected tab. The tab then loads its own data, so wait
    // again.
    await page.whenStable();
  }
  const selectedTabs = (page: ComponentFixture<AccountDetailsPage>) =>
    texts(page, '[role=tab][aria-selected=true]');
  async function selectTab(page: ComponentFixture<AccountDetailsPage>, name: string) {
    tap(page, name);
    await waitForRendering(page);
  }

  it('keeps its selected tab and still saves changes to its own account after a second account page was opened and closed', async () => {
    const [firstAccount, secondAccount]: Account[] = accounts.getAccountsNoDis();
    const first = await open(firstAccount.Id, 'datos');
    await selectTab(first, 'Contactos');
    const second = await open(secondAccount.Id);
    await selectTab(second, 'Volumen y condiciones');
    second.destroy();

    await waitForRendering(first);
    expect(selectedTabs(first)).toEqual(['Datos y Segmentación', 'Contactos']);
    await org.client.clearRequests();
    await selectTab(first, 'Marcado para baja');
    await org.waitForMessages('Datos guardados correctamente');
    const [{ url }] = await org.writes('PATCH');
    expect(url.split('/').at(-1)).toBe(firstAccount.Id);
  });

  it.each([
    ['datos', 'Datos y Segmentación'],
    ['volumen', 'Volumen y condiciones'],
    ['nothing of the kind', undefined],
  ])(
    'opens the requested tab, or the first one if the requested tab doesn\'t exist (requested: "%s")',
    async (view, name) => {
      const page = await open(accounts.getAccountsNoDis()[0].Id, view);
      expect(selectedTabs(page)[0]).toBe(name ?? texts(page, '[role=tab]')[0]);
    },
  );

  it('opens the page "Surtido" if a link requests the PICOS tab, even if the user last looked at the page "Calidad" of this tab', async () => {
    const { Id } = accounts.getAccountsNoDis()[0];
    const first = await open(Id);
    await selectTab(first, 'PICOS');
    await selectTab(first, 'Calidad');
    expect(selectedTabs(first)).toEqual(['PICOS', 'Calidad']);
    expect(selectedTabs(await open(Id, 'picos'))).toEqual(['PICOS', 'Surtido']);
  });

  it.each([
    ['GCA', 1],
    ['GCC', 0],
  ])(
    'requests the potential medal only while there is a connection, and not for GCC users (user: %s, requests: %i)',
    async (profile, times) => {
      TestBed.inject(ProfileDataService).myProfile = profile;
      await org.client.clearRequests();
      await open(accounts.getAccountsNoDis()[0].Id);
      const countRequests = async () =>
        (await org.client.requests()).filter(({ url }) => url.includes('opbPotencial')).length;
      await vi.waitFor(async () => expect(await countRequests()).toBe(times));

      TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
      await open(accounts.getAccountsNoDis()[0].Id);
      expect(org.shownMessages).toHaveLength(times);
      expect(await countRequests()).toBe(times);
    },
  );

  it('downloads contacts, quotas and installations again when it opens', async () => {
    const stores = [ContactDataService, DetalleCupoDataService, ImplementacionDataService].map(
      (type) => TestBed.inject<{ set(rows: object[]): void; list(): unknown[] }>(type),
    );
    for (const store of stores) store.set([]);
    const page = await open(accounts.getAccountsNoDis()[0].Id);
    page.componentInstance.ionViewDidEnter();
    await vi.waitFor(() => expect(stores.map((store) => store.list().length)).not.toContain(0));
  });

  it('shows a message and goes back if the account is not on the tablet', async () => {
    const page = await open('gone');
    expect(org.shownMessages).toEqual([expect.stringContaining('Esta cuenta')]);
    expect(back).toHaveBeenCalledOnce();
    expect((page.nativeElement as HTMLElement).querySelector('main')).toBeNull();

    // If the user has already gone back while the message was open, the page must not go back again.
    const url = vi.spyOn(TestBed.inject(Router), 'url', 'get');
    url.mockReturnValue('/account-detail/gone');
    const opening = open('gone');
    url.mockRestore();
    await opening;
    expect(back).toHaveBeenCalledOnce();
  });

  it.each([
    ['FROM Account ', 'las cuentas'],
    ['FROM RecordType', 'los tipos de visita y de cuenta'],
  ])(
    'offers a retry if a download that the page needs has failed (query: %s)',
    async (match, missing) => {
      const [{ Id }] = accounts.getAccountsNoDis();
      TestBed.inject(Stores).clearAll();
      await org.answer(match, { drop: true, times: 2 });
      await org.download();
      const page = await open(Id);
      await waitForText(page, `No se han podido descargar ${missing}.`);
      tap(page, 'Volver a intentarlo');
      await vi.waitFor(async () => {
        await waitForRendering(page);
        expect(selectedTabs(page)).toEqual(['Visión global']);
      });
      expect(org.shownMessages).toEqual([]);
    },
  );
});
