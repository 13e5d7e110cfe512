/*
 * Runs the weekly routes page against a test org and checks what it requests, and when. Each test
 * taps "Agendar Ruta", which loads the routes first if they aren't known yet. That load waits for
 * `runningSaves` of the drafts service, so two tests keep this promise pending to control when the
 * routes may be read.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { render, tap } from '../../../testing/screen';
import { AccountDataService } from '../../services/data/account-data.service';
import { LoadingService } from '../../services/screen/loading.service';
import { RouteDraftsService } from '../../services/visits/route-drafts.service';
import { ActivityRutasPage } from './activity-rutas.page';
import { GenerarRutaModalComponent } from './generar-ruta-modal/generar-ruta-modal.component';

const noRecords = { totalSize: 0, records: [] };

describe('Weekly routes page', () => {
  const org = useOrg();

  it.each([
    ['has left the perimeter', undefined, 'Visitas volcadas correctamente', 4],
    ['no longer exists', { body: noRecords }, 'La ruta seleccionada tiene un PdV no valido', 0],
    ['is unknown', { drop: true }, 'Error en la peticion para crear las visitas', 0],
  ])(
    'plans the visits of a route only after the download of a missing account: one that %s',
    async (_, answer, message, visitCount) => {
      vi.spyOn(TestBed.inject(NavController), 'navigateBack').mockResolvedValue(true);
      await org.download();
      // The handler runs when the page opens the dialog, after the routes have been loaded. The
      // account therefore disappears just before the page checks the outlets of the chosen route.
      // The handler can use `page`, which is declared below, because it doesn't run before the
      // tap.
      org.dialogResults.set(
        GenerarRutaModalComponent,
        async ({ ruta, lunes }: Record<string, { value: string }[]>) => {
          const accounts = TestBed.inject(AccountDataService);
          const [route] = page.componentInstance['listadoRutas'];
          accounts.remove(accounts.getAccountById(route.rutasPdv[1].pdv)!);
          if (answer) await org.answer('FROM Account WHERE Id IN', answer);
          return { rutaId: ruta[0].value, fechaRuta: lunes[0].value };
        },
      );
      const page = render(ActivityRutasPage);
      tap(page, 'Agendar Ruta');
      await org.waitForMessages(expect.stringContaining(message));
      // If one account can't be found, no visit may be written, not even for the other lines of
      // the route.
      expect(await org.writes()).toHaveLength(visitCount);
    },
  );

  it('does not read the routes after a running save if the user has left the page meanwhile', async () => {
    let endSave!: () => void;
    TestBed.inject(RouteDraftsService).runningSaves = new Promise((resolve) => (endSave = resolve));
    tap(render(ActivityRutasPage), 'Agendar Ruta');
    // Leave before the save ends, because the page checks whether it is obsolete as soon as
    // `runningSaves` resolves.
    TestBed.inject(LoadingService).leaveTab();
    endSave();
    await org.waitForResponses();
    expect(await org.client.requests()).toEqual([]);
  });

  it("does not wait for the previous user's saves", async () => {
    // This promise never resolves. If the next user's page waited for it, the request expected
    // below would never be sent.
    TestBed.inject(RouteDraftsService).runningSaves = new Promise(() => undefined);
    await org.signOut();
    await org.signIn(demoUsers[1]);
    tap(render(ActivityRutasPage), 'Agendar Ruta');
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
  });
});
