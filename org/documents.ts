import { authorizationOf, decode, type Answer, type Request } from './exchange';
import type { Org } from './org';
import type { Row } from './records';

/**
 * Returns the address of the document that explains a profile or a channel of the segmentation. The
 * application sends the name of the profile or channel without spaces, and with underscores instead of
 * slashes. The response is encoded as JSON twice.
 */
export function locateDocument(org: Org, field: string, name: string | null): string {
  const { fields } = org.records.typeOrThrow('KX_obj_segmentacion__c');
  const exists = fields
    .get(field.toLowerCase())
    ?.choices?.some(({ value }) => value.replaceAll(' ', '').replaceAll('/', '_') === name);
  return JSON.stringify(
    exists
      ? {
          respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
          fileURL: `/documentos/${encodeURIComponent(name!)}.pdf`,
        }
      : { respuesta: { codigoRespuesta: '404', mensajeRespuesta: 'No existe el documento' } },
  );
}

/** Responds with a document. Rejects requests without a valid access token. */
export function documentPage({ users }: Org, request: Request): Answer {
  try {
    users.userIdOfToken(authorizationOf(request));
  } catch {
    return { status: 401 };
  }
  const [name] = decode(request.path.split('/').at(-1)!).split('.pdf');
  return { status: 200, type: 'application/pdf', body: pdf(name) };
}

/** Returns the ID of the file with a visit's report. */
export const reportFileOf = (visit: Row) => `068${String(visit['Id']).slice(3)}`;

/**
 * Responds with the report of a visit. Doesn't require an access token, because the report opens in a
 * browser, which has no token.
 */
export function reportPage({ records }: Org, { queryText }: Request): Answer {
  const file = new URLSearchParams(queryText).get('file');
  const visits = records.rows(records.typeOrThrow('Event'));
  return visits.some((visit) => reportFileOf(visit) === file)
    ? { status: 200, type: 'application/pdf', body: pdf('Informe de la visita') }
    : { status: 404 };
}

/** Creates a PDF file that has one page with a title. */
function pdf(title: string): Buffer {
  const text = `BT /F1 32 Tf 60 740 Td (${title.replace(/[\\()]/g, '\\$&')}) Tj ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R
/Resources << /Font << /F1 5 0 R >> >> >>`,
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  let file = '%PDF-1.4\n';
  let offsets = '0000000000 65535 f \n';
  objects.forEach((object, index) => {
    offsets += `${String(file.length).padStart(10, '0')} 00000 n \n`;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
  });
  const size = objects.length + 1;
  const end = `trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(`${file}xref\n0 ${size}\n${offsets}${end}`, 'latin1');
}
