import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { render, tap } from '../../../testing/screen';
import { AccountDataService } from '../../services/data/account-data.service';
import { LoadingService } from '../../services/screen/loading.service';
import { RouteDraftsService } from '../../services/visits/route-drafts.service';
import { ActivityRutasPage } from './activity-rutas.page';
import { GenerarRutaModalComponent } from './generar-ruta-modal/generar-ruta-modal.component';

describe('Weekly routes page', () => {
  const org = useOrg();

  it('plans no visits if an account of the route is not on the tablet', async () => {
    await org.download();
    org.dialogResults.set(
      GenerarRutaModalComponent,
      ({ ruta, lunes }: Record<string, { value: string }[]>) => {
        const accounts = TestBed.inject(AccountDataService);
        const [route] = page.componentInstance['listadoRutas'];
        const missing = route.rutasPdv[1].pdv;
        accounts.set(
          accounts.list().flatMap((account) => (account.Id === missing ? [] : { ...account })),
        );
        return { rutaId: ruta[0].value, fechaRuta: lunes[0].value };
      },
    );
    const page = render(ActivityRutasPage);
    tap(page, 'Agendar Ruta');
    await org.waitForMessages('La ruta seleccionada tiene un PdV no valido');
    expect(await org.writes()).toEqual([]);
  });

  it('does not read the routes after a running save if the user has left the page meanwhile', async () => {
    let endSave!: () => void;
    TestBed.inject(RouteDraftsService).runningSaves = new Promise((resolve) => (endSave = resolve));
    tap(render(ActivityRutasPage), 'Agendar Ruta');
    TestBed.inject(LoadingService).leaveTab();
    endSave();
    await org.waitForResponses();
    expect(await org.client.requests()).toEqual([]);
  });

  it("does not wait for the previous user's saves", async () => {
    TestBed.inject(RouteDraftsService).runningSaves = new Promise(() => undefined);
    await org.signOut();
    await org.signIn(demoUsers[1]);
    tap(render(ActivityRutasPage), 'Agendar Ruta');
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
  });
});
