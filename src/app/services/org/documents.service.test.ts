import { TestBed } from '@angular/core/testing';
import { failures, asJsonText, useOrg } from '../../../testing/org';
import { DocumentViewer } from '../../device/document-viewer';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { failedRequestMessage } from '../utils/messages';
import { DocumentsService } from './documents.service';
import { HttpService } from './http.service';

const errorMessage = `Error: ${failedRequestMessage('abrir el documento')}`;

describe('DocumentsService', () => {
  const org = useOrg();
  const shownDocuments: Blob[] = [];
  let documents: DocumentsService;

  beforeEach(() => {
    shownDocuments.length = 0;
    vi.stubGlobal('open', () => window);
    URL.createObjectURL = (document) => `blob:${shownDocuments.push(document as Blob)}`;
    documents = TestBed.inject(DocumentsService);
  });
  afterEach(() => vi.unstubAllGlobals());

  it.each([
    ['Alba_Bruno', () => documents.openPerfil('Alba / Bruno')],
    ['CH5', () => documents.openCanal('CH5')],
  ])(
    'opens the document "%s" only once if the user taps twice, and sends the access token only in the header',
    async (name, tap) => {
      await Promise.all([tap(), tap()]);
      expect(shownDocuments).toHaveLength(1);
      expect(await shownDocuments[0].text()).toMatch(
        new RegExp(`^%PDF-[^]*\\(${name}\\)[^]*%%EOF\n$`),
      );

      const requests = await org.client.requests();
      const { token } = TestBed.inject(HttpService);
      expect(requests.map(({ url }) => url)).toEqual([
        expect.stringMatching(`=${name}$`),
        `/documentos/${name}.pdf`,
      ]);
      expect(requests[1].headers['authorization']).toBe(`Bearer ${token}`);
      expect(org.loadingTexts).toEqual(['Cargando pdf...']);
      expect(org.shownMessages).toEqual([]);

      await tap();
      expect(shownDocuments).toHaveLength(2);
    },
  );

  it('downloads a document only once, even if the browser blocks its window until the user taps again', async () => {
    const open = vi.fn().mockReturnValueOnce(null).mockReturnValue(window);
    vi.stubGlobal('open', open);
    await documents.openCanal('CH5');
    expect(open).toHaveBeenCalledTimes(2);
    expect(await org.client.requests()).toHaveLength(2);
    expect(org.shownMessages).toEqual([expect.stringContaining('ha bloqueado la ventana')]);
  });

  it('shows the org’s message if the document does not exist', async () => {
    await documents.openCanal('CH99');
    expect(org.shownMessages).toEqual(['Error: 404: No existe el documento']);
  });

  it.each([
    ['getPDF', 'no status code', asJsonText({ fileURL: '/documentos/CH5.pdf' })],
    ['/documentos/', 'expired token', { status: 401 }],
    ...['getPDF', '/documentos/'].flatMap((url) =>
      Object.entries(failures).map(
        ([failureName, failure]) => [url, failureName, failure] as const,
      ),
    ),
  ] as const)(
    'shows an error instead of the document if the request to %s fails: %s',
    async (url, _, answer) => {
      await org.answer(url, answer);
      await documents.openCanal('CH5');
      expect(shownDocuments).toEqual([]);
      expect(org.shownMessages).toEqual([errorMessage]);
    },
  );

  it.each([
    'https://other.example/a.pdf',
    '.other.example/a.pdf',
    '@other.example/a.pdf',
    undefined,
  ])(
    'does not send the access token to another server if the path of the document is %s',
    async (fileURL) => {
      const load = vi.spyOn(TestBed.inject(DocumentViewer), 'load');
      await org.answer('getPDF', asJsonText({ respuesta: { codigoRespuesta: 200 }, fileURL }));
      await documents.openCanal('CH5');
      expect(load).not.toHaveBeenCalled();
      expect(org.shownMessages).toEqual([errorMessage]);
    },
  );

  it('sends no request and tells the user if the tablet is offline', async () => {
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    await documents.openCanal('CH5');
    expect(await org.client.requests()).toEqual([]);
    expect(org.shownMessages).toEqual([expect.stringContaining('No tiene conexión online')]);
  });
});
