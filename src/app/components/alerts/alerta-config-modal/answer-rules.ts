import { isSurvey, type Alerta } from '../../../models/alert';
import type { MandatoryField } from '../../../services/screen/refused-fields.service';

/** Codes of the alert types that require a comment until the user selects an answer. */
const commentedTypes = ['24', '60'];
/** Codes of the answers that always require a comment. */
const commentedAnswers = ['20', '22', '23', '24', '25', '26', '34'];
/**
 * Codes of the answers that require a comment only if the alert is about a cooling unit, such as a
 * refrigerator.
 */
const commentedForCooling = ['33', '46'];

export const needsCommentAtFirst = ({ Velmo_fld_tipo__c }: Alerta) =>
  commentedTypes.includes(Velmo_fld_tipo__c);

/** Whether a comment is required, given the answer or survey result that the user has just selected. */
export const needsCommentAfter = (choice: string, { RecordType }: Alerta) =>
  commentedAnswers.includes(choice) ||
  (commentedForCooling.includes(choice) && RecordType.DeveloperName === 'Velmo_rt_chillgrid');

/**
 * Returns the required fields of the dialog for answering an alert. Fields that the dialog doesn't show are
 * never required.
 */
export function requiredFieldsOf(alerta: Alerta, isCommentNeeded: boolean): MandatoryField[] {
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
