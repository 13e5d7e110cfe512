import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { lineOf, type Ruta } from '../../models/route';
import { UserDataService } from '../../services/data/user-data.service';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import { RouteSavingService } from './route-saving.service';

describe('a route whose answer was lost', () => {
  beforeEach(() => void TestBed.configureTestingModule({ providers: [RouteSavingService] }));
  const org = useOrg();
  let ruta: Ruta;

  const save = () => TestBed.inject(RouteSavingService).save(ruta);
  const routesLikeIt = async () =>
    (await TestBed.inject(WeeklyRoutesService).read()).filter(
      ({ nombreRuta }) => nombreRuta === ruta.nombreRuta,
    );
  /** The org takes the route, and nobody can ask it before the next try. */
  const loseAnswer = () =>
    org.client.steer({
      answers: [
        { match: 'getRutasPdv', delay: 1, times: 1 },
        { match: 'gestionRutaPdv', lose: true, times: 1 },
        { match: 'getRutasPdv', drop: true, times: 1 },
      ],
    });

  beforeEach(async () => {
    const [{ rutasPdv }] = await TestBed.inject(WeeklyRoutesService).read();
    ruta = Object.assign(TestBed.inject(RouteSavingService).open(''), {
      nombreRuta: 'Feria',
      rutasPdv: rutasPdv.map(({ pdv, dia, horaInicio, horaFin }) => ({
        ...lineOf(),
        ...{ pdv, dia, horaInicio, horaFin },
      })),
    });
    await loseAnswer();
    await expect(save()).rejects.toThrow();
  });

  it('becomes what the user has made of it since', async () => {
    ruta.rutasPdv[0].dia = '5';
    ruta.rutasPdv.splice(1, 1);
    await save();
    expect(await routesLikeIt()).toEqual([ruta]);

    // The same once it is known there.
    ruta.rutasPdv.push({ ...ruta.rutasPdv[0], idRutaPdv: '', dia: '4' });
    await loseAnswer();
    await expect(save()).rejects.toThrow();
    ruta.rutasPdv.at(-1)!.dia = '3';
    ruta.rutasPdv.shift();
    await save();
    expect(await routesLikeIt()).toEqual([ruta]);
  });

  it('takes nothing back that was made on another tablet', async () => {
    const [{ username, password }] = demoUsers;
    await org.client.signIn(username, password);
    const { userId } = TestBed.inject(UserDataService);
    await org.client.send('POST', `/services/apexrest/gestionRutaPdv/${userId}`, { body: ruta });
    await save();
    expect(await routesLikeIt()).toHaveLength(2);
  });
});
