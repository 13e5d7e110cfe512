import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { failedRequestMessage } from '../utils/messages';
import { DocumentosDataService } from './documentos-data.service';

describe('Documents catalogue', () => {
  const org = useOrg();
  let catalogue: DocumentosDataService;
  beforeEach(() => (catalogue = TestBed.inject(DocumentosDataService)));

  const names = (list: { name: string }[]) => list.map(({ name }) => name);
  const brands = 'Marcas & envases';

  it('downloads a folder in several requests, in the org’s order and with a single loading indicator', async () => {
    await catalogue.getImagenes(2, brands);
    const rows = await org.client.records('Velmo_obj_documento__c');
    const orgRows = rows.filter((row) => row['Velmo_fld_padre__c'] === brands);
    expect(names(catalogue.getDocumentosPorNivelPadre(2, brands))).toEqual(
      orgRows.map((row) => row['Name']),
    );
    const requestedIds = (await org.client.requests()).map(({ url }) => url.split('lastId=')[1]);
    expect(requestedIds).toEqual([undefined, orgRows[7]['Id'], orgRows[15]['Id']]);
    expect(org.loadingTexts).toEqual(['Descargando documentación...']);
  });

  it('does not duplicate a folder that is downloaded twice, and ignores late responses for the previous user', async () => {
    await catalogue.getImagenes(0, 'reporting');
    await catalogue.getImagenes(0, 'info');
    const all = await catalogue.getImagenes(0, 'reporting');
    expect(names(all)).toHaveLength(6);
    expect(await catalogue.getImagenes(0, 'nada')).toEqual(all);

    const lateResponse = catalogue.getImagenes(0, 'reporting');
    await org.signOut();
    expect(await lateResponse).toEqual([]);
    expect(catalogue.getDocumentos()).toEqual([]);
  });

  it('keeps the documents that were received before a download failed, unless an earlier download has returned more documents of the same folder', async () => {
    const refusal = { responseCode: '404', responseMessage: 'Carpeta cerrada' };
    const refusedAnswer = { match: 'lastId', status: 200, body: { response: refusal } };
    await org.client.steer({ answers: [{ match: 'lastId', times: 1 }, refusedAnswer] });
    expect(await catalogue.getImagenes(2, brands)).toHaveLength(16);
    await org.client.steer({ answers: [refusedAnswer] });
    expect(await catalogue.getImagenes(2, brands)).toHaveLength(16);
    expect(catalogue.isComplete(2, brands)).toBe(false);

    await org.answer('getImagenesAppTessaro', { drop: true });
    expect(await catalogue.getImagenes(0, 'info')).toEqual([]);
    expect(catalogue.getDocumentos()).toHaveLength(16);
    expect(org.shownMessages).toEqual([
      'Error en servicio: Carpeta cerrada',
      'Error en servicio: Carpeta cerrada',
      `Error: ${failedRequestMessage('obtener las imagenes de documentación')}`,
    ]);
  });

  it('shows only subfolders and "Ordenes Comerciales" in the folder of the cooling systems', async () => {
    const cooling = 'Sistemas de frio';
    await catalogue.getImagenes(0, 'info');
    await catalogue.getImagenes(2, cooling);
    expect(names(catalogue.getDocumentosPorNivelPadre(2, cooling))).toHaveLength(3);
    const folder = catalogue.getDocumentoPorNombreYPadre(cooling, 'info')!;
    expect(names(catalogue.getDocumentosPorPadre(folder))).toEqual([
      'Ordenes Comerciales',
      'Barriles',
    ]);
  });

  it('converts the level of a document to a number if the org sends it as a text', async () => {
    await org.answer('getImagenesAppTessaro', {
      status: 200,
      body: {
        response: { responseCode: '200', responseMessage: '' },
        infoImage: [{ name: 'Bar', parent: 'info', level: '0' }],
      },
    });
    await catalogue.getImagenes(0, 'info');
    expect(catalogue.getDocumentoPorNombreYNivel('Bar', 0)).toBeDefined();
  });
});
