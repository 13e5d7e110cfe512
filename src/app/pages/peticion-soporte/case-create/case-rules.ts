import type { PicklistEntry } from '../../../models/picklist';
import type { Row } from '../../../models/record';
import type { Case } from '../../../models/support-case';

/**
 * File that the user has attached. `file` is its content as base64. `tipo` is its media type, or an empty
 * text if the tablet doesn't know it.
 */
interface Attachment {
  name: string;
  file: string;
  tipo: string;
}

/** Draft of a support request. `AccountId` is an empty text after the user has removed the point of sale. */
export type CaseDraft = Partial<Case> & { files?: Attachment[] };

/**
 * Fields for the three levels of sub-groups. The options of the first level depend on the selected group. The
 * options of the other levels depend on the sub-group that is selected one level above.
 */
export const subgroupFields = [
  'Velmo_fld_subgrupo__c',
  'Velmo_fld_subgrupo_2__c',
  'Velmo_fld_subgrupo_3__c',
] as const;

/** Fields that only some sub-groups need, in the order in which the form shows them. */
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

/** Whether the user has entered anything in the draft. */
export const hasInput = (request: CaseDraft) =>
  editableFields.some((field) => request[field]) || !!request.files?.length;

/**
 * Returns the changes to a draft when the user selects a sub-group. They also clear the sub-groups on the
 * levels below, and the fields that only some sub-groups need.
 */
export function changesForChoice(level: number, value: string): Partial<Case> {
  const clearedFields = [...subgroupFields.slice(level + 1), ...extraFields].map((field) => [
    field,
    '',
  ]);
  return { ...Object.fromEntries(clearedFields), [subgroupFields[level]]: value };
}

/**
 * Returns the org's rule for the selected sub-groups, or the first one if there are several. A rule for a
 * sub-group doesn't apply if the user has also selected a sub-group on the level below.
 */
export const rowFor = (rows: Row[], request: CaseDraft): Row | undefined =>
  request.Velmo_fld_subgrupo__c
    ? rows.find((row) => subgroupFields.every((field) => row[field] === (request[field] || null)))
    : undefined;

export const extraFieldsOf = (row: Row = {}) => extraFields.filter((field) => row[field]);

/** Returns the names of the documents that the user has to attach, or an empty text. */
export const documentsOf = ({ Velmo_fld_documentacion__c: documents }: Row = {}) =>
  documents === noDocuments ? '' : ((documents as string | null | undefined) ?? '');

/**
 * Whether the user has to attach a file. If the org's rule contains no text about documents, a file is
 * mandatory too.
 */
export const isFileNeeded = (row?: Row) =>
  !!row && row['Velmo_fld_documentacion__c'] !== noDocuments;

export const isOutletNeeded = (row?: Row) => !!row?.['Velmo_fld_AccountId__c'];

/** Captions of the fields in the form. Some are translation keys, and the others are shown as they are. */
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
 * Returns the names of the mandatory fields, in the order of the form. `levelOptions` contains the sub-groups
 * that the user can select on each level.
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
 * Returns the data that is sent to the org to create the support request. The keys are in the order that the
 * org's service requires. JSON leaves out fields that were never set.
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
