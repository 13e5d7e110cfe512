import { TestBed } from '@angular/core/testing';
import { DocumentViewer } from './document-viewer';

describe('a document', () => {
  const fetchDocument = vi.fn<typeof fetch>();
  const open = vi.fn();
  const show = () =>
    TestBed.inject(DocumentViewer).open('https://org.example/a.pdf', 'a.pdf', {
      Authorization: 'Bearer T',
    });

  beforeEach(() => {
    vi.stubGlobal('fetch', fetchDocument);
    vi.stubGlobal('open', open);
    URL.createObjectURL = () => 'blob:document';
  });
  afterEach(() => vi.unstubAllGlobals());

  it('is fetched with its token in the header and shown from the tablet', async () => {
    fetchDocument.mockResolvedValue(new Response('%PDF'));
    await show();
    expect(fetchDocument).toHaveBeenCalledWith(
      'https://org.example/a.pdf',
      expect.objectContaining({ headers: { Authorization: 'Bearer T' } }),
    );
    expect(open).toHaveBeenCalledExactlyOnceWith('blob:document', '_blank');
  });

  it('is not shown when it is refused', async () => {
    open.mockReset();
    fetchDocument.mockResolvedValue(new Response('', { status: 401 }));
    await expect(show()).rejects.toThrow('401');
    expect(open).not.toHaveBeenCalled();
  });
});
