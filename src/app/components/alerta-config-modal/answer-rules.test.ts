import { Alerta } from '../../models/alert';
import type { Row } from '../../models/record';
import { isComplete, needsCommentAfter, needsCommentAtFirst } from './answer-rules';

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
  'an alert of type %s with the choice %s, %j: needs a comment is %s',
  (type, choice, fields, isNeeded) => {
    const alerta = new Alerta({ Velmo_fld_tipo__c: type, ...fields });
    expect(choice ? needsCommentAfter(choice, alerta) : needsCommentAtFirst(alerta)).toBe(isNeeded);
  },
);

const byChoice = { Velmo_fld_gestAlertaSelecResp__c: true };
const byComment = { Velmo_fld_comentRespuesta__c: true };
const survey = { Velmo_fld_tipo__c: '81' };

it.each<[fields: Row, isCommentNeeded: boolean, isSaved: boolean]>([
  [{}, false, true],
  [{}, true, true],
  [byChoice, false, false],
  [{ ...byChoice, Velmo_fld_seleccionarRespuesta__c: '25' }, false, true],
  [{ ...byChoice, ...byComment, Velmo_fld_comentariosRespuesta__c: 'Sí' }, true, false],
  [byComment, false, true],
  [byComment, true, false],
  [{ ...byComment, Velmo_fld_comentariosRespuesta__c: 'Sí' }, true, true],
  [survey, false, false],
  [{ ...survey, Velmo_fld_ResultadoNPS__c: 'N1' }, false, true],
])('an answer %j, a comment needed %s: can be saved is %s', (fields, isCommentNeeded, isSaved) =>
  expect(isComplete(new Alerta(fields), isCommentNeeded)).toBe(isSaved),
);
