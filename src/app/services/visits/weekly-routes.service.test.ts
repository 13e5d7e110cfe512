import { TestBed } from '@angular/core/testing';
import { lostResponse, useOrg } from '../../../testing/org';
import { UserDataService } from '../data/user-data.service';
import { WeeklyRoutesService } from './weekly-routes.service';

describe('Weekly routes', () => {
  const org = useOrg();

  it('are ignored if they arrive after the sign-out', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const [{ idRuta }] = await routes.read();
    expect(routes.find(idRuta)?.idRuta).toBe(idRuta);

    await org.answer('getRutasPdv', { delay: 200 });
    const reading = routes.read();
    const rejection = expect(reading).rejects.toThrow();
    await org.signOut();
    await rejection;
    expect(routes.find(idRuta)).toBeUndefined();
  });

  it('are listed once, each with all its lines, even if the org returns routes and lines twice', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const expectedRoutes = await routes.read();
    const route = `getRutasPdv/?idUser=${TestBed.inject(UserDataService).userId}`;
    const { body } = await org.client.send('GET', `/services/apexrest/${route}`);
    const { listadoRutas } = body as { listadoRutas: { rutasPdv: object[] }[] };
    for (const row of listadoRutas) row.rutasPdv = [...row.rutasPdv, ...row.rutasPdv];
    await org.answer(route, {
      body: { ...(body as object), listadoRutas: [...listadoRutas, ...listadoRutas] },
    });
    expect(await routes.read()).toEqual(expectedRoutes);
  });

  it('can be saved if the org returns null because the user has no routes yet', async () => {
    await org.answer('getRutasPdv', { body: { codigoRespuesta: 'OK', listadoRutas: null } });
    expect(await TestBed.inject(WeeklyRoutesService).read()).toEqual([]);
    await org.answer('getRutasPdv', { body: { codigoRespuesta: 'OK' } });
    await expect(TestBed.inject(WeeklyRoutesService).read()).rejects.toThrow();
  });

  it('are removed from the list even if the response to their deletion is lost', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const [{ idRuta, rutasPdv }] = await routes.read();
    await org.answer('deleteRutasPdv', lostResponse);
    await routes.deleteLine(rutasPdv[0].idRutaPdv);
    await routes.deleteRoute(idRuta);
    expect(routes.list().map((route) => route.idRuta)).not.toContain(idRuta);

    await org.answer('deleteRutasPdv', { drop: true });
    await expect(routes.deleteRoute(routes.list()[0].idRuta)).rejects.toThrow();

    const body = { codigoRespuesta: 'KO', mensajeRespuesta: 'Ruta en uso' };
    await org.answer('deleteRutasPdv', { body });
    await expect(routes.deleteRoute(routes.list()[0].idRuta)).rejects.toThrow('Ruta en uso');
  });
});
