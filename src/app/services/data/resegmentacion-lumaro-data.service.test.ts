import { TestBed } from '@angular/core/testing';
import type { ResegmentacionLumaro } from '../../models/resegmentation';
import { failures, useOrg } from '../../../testing/org';
import { NotificationsService } from '../notifications.service';
import { RecordTypeDataService } from './record-type-data.service';
import { ResegmentacionLumaroDataService } from './resegmentacion-lumaro-data.service';
import { Stores } from './stores';

const line = (idProducto: string, volEstimado: number): ResegmentacionLumaro => ({
  id: '',
  idProducto,
  codigoProducto: '',
  descripcionProducto: '',
  volEstimado,
});

describe('the resegmentation of a point of sale', () => {
  const org = useOrg();
  let service: ResegmentacionLumaroDataService;
  let outlet: string;

  beforeEach(async () => {
    service = TestBed.inject(ResegmentacionLumaroDataService);
    outlet = (await org.client.records('Lum_obj_resegmentacion__c'))[0]['Lum_fld_pdv__c'] as string;
  });

  it('gives the very list that the potential volumes are made of', async () => {
    const list = await service.getListadoResegmentacion(outlet);
    expect(list).toEqual({
      mensaje: 'Resegmentación sin enviar',
      distribuidores: expect.arrayContaining([
        { idDistribuidor: expect.any(String), nombreDistribuidor: expect.any(String) },
      ]),
      listadoSku: expect.arrayContaining([
        expect.objectContaining({ codigoProducto: '70001', volEstimado: 1800 }),
      ]),
    });
    expect(list!.listadoSku).toBe(service.listadoSkuResegmentacion);
    TestBed.inject(Stores).clearAll();
    expect(service.listadoSkuResegmentacion).toEqual([]);
  });

  it('keeps nothing of the former list when a read is refused', async () => {
    await service.getListadoResegmentacion(outlet);
    expect(await service.getListadoResegmentacion('001X')).toBeUndefined();
    expect(org.told).toEqual(['Error en servicio: El punto de venta no está en el programa']);
    expect(service.listadoSkuResegmentacion).toEqual([]);
  });

  describe.each([
    {
      operation: 'guardarResegmentar',
      loading: 'Guardando...',
      told: 'Grabación realizada: La resegmentación se ha grabado correctamente.',
      mensaje: 'Resegmentación sin enviar',
    },
    {
      operation: 'resegmentar',
      loading: 'Resegmentando...',
      told: 'Resegmentación realizada: La resegmentación se ha enviado correctamente.',
      mensaje: 'Resegmentación enviada',
    },
  ] as const)('$operation', ({ operation, loading, told, mensaje }) => {
    let lines: ResegmentacionLumaro[];
    beforeEach(async () => {
      lines = (await service.getListadoResegmentacion(outlet))!.listadoSku;
      const [product] = (await org.client.records('Product2')).slice(-1);
      lines[0].volEstimado = 12.5;
      lines.push(line(product['Id'] as string, 0));
      org.loading.length = 0;
    });

    it('gives the list as the org holds it then', async () => {
      const list = await service[operation](outlet, lines);
      expect(org.told).toEqual([told]);
      expect(list!.mensaje).toBe(mensaje);
      expect(
        list!.listadoSku.map(({ idProducto, volEstimado }) => [idProducto, volEstimado]),
      ).toEqual(lines.map(({ idProducto, volEstimado }) => [idProducto, volEstimado]));
      expect(list!.listadoSku.every(({ id }) => id)).toBe(true);
    });

    it('reads again only when the user has accepted', async () => {
      let accept!: (accepted: true) => void;
      const shown = vi
        .spyOn(TestBed.inject(NotificationsService), 'showAlertAceptar')
        .mockReturnValue(new Promise((resolve) => (accept = resolve)));
      const list = service[operation](outlet, lines);
      await vi.waitFor(() => expect(shown).toHaveBeenCalled());
      expect(org.loading).toEqual([loading]);
      accept(true);
      await list;
      expect(org.loading).toEqual([loading, 'Descargando listado SKUs...']);
    });

    it('leaves the typed list alone when the org refuses', async () => {
      await org.answer('POST', {
        status: 200,
        body: { codigoRespuesta: '1', mensajeRespuesta: 'No' },
      });
      expect(await service[operation](outlet, lines)).toBeUndefined();
      expect(org.told).toEqual(['Aviso: No']);
      expect(service.listadoSkuResegmentacion).toBe(lines);
    });
  });

  describe('the potential volumes', () => {
    const failed =
      'Error en la peticion para guardar los volúmenes potenciales, por favor compruebe su conexión o vuelva a intentarlo más tarde.';
    const writes = async () =>
      (await org.client.requests()).filter(({ method }) => method !== 'GET').length;
    const volumes = async () =>
      (await org.client.records('KX_obj_volPotencial__c')).map((row) => [
        row['KX_fld_pdv__c'],
        row['KX_fld_jm__c'],
        row['KX_fld_tipo__c'],
        row['KX_fld_volumen__c'],
      ]);

    beforeEach(async () => {
      const recordTypes = await org.client.records('RecordType');
      TestBed.inject(RecordTypeDataService).setRecordTypes(recordTypes);
      await org.client.steer({
        records: {
          KX_obj_jerarquiaMateriales__c: ['lata', 'barril', 'botella'].flatMap((node) => [
            { Id: node },
            { Id: `${node} 1`, KX_fld_padre__c: node },
          ]),
          Product2: [
            { Id: 'p1', KX_fld_jmDescripcionMarca__c: 'lata 1' },
            { Id: 'p2', KX_fld_jmDescripcionMarca__c: 'lata 1' },
            { Id: 'p3', KX_fld_jmDescripcionMarca__c: 'barril 1' },
            { Id: 'p4', KX_fld_jmDescripcionMarca__c: 'botella 1' },
          ],
          KX_obj_volPotencial__c: [
            ['luna', 'lata', '2', 1],
            ['sol', 'barril', '1', 30],
            ['sol', 'botella', '3', 5],
            ['sol', 'botella', '2', 40],
          ].map(([KX_fld_pdv__c, KX_fld_jm__c, KX_fld_tipo__c, KX_fld_volumen__c]) => ({
            KX_fld_pdv__c,
            KX_fld_jm__c,
            KX_fld_tipo__c,
            KX_fld_volumen__c,
          })),
        },
        pageSize: { Product2: 1, KX_obj_volPotencial__c: 1 },
      });
      service.listadoSkuResegmentacion = [
        line('p1', 5),
        line('p2', 20),
        line('p3', 30),
        line('p4', 40),
      ];
    });

    it('follow the list as it was at the call', async () => {
      const done = service.resegmentarCrearvolumen('sol');
      service.listadoSkuResegmentacion[0].volEstimado = 99;
      service.clear();
      await done;
      expect(await volumes()).toEqual([
        ['luna', 'lata', '2', 1],
        ['sol', 'barril', '1', 30],
        ['sol', 'botella', '3', 40],
        ['sol', 'botella', '2', 40],
        ['sol', 'lata', '2', 25],
      ]);
      expect(await writes()).toBe(2);
      expect(org.told).toEqual([]);
    });

    it('follow the list that is saved, whoever made it', async () => {
      const saved = service.guardarResegmentar('sol', [line('p3', 31)]);
      await service.resegmentarCrearvolumen('sol');
      await saved;
      expect((await volumes())[1]).toEqual(['sol', 'barril', '1', 31]);
    });

    it('need no request for an empty list', async () => {
      service.clear();
      await service.resegmentarCrearvolumen('sol');
      expect(await org.client.requests()).toEqual([]);
    });

    it.each([
      ['the products cannot be read', () => org.answer('FROM Product2', failures['cut off'])],
      [
        'the stored volumes cannot be read',
        () => org.answer('from KX_obj_volPotencial__c', failures['refused by status']),
      ],
      [
        'a product has no place in the tree',
        () => org.client.steer({ records: { Product2: [{ Id: 'p1' }, { Id: 'p2' }] } }),
      ],
      ['the record type is unknown', () => TestBed.inject(RecordTypeDataService).clear()],
    ])('stay as they are when %s', async (_, prepare) => {
      await prepare();
      await service.resegmentarCrearvolumen('sol');
      expect(await writes()).toBe(0);
      expect(org.told).toEqual([failed]);
    });

    it('are written as far as the org accepts them, and the user is told once', async () => {
      await org.answer('POST', failures['refused by status']);
      await service.resegmentarCrearvolumen('sol');
      await vi.waitFor(async () =>
        expect((await volumes())[2]).toEqual(['sol', 'botella', '3', 40]),
      );
      expect(org.told).toEqual([failed]);
    });
  });
});
