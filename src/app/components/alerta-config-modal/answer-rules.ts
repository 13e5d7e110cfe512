import { isSurvey, type Alerta } from '../../models/alert';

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

/** Only a comment that the form asks for can be missing. */
export const isCommentMissing = (alerta: Alerta, isNeeded: boolean) =>
  isNeeded && !!alerta.Velmo_fld_comentRespuesta__c && !alerta.Velmo_fld_comentariosRespuesta__c;

/** Whether the answer can be saved as it stands. */
export const isComplete = (alerta: Alerta, isCommentNeeded: boolean) =>
  !(alerta.Velmo_fld_gestAlertaSelecResp__c && !alerta.Velmo_fld_seleccionarRespuesta__c) &&
  !isCommentMissing(alerta, isCommentNeeded) &&
  !(isSurvey(alerta) && !alerta.Velmo_fld_ResultadoNPS__c);
