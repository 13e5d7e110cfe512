import { TestBed } from '@angular/core/testing';
import { DocumentViewer } from './document-viewer';
import { WindowBlocked } from './open-window';

describe('Document viewer', () => {
  const fetchDocument = vi.fn<typeof fetch>();
  const open = vi.fn();
  const show = async () => {
    const viewer = TestBed.inject(DocumentViewer);
    const headers = { Authorization: 'Bearer T' };
    await viewer.show(await viewer.load('https://org.example/a.pdf', headers), 'a.pdf');
  };

  beforeEach(() => {
    vi.stubGlobal('fetch', fetchDocument);
    vi.stubGlobal('open', open.mockReset().mockReturnValue(window));
    URL.createObjectURL = () => 'blob:document';
  });
  afterEach(() => vi.unstubAllGlobals());

  it('sends the access token in a header, opens the document, and reports an error if the browser blocks the new window', async () => {
    fetchDocument.mockImplementation(async () => new Response('%PDF'));
    await show();
    expect(fetchDocument).toHaveBeenCalledWith(
      'https://org.example/a.pdf',
      expect.objectContaining({ headers: { Authorization: 'Bearer T' } }),
    );
    expect(open).toHaveBeenCalledExactlyOnceWith('blob:document', '_blank');

    open.mockReturnValue(null);
    await expect(show()).rejects.toThrow(WindowBlocked);
  });

  it.each([
    ['the server rejects the request', '%PDF', 401],
    ['the response is a web page', '<html>', 200],
  ])('does not open a document if %s', async (_, body, status) => {
    fetchDocument.mockResolvedValue(new Response(body, { status }));
    await expect(show()).rejects.toThrow();
    expect(open).not.toHaveBeenCalled();
  });
});
