import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();

describe('Weekly route service', () => {
  const line = { idRutaPdv: '', pdv: '001S', horaInicio: '09:00', horaFin: '09:40', dia: '1' };
  const route = { idRuta: '', nombreRuta: 'Centro', descrip: '', rutasPdv: [line] };
  const save = async (body: object) =>
    (await org.send('POST', '/services/apexrest/gestionRutaPdv/005A', { body })).body;
  const get = async (service: string) =>
    (await org.send('GET', `/services/apexrest/${service}`)).body;

  it('creates, changes and deletes routes and their stops', async () => {
    const readRoutes = async () =>
      (await get('getRutasPdv/?idUser=005A')) as {
        listadoRutas: { idRuta: string; rutasPdv: Record<string, string>[] }[];
      };
    await save(route);
    const [{ idRuta, rutasPdv }] = (await readRoutes()).listadoRutas;
    expect(rutasPdv[0]).toMatchObject({
      Velmo_fld_pdv__c: '001S',
      Velmo_fld_dia__c: '1',
      Velmo_fld_horaInicio__c: '09:00:00.000Z',
    });
    const [{ Id }] = rutasPdv;
    const lines = [
      { ...line, dia: '2' },
      { ...line, idRutaPdv: Id, horaInicio: '08:00:00.000Z' },
    ];
    await save({ ...route, idRuta, rutasPdv: lines });
    const [changedRoute, ...others] = (await readRoutes()).listadoRutas;
    expect(others).toEqual([]);
    expect(changedRoute.rutasPdv).toMatchObject([
      { Velmo_fld_dia__c: '2' },
      { Id, Velmo_fld_horaInicio__c: '08:00:00.000Z' },
    ]);

    await get(`deleteRutasPdv/?IdRuta=&IdRutaPdv=${Id}`);
    expect((await readRoutes()).listadoRutas[0].rutasPdv).toHaveLength(1);
    await get(`deleteRutasPdv/?IdRuta=${idRuta}&IdRutaPdv=`);
    expect(await readRoutes()).toMatchObject({ codigoRespuesta: 'OK', listadoRutas: [] });
    expect(await org.records('Velmo_obj_rutaPdv__c')).toEqual([]);
  });

  it.each([
    ['keep', true, ['2', '3']],
    ['recreate', false, ['3']],
  ] as const)(
    'can treat the stored stops of a route like the real org may do when a user saves the route: %s',
    async (routeLines, keepsIds, expectedDays) => {
      const readStops = () => org.records('Velmo_obj_rutaPdv__c');
      await org.steer({ routeLines });
      await save({ ...route, rutasPdv: [line, { ...line, dia: '2' }] });
      const [{ Id, Velmo_fld_ruta__c: idRuta }] = await readStops();
      await save({ ...route, idRuta, rutasPdv: [{ ...line, idRutaPdv: Id, dia: '3' }] });
      const stops = await readStops();
      expect(stops.map((stop) => stop['Velmo_fld_dia__c']).sort()).toEqual(expectedDays);
      expect(stops.some((stop) => stop['Id'] === Id)).toBe(keepsIds);
    },
  );

  it.each([
    { idRuta: 'a1iX' },
    { nombreRuta: '' },
    { rutasPdv: [{ ...line, idRutaPdv: 'a1jX' }] },
    { rutasPdv: [{ ...line, pdv: '001X' }] },
    { rutasPdv: [{ ...line, dia: '6' }] },
    { rutasPdv: [{ ...line, horaFin: '' }] },
  ])('rejects a route with %j', async (change) => {
    expect(await save({ ...route, ...change })).toMatchObject({ codigoRespuesta: 'KO' });
    expect(await org.records('Velmo_obj_ruta__c')).toEqual([]);
  });

  it.each(['IdRuta=&IdRutaPdv=', 'IdRuta=a&IdRutaPdv=b', 'IdRuta=a1iX&IdRutaPdv='])(
    'deletes nothing for the invalid query %s',
    async (query) =>
      expect(await get(`deleteRutasPdv/?${query}`)).toMatchObject({ codigoRespuesta: 'KO' }),
  );
});
