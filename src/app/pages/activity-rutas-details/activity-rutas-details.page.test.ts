import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { provideAddress, render, tap, texts } from '../../../testing/screen';
import { SelectsAccountPage } from '../../components/accounts/select-accounts/select-accounts.page';
import { AccountDataService } from '../../services/data/account-data.service';
import { Stores } from '../../services/screen/stores';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import { ActivityRutasDetailsPage } from './activity-rutas-details.page';

describe('Route editor', () => {
  let id = '';
  beforeEach(
    () => void TestBed.configureTestingModule({ providers: [provideAddress(() => ({ id }))] }),
  );
  const org = useOrg();

  it('keeps the day and hours of a point of sale when the user adds and removes others', async () => {
    await org.download();
    const [{ idRuta, rutasPdv }] = await TestBed.inject(WeeklyRoutesService).read();
    id = idRuta;
    const editor = render(ActivityRutasDetailsPage);
    const lines = () => texts(editor, 'tbody tr');
    const [, keptLine] = lines();
    expect(keptLine).toMatch(/\d\d:\d\d/);

    const addedAccount = TestBed.inject(AccountDataService)
      .list()
      .find(({ Id }) => !rutasPdv.some(({ pdv }) => pdv === Id))!;
    org.dialogResults.set(SelectsAccountPage, ({ accounts }: { accounts: string[] }) =>
      [...accounts, addedAccount.Id].map((pdv) => ({
        id: pdv,
        selected: [rutasPdv[1].pdv, addedAccount.Id].includes(pdv),
      })),
    );
    tap(editor, 'Agregar PDVs');
    await vi.waitFor(() =>
      expect(lines()).toEqual([keptLine, expect.stringMatching(`^${addedAccount.Name}.*–––`)]),
    );
  });

  it('can be used as soon as the org has accepted the removal of a point of sale', async () => {
    await org.download();
    const [{ idRuta, rutasPdv }] = await TestBed.inject(WeeklyRoutesService).read();
    id = idRuta;
    const editor = render(ActivityRutasDetailsPage);
    const selection = rutasPdv.map(({ pdv }, index) => ({ id: pdv, selected: index > 0 }));
    org.dialogResults.set(SelectsAccountPage, selection);
    tap(editor, 'Agregar PDVs');
    await vi.waitFor(() => expect(texts(editor, 'tbody tr')).toHaveLength(rutasPdv.length - 1));
    tap(editor, 'Guardar');
    await org.waitForMessages('Confirmación: La ruta se ha guardado correctamente');
    await TestBed.inject(Stores).waitForSaves();
    expect(org.loadingTexts).toEqual(['Guardando ruta']);
  });
});
