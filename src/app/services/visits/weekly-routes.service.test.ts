import { TestBed } from '@angular/core/testing';
import { lostResponse, useOrg } from '../../../testing/org';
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
