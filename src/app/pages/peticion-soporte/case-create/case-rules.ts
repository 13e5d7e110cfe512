import type { PicklistEntry } from '../../../models/picklist';
import type { Row } from '../../../models/record';
import type { Case } from '../../../models/support-case';

/** A file that was read: its content in base64 and its media type, which the tablet may not know. */
interface Attachment {
  name: string;
  file: string;
  tipo: string;
}

/** A request as the user writes it. A point of sale that was taken back is an empty text. */
export type CaseDraft = Partial<Case> & { files?: Attachment[] };

/** Each depends on the one before, and the first on the group. */
export const subgroupFields = [
  'Velmo_fld_subgrupo__c',
  'Velmo_fld_subgrupo_2__c',
  'Velmo_fld_subgrupo_3__c',
] as const;

/** Asked for with some sub-groups only, in this order. */
const extraFields = [
  'Velmo_fld_lineaEspecificaPL__c',
  'Velmo_fld_AAEE__c',
  'Velmo_fld_N_Simulador__c',
  'Velmo_fld_periodo__c',
  'Velmo_fld_codigo_Orquil__c',
  'Velmo_fld_codigo_PH1__c',
  'Velmo_fld_Importe__c',
  'OWTAL_fld_codDistribuidor__c',
] as const;

const noDocuments = 'Sin documentacion obligatoria';

const writtenFields = [
  ...subgroupFields,
  ...extraFields,
  'Subject',
  'Description',
  'AccountId',
] as const;

/** Whether it holds something of the user's. */
export const isBegun = (request: CaseDraft) =>
  writtenFields.some((field) => request[field]) || !!request.files?.length;

/** What a choice changes: the sub-groups below it and the extra fields begin anew. */
export function choiceOf(level: number, value: string): Partial<Case> {
  const below = [...subgroupFields.slice(level + 1), ...extraFields].map((field) => [field, '']);
  return { ...Object.fromEntries(below), [subgroupFields[level]]: value };
}

/** The first row for exactly these sub-groups. One for a sub-group alone does not hold for those below it. */
export const rowFor = (rows: Row[], request: CaseDraft): Row | undefined =>
  request.Velmo_fld_subgrupo__c
    ? rows.find((row) => subgroupFields.every((field) => row[field] === (request[field] || null)))
    : undefined;

export const extraFieldsOf = (row: Row = {}) => extraFields.filter((field) => row[field]);

/** The documents that the user is told to attach, if they have a name. */
export const documentsOf = ({ Velmo_fld_documentacion__c: documents }: Row = {}) =>
  documents === noDocuments ? '' : ((documents as string | null | undefined) ?? '');

/** A row without a word on documents demands a file too. */
export const isFileNeeded = (row?: Row) =>
  !!row && row['Velmo_fld_documentacion__c'] !== noDocuments;

export const isOutletNeeded = (row?: Row) => !!row?.['Velmo_fld_AccountId__c'];

/** By what the form calls them: a key of the dictionary, or the text itself. */
const captions: Partial<Record<keyof CaseDraft, string>> = {
  Velmo_fld_subgrupo__c: 'torreControl.createCase.subGrupo',
  Velmo_fld_subgrupo_2__c: 'torreControl.createCase.subGrupo2',
  Velmo_fld_subgrupo_3__c: 'torreControl.createCase.subGrupo3',
  Subject: 'ASUNTO (*)',
  Description: 'torreControl.createCase.textArea',
  AccountId: 'Punto de Venta',
  files: 'ficheros adjuntos',
};
export const captionOf = (field: keyof CaseDraft) =>
  captions[field] ?? `torreControl.createCase.camposObligatorios.${field}`;

/** What a request must hold, as it stands in the form. `offered` has the sub-groups to choose from at each level. */
export function neededFields(offered: PicklistEntry[][], row?: Row): (keyof CaseDraft)[] {
  const fields: (keyof CaseDraft)[] = [
    ...subgroupFields.filter((_, level) => !level || offered[level].length),
    ...extraFieldsOf(row),
    'Subject',
    'Description',
  ];
  if (isOutletNeeded(row)) fields.push('AccountId');
  if (isFileNeeded(row)) fields.push('files');
  return fields;
}

/** What the org's service is sent, in its order. JSON leaves out what was never chosen. */
export const bodyOf = (request: CaseDraft) => ({
  idVelmo: request.Velmo_fld_idVelmo__c,
  file: (request.files ?? []).map(({ file, tipo }) => ({ file, tipo })),
  subject: request.Subject,
  recordType: request.RecordTypeId,
  grupo: request.Velmo_fld_grupo__c,
  sub1grupo: request.Velmo_fld_subgrupo__c,
  sub2grupo: request.Velmo_fld_subgrupo_2__c || null,
  sub3grupo: request.Velmo_fld_subgrupo_3__c || null,
  status: request.Status,
  description: request.Description,
  account: request.AccountId,
  AAEE: request.Velmo_fld_AAEE__c,
  numSimulador: request.Velmo_fld_N_Simulador__c,
  codigoOrquil: request.Velmo_fld_codigo_Orquil__c,
  codigoPH1: request.Velmo_fld_codigo_PH1__c,
  periodo: request.Velmo_fld_periodo__c,
  importe: request.Velmo_fld_Importe__c,
  codDistribuidor: request.OWTAL_fld_codDistribuidor__c,
  lineaEspecificaPL: request.Velmo_fld_lineaEspecificaPL__c,
});
