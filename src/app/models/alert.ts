import { amount, flag, flagOrEmpty, from, recordOf, relation, text } from './record';

/** An alert of the org about a point of sale. Some alerts need an answer from the user. */
export class Alerta extends recordOf({
  Id: text,
  /** Code of the user's answer, or an empty text if there is none. */
  Velmo_fld_seleccionarRespuesta__c: text,
  Velmo_fld_descripcionAlerta__c: text,
  Velmo_fld_fechaFin__c: text,
  Velmo_fld_fechaInicio__c: text,
  LastModifiedById: text,
  Name: text,
  Velmo_fld_pdv__c: text,
  /** Priority: 1 is high, 2 medium, 3 low. */
  Velmo_fld_prioridad__c: text,
  /** Code of the alert's subject, which determines the details that are shown. */
  Velmo_fld_tipo__c: text,
  /**
   * Use of the alert: "Aviso" is offered as an objective of a new visit, "Agenda" is a reminder that a visit
   * is due, "Campana" needs an answer, and "Agenda-Campana" is both of the last two.
   */
  Velmo_fld_notificacion__c: text,
  /** Code of the objective that a visit planned from the alert gets. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_alertaActiva__c: flag,
  /** `Velmo_fld_idVelmo__c` of the visit that was planned from the alert. */
  Velmo_fld_idVisita__c: text,
  /** The user's reason for removing the reminder. */
  Velmo_fld_comentarioAlerta__c: text,
  Velmo_fld_visitaCritica__c: flagOrEmpty,
  /** Flags for the actions that the alert offers. */
  Velmo_fld_gestionarAlerta__c: flagOrEmpty,
  Velmo_fld_nombreGestionarAlerta__c: flagOrEmpty,
  Velmo_fld_gestAlertaSelecResp__c: flagOrEmpty,
  Velmo_fld_comentRespuesta__c: flagOrEmpty,
  Velmo_fld_polComerciales__c: flagOrEmpty,
  Velmo_fld_expMorosidad__c: flagOrEmpty,
  Velmo_fld_cerrarAlerta__c: flagOrEmpty,
  Velmo_fld_masInfo__c: flagOrEmpty,
  Velmo_fld_posponer__c: flagOrEmpty,
  /** Day to which the alert was postponed. */
  Velmo_fld_posponerA__c: text,
  Velmo_fld_generaVisita__c: flagOrEmpty,
  /** Trade and AAEE investments, in percent, for alerts about the risk of losing a customer. */
  Velmo_fld_inversionTrade__c: text,
  Velmo_fld_inversionAAEE__c: text,
  Velmo_fld_comentariosRespuesta__c: text,
  Velmo_fld_remark__c: text,
  /** Copy of the remark as the org sent it. */
  remarkAux: from('Velmo_fld_remark__c', text),
  Velmo_fld_probabilidad__c: text,
  Velmo_fld_altoRiesgo__c: flagOrEmpty,
  Velmo_fld_surtido__c: text,
  Velmo_fld_ventas__c: text,
  Velmo_fld_tipoDeGarantia__c: text,
  Velmo_fld_distribuidor__c: text,
  Velmo_fld_baseInstalada__c: text,
  Velmo_fld_visitaFrostel__c: text,
  Velmo_fld_visitasComerciales__c: text,
  Velmo_fld_origenFrostel__c: text,
  Velmo_fld_nombrePdv__c: text,
  /** Details of contracts and guarantees. */
  Velmo_fld_acuerdo__c: text,
  Velmo_fld_saldoSegunCont__c: text,
  Velmo_fld_bancos__c: text,
  Velmo_fld_fechaFinalizacion__c: text,
  Velmo_fld_consumoReal__c: text,
  Velmo_fld_consumoMinAnual__c: text,
  Velmo_fld_consumoPrevisto__c: text,
  Velmo_fld_rentabilidadQueTiene__c: text,
  Velmo_fld_importeAval__c: text,
  Velmo_fld_rea__c: text,
  Velmo_fld_vencimientoAval__c: text,
  Velmo_fld_problemaMatching__c: text,
  Velmo_fld_fechaUltAmort__c: text,
  RecordTypeId: text,
  RecordType: relation(null, 'DeveloperName', 'Id'),
  Velmo_fld_recordTypePdv__c: text,
  /** Name of a point of sale that is not among the user's accounts yet. */
  Velmo_fld_puntoDeVenta__c: text,
  /** Satisfaction survey: the overall score, then the rating of each subject. */
  Velmo_fld_NPS__c: amount,
  Velmo_fld_GestorComercial__c: text,
  Velmo_fld_ServicioTecn_CalidProd__c: text,
  Velmo_fld_atc__c: text,
  Velmo_fld_Pedidos__c: text,
  Velmo_fld_Reparto__c: text,
  Velmo_fld_Facturacion__c: text,
  Velmo_fld_Soporte_negocio__c: text,
  Velmo_fld_comentario__c: text,
  Velmo_fld_ResultadoNPS__c: text,
}) {
  /** Whether the alerts page shows the details of the alert. */
  showInfo?: boolean;
}

/** An alert offered while a visit is planned, and whether the user has selected it for the visit. */
export interface AlertChoice {
  alerta: Alerta;
  seleccionada: boolean;
}

/** Codes of the answers that the application gives without asking the user. */
export const AlertAnswer = { Visited: '1', Removed: '5', Reviewed: '41' } as const;

/** Whether the application may set the alert's answer. Reminders of recurring visits (type 4) keep theirs. */
export const canSetAnswer = ({ Velmo_fld_tipo__c }: Alerta) => Velmo_fld_tipo__c !== '4';

/** Whether the alert is a customer's answer to a satisfaction survey. The user also records its result. */
export const isSurvey = ({ Velmo_fld_tipo__c }: Alerta) => Velmo_fld_tipo__c === '81';

/**
 * Returns the fields to send when the user answers an alert. The org closes the alert itself if they selected
 * an answer. Otherwise, the alert has to be deactivated explicitly.
 */
export function answerOf(alerta: Alerta): Partial<Alerta> {
  const {
    Velmo_fld_comentariosRespuesta__c,
    Velmo_fld_seleccionarRespuesta__c,
    Velmo_fld_ResultadoNPS__c,
  } = alerta;
  return {
    Velmo_fld_comentariosRespuesta__c,
    Velmo_fld_seleccionarRespuesta__c,
    ...(isSurvey(alerta) && { Velmo_fld_ResultadoNPS__c }),
    ...(!Velmo_fld_seleccionarRespuesta__c && { Velmo_fld_alertaActiva__c: false }),
  };
}

/** Codes of answers that mean the user is still working on the alert. */
const pendingAnswerCodes = ['17', '18', '19', '21'];

/** Whether an answered alert stays open. Applies to new openings that the user is still working on. */
export const staysOpen = ({ RecordType, Velmo_fld_seleccionarRespuesta__c }: Alerta) =>
  RecordType.DeveloperName === 'Velmo_rt_aperturas' &&
  pendingAnswerCodes.includes(Velmo_fld_seleccionarRespuesta__c);
