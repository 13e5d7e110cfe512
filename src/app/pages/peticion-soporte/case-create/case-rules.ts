import type { PicklistEntry } from '../../../models/picklist';
import type { Row } from '../../../models/record';
import type { Case } from '../../../models/support-case';

/** File that the user has attached, as base64. `tipo` is its media type, which the tablet may not know. */
interface Attachment {
  name: string;
  file: string;
  tipo: string;
}

/** Draft of a request. `AccountId` is an empty text after the user has removed the point of sale. */
export type CaseDraft = Partial<Case> & { files?: Attachment[] };

/** Fields of the sub-group levels. The first depends on the group, each other one on the previous level. */
export const subgroupFields = [
  'Velmo_fld_subgrupo__c',
  'Velmo_fld_subgrupo_2__c',
  'Velmo_fld_subgrupo_3__c',
] as const;

/** Fields that only some sub-groups need, in the order of the form. */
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

const editableFields = [
  ...subgroupFields,
  ...extraFields,
  'Subject',
  'Description',
  'AccountId',
] as const;

/** Whether the draft has any input from the user. */
export const hasInput = (request: CaseDraft) =>
  editableFields.some((field) => request[field]) || !!request.files?.length;

/** Returns the changes for a choice on one level, which clears the levels below it and the extra fields. */
export function changesForChoice(level: number, value: string): Partial<Case> {
  const clearedFields = [...subgroupFields.slice(level + 1), ...extraFields].map((field) => [
    field,
    '',
  ]);
  return { ...Object.fromEntries(clearedFields), [subgroupFields[level]]: value };
}

/**
 * Returns the first row for exactly these sub-groups. A row for a higher level doesn't apply to the levels
 * below.
 */
export const rowFor = (rows: Row[], request: CaseDraft): Row | undefined =>
  request.Velmo_fld_subgrupo__c
    ? rows.find((row) => subgroupFields.every((field) => row[field] === (request[field] || null)))
    : undefined;

export const extraFieldsOf = (row: Row = {}) => extraFields.filter((field) => row[field]);

/** Returns the names of the documents that the user has to attach, or an empty text. */
export const documentsOf = ({ Velmo_fld_documentacion__c: documents }: Row = {}) =>
  documents === noDocuments ? '' : ((documents as string | null | undefined) ?? '');

/** Whether a file is mandatory, which is also the case if the row doesn't mention documents. */
export const isFileNeeded = (row?: Row) =>
  !!row && row['Velmo_fld_documentacion__c'] !== noDocuments;

export const isOutletNeeded = (row?: Row) => !!row?.['Velmo_fld_AccountId__c'];

/** Captions in the form: translation keys or texts. */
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

/**
 * Returns the mandatory fields in the order of the form. `levelOptions` has the options of each sub-group
 * level.
 */
export function neededFields(levelOptions: PicklistEntry[][], row?: Row): (keyof CaseDraft)[] {
  const fields: (keyof CaseDraft)[] = [
    ...subgroupFields.filter((_, level) => !level || levelOptions[level].length),
    ...extraFieldsOf(row),
    'Subject',
    'Description',
  ];
  if (isOutletNeeded(row)) fields.push('AccountId');
  if (isFileNeeded(row)) fields.push('files');
  return fields;
}

/**
 * Returns the request for the org's service, with the keys in its order. JSON omits fields that were never
 * set.
 */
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
