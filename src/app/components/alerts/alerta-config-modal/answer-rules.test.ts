import { Alerta } from '../../../models/alert';
import type { Row } from '../../../models/record';
import { requiredFieldsOf, needsCommentAfter, needsCommentAtFirst } from './answer-rules';

const cooling = { RecordType: { DeveloperName: 'Velmo_rt_chillgrid', Id: '' } };

it.each<[type: string, choice: string | undefined, fields: Row, isNeeded: boolean]>([
  ['24', undefined, {}, true],
  ['60', undefined, {}, true],
  ['40', undefined, {}, false],
  ['24', '21', {}, false],
  ['24', '25', {}, true],
  ['60', '41', {}, false],
  ['40', '34', {}, true],
  ['50', '33', {}, false],
  ['50', '33', cooling, true],
  ['50', '46', cooling, true],
  ['50', '41', cooling, false],
  ['81', 'N1', {}, false],
])(
  'Answering an alert of type %s with the answer code %s and the alert fields %j requires a comment: %s',
  (type, choice, fields, isNeeded) => {
    const alerta = new Alerta({ Velmo_fld_tipo__c: type, ...fields });
    expect(choice ? needsCommentAfter(choice, alerta) : needsCommentAtFirst(alerta)).toBe(isNeeded);
  },
);

const byChoice = { Velmo_fld_gestAlertaSelecResp__c: true };
const byComment = { Velmo_fld_comentRespuesta__c: true };
const survey = { Velmo_fld_tipo__c: '81' };

it.each<[fields: Row, isCommentNeeded: boolean, captions: string[]]>([
  [{}, true, []],
  [byChoice, false, ['Respuesta']],
  [byComment, false, []],
  [{ ...byChoice, ...byComment }, true, ['Respuesta', 'Comentario']],
  [{ ...survey, ...byComment }, true, ['Resultado', 'Comentario']],
])(
  'Dialog for answering an alert with the fields %j (comment required: %s) has these required inputs: %j',
  (fields, isCommentNeeded, captions) =>
    expect(
      requiredFieldsOf(new Alerta(fields), isCommentNeeded).map(([, caption]) => caption),
    ).toEqual(captions),
);
