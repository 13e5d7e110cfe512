import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { render, tap } from '../../../testing/screen';
import { AccountDataService } from '../../services/data/account-data.service';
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
});
