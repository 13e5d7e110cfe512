import { beforeEach, describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();

describe('Installation service', () => {
  const callApex = async (route: string, body: object) =>
    (await org.send('POST', `/services/apexrest/${route}`, { body })).body;
  const readImplementations = () => org.records('Velmo_obj_implementacion__c');

  beforeEach(() =>
    org.steer({
      records: {
        RecordType: [{ Id: '012S', DeveloperName: 'Velmo_rt_secundario' }],
        Velmo_obj_fichaPromocional__c: [{ Id: 'a41T' }, { Id: 'a41B' }],
        Velmo_obj_detalleCupo__c: ['a41T', 'a41B'].map((Velmo_fld_fichaPromocional__c) => ({
          Velmo_fld_fichaPromocional__c,
          Velmo_fld_usuario__c: '005A',
          Velmo_fld_cupoDisponible__c: 12,
        })),
        Velmo_obj_material__c: [
          { Velmo_fld_codigoMaterialPLV__c: 'M1', Velmo_fld_fichaPromocional__c: 'a41T' },
          {
            Velmo_fld_codigoMaterialPLV__c: 'B1',
            Velmo_fld_fichaPromocional__c: 'a41T',
            RecordTypeId: '012S',
          },
        ],
        Frostel_stock: [{ codigo: 'B1', unidades: 2 }],
      },
    }),
  );

  const position = (Codigoarticulo: string, Cantidad: string) => ({ Codigoarticulo, Cantidad });
  const save = (quota: string, pos: object[], overrides = {}) =>
    callApex('crearImplementacionGuardar', {
      materialesStockOrden: {
        idPdv: '001S',
        listaFichas: [
          { idFicha: 'a41T', cupoSolicitado: quota, materiales: [] },
          { idFicha: 'a41B', cupoSolicitado: '1', materiales: [] },
        ],
        pos,
        ...overrides,
      },
    }) as Promise<{ listaImplementaciones: { idImplementacion: string }[] }>;

  it("rejects requests for more units than are in stock or in the user's quota", async () => {
    const stock = await callApex('postConsultaStock', {
      materialesStock: { pos: [position('M1', '11'), position('B1', '3'), position('X', '1')] },
    });
    expect(stock).toMatchObject({
      codigoRespuesta: 'OK',
      cantidadStock: 'Sin stock de M1, X',
      stockSecundario: 'Sin stock de B1',
      respuestaFrostelStock: {
        stockRequestSet: {
          stockRequest: {
            Estado: '-1',
            posicion: { pos: [{ Cantidadstock: 10 }, { Cantidadstock: 2 }, { Cantidadstock: 0 }] },
          },
        },
      },
    });
    for (const [answer, codigoRespuesta] of [
      [await save('11', [position('M1', '11')]), 'KO'],
      [await save('13', []), '500'],
      [await save('1', [position('X', '1')]), '500'],
      [await save('1', [], { idPdv: '001X' }), '500'],
    ] as const)
      expect(answer).toMatchObject({ codigoRespuesta, listaImplementaciones: [] });
    expect(await readImplementations()).toEqual([]);
  });

  it.each([
    [{}, '200', ''],
    [{ Velmo_fld_cupoSolicitado__c: '13' }, '500', 'Cupo agotado'],
    [{ Velmo_fld_cupoSolicitado__c: '1.5' }, '500', 'Cupo no permitido'],
    [{ Velmo_fld_fichaPromocional__c: 'a41X' }, '500', 'La ficha no existe'],
  ])(
    'a valid request with the changes %j gets the response code %s',
    async (change, code, mensajeRespuesta) => {
      const answer = await callApex('crearImplementacion', {
        Velmo_fld_cuenta__c: '001S',
        Velmo_fld_fichaPromocional__c: 'a41T',
        Velmo_fld_cupoSolicitado__c: '12',
        ...change,
      });
      expect(answer).toEqual({ codigoRespuesta: code, mensajeRespuesta });
      expect(await readImplementations()).toHaveLength(code === '200' ? 1 : 0);
    },
  );

  it("deducts the requested units from the user's quota", async () => {
    await save('2', [position('M1', '2')]);
    const quotas = await org.records('Velmo_obj_detalleCupo__c');
    expect(quotas.map((quota) => quota['Velmo_fld_cupoDisponible__c'])).toEqual([10, 11]);
    expect(await save('11', [])).toMatchObject({ codigoRespuesta: '500' });
  });

  it('creates only one service order if the same request is sent twice', async () => {
    const { listaImplementaciones } = await save('2', [position('M1', '2')]);
    const ids = listaImplementaciones.map(({ idImplementacion }) => idImplementacion);
    const createOrder = async (change = {}) => {
      const body = {
        PdsN2: { Distribuidor: 'D1', NombreDistribuidor: 'Norte' },
        operacion: [{ componente: [{ codMaterial: 'M1' }] }],
        Id: { Idinterf: ids[0] },
        ...change,
      };
      const route = `postAltaOrdenMaterial?idImplementacion=${ids.join('-')}`;
      return ((await callApex(route, body)) as { d: Record<string, string> }).d;
    };
    for (const change of [
      { PdsN2: { Distribuidor: '', NombreDistribuidor: '' } },
      { operacion: [] },
      { Id: { Idinterf: ids[1] } },
    ])
      expect((await createOrder(change))['Descrerror']).not.toBe('');
    for (let attempt = 0; attempt < 2; attempt++)
      expect(await createOrder()).toEqual({
        Descrerror: '',
        Idorden: 'ODS-1',
        Result: 'Orden creada',
      });
    const codes = (await readImplementations()).map((row) => row['Velmo_fld_codigoODSFrostel__c']);
    expect(codes).toEqual(['ODS-1', 'ODS-1']);
  });
});
