/*
 * Checks how the product list of a point of sale is read, and how potential volumes are derived
 * from such a list and stored. Each test first sets up the answers or records of a simulated org
 * and then calls the service. It judges the outcome by what the org holds or was sent, and by the
 * messages shown to the user. The nested group adds its own small product tree, so its totals can
 * be worked out by hand.
 */
import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import type { ResegmentacionLumaro } from '../../models/resegmentation';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { Stores } from '../screen/stores';
import { failedRequestMessage } from '../utils/messages';
import { ResegmentacionLumaroDataService } from './resegmentacion-lumaro-data.service';

/**
 * The update of potential volumes reads only the product ID and the volume of a line, so the other
 * fields can stay blank.
 */
const line = (idProducto: string, volEstimado: number): ResegmentacionLumaro => ({
  id: '',
  idProducto,
  codigoProducto: '',
  descripcionProducto: '',
  volEstimado,
});

describe('Resegmentation of a point of sale', () => {
  const org = useOrg();
  let service: ResegmentacionLumaroDataService;
  let outlet: string;

  beforeEach(async () => {
    service = TestBed.inject(ResegmentacionLumaroDataService);
    // Taken from a stored resegmentation, so that the org has a product list for this point of
    // sale.
    outlet = (await org.client.records('Lum_obj_resegmentacion__c'))[0]['Lum_fld_pdv__c'] as string;
  });

  it('comes in one response with the distributors of the point of sale', async () => {
    expect(await service.getListadoResegmentacion(outlet)).toEqual({
      mensaje: 'Resegmentación sin enviar',
      distribuidores: expect.arrayContaining([
        { value: expect.any(String), label: expect.any(String) },
      ]),
      listadoSku: expect.arrayContaining([
        expect.objectContaining({ codigoProducto: '70001', volEstimado: 1800 }),
      ]),
    });
  });

  it('can be read if the org returns null instead of empty lists and an empty message', async () => {
    const body = {
      wpCod: { codigoRespuesta: '200' },
      ...{ mensajeInformativo: null, distribuidores: null, lstVolumenEstimado: null },
    };
    await org.answer('getResegmentar', { status: 200, body });
    expect(await service.getListadoResegmentacion(outlet)).toEqual({
      ...{ mensaje: '', distribuidores: [], listadoSku: [] },
    });
  });

  it('has each product once if the org lists them twice', async () => {
    const list = await service.getListadoResegmentacion(outlet);
    await org.repeatRecords(`getResegmentar/${outlet}`, 'lstVolumenEstimado');
    expect(await service.getListadoResegmentacion(outlet)).toEqual(list);
  });

  // With a code other than 200, the user sees the org's own text, as an error for 404 and as a
  // notice for 1. The last two answers lack the product list altogether, which counts as a failed
  // request, whereas a list that is null counts as empty.
  it.each([
    [{ wpCod: { codigoRespuesta: '404', mensajeRespuesta: 'No' } }, 'Error en servicio: No'],
    [{ wpCod: { codigoRespuesta: '1', mensajeRespuesta: 'No' } }, 'Aviso: No'],
    [
      { wpCod: { codigoRespuesta: '200' } },
      `Error: ${failedRequestMessage('recuperar la resegmentación')}`,
    ],
    [{}, `Error: ${failedRequestMessage('recuperar la resegmentación')}`],
  ])("can't be read if the org responds %j, and the user sees a message", async (body, message) => {
    await org.answer('getResegmentar', { status: 200, body });
    expect(await service.getListadoResegmentacion(outlet)).toBeUndefined();
    expect(org.shownMessages).toEqual([message]);
  });

  describe('potential volumes', () => {
    const errorMessage = failedRequestMessage('guardar los volúmenes potenciales');
    let lines: ResegmentacionLumaro[];
    const countWrites = async () => (await org.writes()).length;
    // Each row is point of sale, pack format, type and volume. Created rows come after the four
    // that the setup stores.
    const readVolumes = async () =>
      (await org.client.records('KX_obj_volPotencial__c')).map((row) => [
        row['KX_fld_pdv__c'],
        row['KX_fld_jm__c'],
        row['KX_fld_tipo__c'],
        row['KX_fld_volumen__c'],
      ]);

    beforeEach(async () => {
      const recordTypes = await org.client.records('RecordType');
      TestBed.inject(RecordTypeDataService).setRecordTypes(recordTypes);
      // A product belongs to a node such as "lata 1", and volumes are stored for its parent
      // "lata". Pages of one record force the service to read on: with the first page alone, it
      // would miss products and stored rows.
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
      lines = [line('p1', 5), line('p2', 20), line('p3', 30), line('p4', 40)];
    });

    // The products p1 and p2 share "lata", which has no row for "sol" yet, so one is created with
    // 5 + 20 = 25. "barril" already has 30. The first row of "botella" has 5 instead of 40 and is
    // updated, but the second is right and isn't sent. That makes two writes.
    it('are updated to match the product list, without sending volumes that already match it', async () => {
      await service.resegmentarCrearvolumen('sol', lines);
      expect(await readVolumes()).toEqual([
        ['luna', 'lata', '2', 1],
        ['sol', 'barril', '1', 30],
        ['sol', 'botella', '3', 40],
        ['sol', 'botella', '2', 40],
        ['sol', 'lata', '2', 25],
      ]);
      expect(await countWrites()).toBe(2);
      expect(org.shownMessages).toEqual([]);
    });

    it('are neither read nor sent if the product list is empty', async () => {
      await service.resegmentarCrearvolumen('sol', []);
      expect(await org.client.requests()).toEqual([]);
    });

    // The first update creates the row with 5, although its response is lost. The second waits for
    // it, finds that row and changes it to 6. Side by side, both could find no row and create one
    // each.
    it('are created only once if two product lists are saved in quick succession and a response is lost', async () => {
      const stores = TestBed.inject(Stores);
      await org.answer('POST', { ...lostResponse, times: 1 });
      const updates = [5, 6].map((volume) =>
        service.resegmentarCrearvolumen('sol', [line('p1', volume)]),
      );
      // A sign-out waits while `isSaving` is true.
      expect(stores.isSaving).toBe(true);
      await Promise.all(updates);
      expect(stores.isSaving).toBe(false);
      expect((await readVolumes()).slice(4)).toEqual([['sol', 'lata', '2', 6]]);
      expect(org.shownMessages).toEqual([]);
    });

    // All these failures come before the first write, because the service adds up the volumes,
    // looks up the record type and reads the stored rows before it saves anything.
    it.each([
      ['the products cannot be read', () => org.answer('FROM Product2', failures['cut off'])],
      [
        'the stored volumes cannot be read',
        () => org.answer('from KX_obj_volPotencial__c', failures['refused by status']),
      ],
      [
        'a product has no pack format in the tree of products',
        () => org.client.steer({ records: { Product2: [{ Id: 'p1' }, { Id: 'p2' }] } }),
      ],
      ['the record type is unknown', () => TestBed.inject(RecordTypeDataService).clear()],
    ])('stay unchanged if %s, and the user sees an error', async (_, prepare) => {
      await prepare();
      await service.resegmentarCrearvolumen('sol', lines);
      expect(await countWrites()).toBe(0);
      expect(org.shownMessages).toEqual([errorMessage]);
    });

    // Creating the row for "lata" is refused, but the update for "botella" still goes through. The
    // service lets all saves finish before it reports the first failure, so there is one message.
    it('are saved as far as the org accepts them, and the user sees one error for the others', async () => {
      await org.answer('POST', failures['refused by status']);
      await service.resegmentarCrearvolumen('sol', lines);
      expect((await readVolumes()).slice(2)).toEqual([
        ['sol', 'botella', '3', 40],
        ['sol', 'botella', '2', 40],
      ]);
      expect(org.shownMessages).toEqual([errorMessage]);
    });
  });
});
