import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { provideAddress, render, tap, texts } from '../../../testing/screen';
import { SelectsAccountPage } from '../../components/accounts/select-accounts/select-accounts.page';
import { AccountDataService } from '../../services/data/account-data.service';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import { ActivityRutasDetailsPage } from './activity-rutas-details.page';

describe('Route editor', () => {
  let id = '';
  beforeEach(
    () => void TestBed.configureTestingModule({ providers: [provideAddress(() => ({ id }))] }),
  );
  const org = useOrg();

  it('keeps the day and hours of the points of sale that stay on the route', async () => {
    await org.download();
    const [{ idRuta, rutasPdv }] = await TestBed.inject(WeeklyRoutesService).read();
    id = idRuta;
    const editor = render(ActivityRutasDetailsPage);
    const lines = () => texts(editor, 'tbody tr');
    const [, stays] = lines();
    expect(stays).toMatch(/\d\d:\d\d/);

    const added = TestBed.inject(AccountDataService)
      .list()
      .find(({ Id }) => !rutasPdv.some(({ pdv }) => pdv === Id))!;
    org.dialogs.set(SelectsAccountPage, ({ accounts }: { accounts: string[] }) =>
      [...accounts, added.Id].map((pdv) => ({
        id: pdv,
        selected: [rutasPdv[1].pdv, added.Id].includes(pdv),
      })),
    );
    tap(editor, 'Agregar PDVs');
    await vi.waitFor(() =>
      expect(lines()).toEqual([stays, expect.stringMatching(`^${added.Name}.*–––`)]),
    );
  });
});
