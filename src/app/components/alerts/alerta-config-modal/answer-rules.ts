import { isSurvey, type Alerta } from '../../../models/alert';
import type { NeededField } from '../../../services/screen/refused-fields.service';

/** Alerts of these types need a comment, until an answer says otherwise. */
const commentedTypes = ['24', '60'];
const commentedAnswers = ['20', '22', '23', '24', '25', '26', '34'];
/** What has become of a cooling unit. */
const commentedForCooling = ['33', '46'];

export const needsCommentAtFirst = ({ Velmo_fld_tipo__c }: Alerta) =>
  commentedTypes.includes(Velmo_fld_tipo__c);

/** The last choice decides, whether it is the answer or what came of a survey. */
export const needsCommentAfter = (choice: string, { RecordType }: Alerta) =>
  commentedAnswers.includes(choice) ||
  (commentedForCooling.includes(choice) && RecordType.DeveloperName === 'Velmo_rt_chillgrid');

/** What the answer must have, of the fields that the form shows. */
export function neededFields(alerta: Alerta, isCommentNeeded: boolean): NeededField[] {
  const { Velmo_fld_gestAlertaSelecResp__c: isByChoice, Velmo_fld_comentRespuesta__c: hasComment } =
    alerta;
  const fields: [name: keyof Alerta, caption: string, isNeeded: boolean][] = [
    ['Velmo_fld_ResultadoNPS__c', 'Resultado', isSurvey(alerta)],
    ['Velmo_fld_seleccionarRespuesta__c', 'Respuesta', !!isByChoice],
    ['Velmo_fld_comentariosRespuesta__c', 'Comentario', isCommentNeeded && !!hasComment],
  ];
  return fields
    .filter(([, , isNeeded]) => isNeeded)
    .map(([name, caption]) => [name, caption, alerta[name]]);
}
