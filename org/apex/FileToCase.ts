import { OrgError } from '../errors';
import type { Row } from '../records';
import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/**
 * Names of a support request's fields: in requests to the service `FileToCase` (left), and in the org
 * (right).
 */
const fields: Record<string, string> = {
  idVelmo: 'Velmo_fld_idVelmo__c',
  subject: 'Subject',
  recordType: 'RecordTypeId',
  grupo: 'Velmo_fld_grupo__c',
  sub1grupo: 'Velmo_fld_subgrupo__c',
  sub2grupo: 'Velmo_fld_subgrupo_2__c',
  sub3grupo: 'Velmo_fld_subgrupo_3__c',
  status: 'Status',
  description: 'Description',
  account: 'AccountId',
  AAEE: 'Velmo_fld_AAEE__c',
  numSimulador: 'Velmo_fld_N_Simulador__c',
  codigoOrquil: 'Velmo_fld_codigo_Orquil__c',
  codigoPH1: 'Velmo_fld_codigo_PH1__c',
  periodo: 'Velmo_fld_periodo__c',
  importe: 'Velmo_fld_Importe__c',
  codDistribuidor: 'OWTAL_fld_codDistribuidor__c',
  lineaEspecificaPL: 'Velmo_fld_lineaEspecificaPL__c',
};

/** File attached to a support request. */
interface SentFile {
  /** Content of the file in Base64. */
  file: string;
  /** Media type of the file. Empty if it is unknown. */
  tipo: string;
}

/**
 * Creates a support request with its attached files. The application sends it again if the first response was
 * lost. In this case, the service only confirms that the org already has it.
 */
export const FileToCase: ApexRoute = ({ org, method, body, userId }) => {
  const { file: files, ...values } = (body ?? {}) as Row & { file?: unknown };
  const unknownField = Object.keys(values).find((name) => !(name in fields));
  if (method !== 'POST' || unknownField || !areFiles(files))
    throw new OrgError(400, 'JSON_PARSER_ERROR', `Unrecognized field "${unknownField ?? 'file'}"`);

  const { idVelmo } = values;
  if (!idVelmo || !values['grupo'] || !values['status']) return { responseCode: '400' };
  if (rowsBy(org, 'Case', fields['idVelmo'], idVelmo).length) return { responseCode: '200' };

  const numbers = org.records
    .rows(org.records.typeOrThrow('Case'))
    .map(({ CaseNumber }) => Number(CaseNumber));
  const entries = Object.entries(values).map(([name, value]) => [fields[name], value || null]);
  const ParentId = org.writes.create(
    'Case',
    {
      ...Object.fromEntries(entries),
      CaseNumber: String(Math.max(0, ...numbers) + 1).padStart(8, '0'),
    },
    userId,
  );
  for (const { file, tipo } of files)
    org.writes.create('Attachment', { ParentId, ContentType: tipo, Body: file }, userId);
  return { responseCode: '200' };
};

const areFiles = (files: unknown): files is SentFile[] =>
  Array.isArray(files) &&
  (files as Partial<SentFile>[]).every(
    ({ file, tipo }) =>
      typeof tipo === 'string' &&
      typeof file === 'string' &&
      file.length % 4 === 0 &&
      !file.startsWith('data:'),
  );
