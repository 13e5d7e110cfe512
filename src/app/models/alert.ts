import { amount, flag, flagOrEmpty, from, recordOf, relation, text } from './record';

/**
 * A notice from the org about a point of sale. Some alerts need an answer from the user. Many fields only
 * have values in alerts of one type, such as alerts about contracts.
 */
export class Alerta extends recordOf({
  Id: text,
  /** Code of the user's answer. An empty text while the alert is unanswered. */
  Velmo_fld_seleccionarRespuesta__c: text,
  Velmo_fld_descripcionAlerta__c: text,
  Velmo_fld_fechaFin__c: text,
  Velmo_fld_fechaInicio__c: text,
  LastModifiedById: text,
  Name: text,
  Velmo_fld_pdv__c: text,
  /** Priority: 1 is high, 2 medium, 3 low. */
  Velmo_fld_prioridad__c: text,
  /** Code of the alert's subject. It decides which details of the alert the user sees. */
  Velmo_fld_tipo__c: text,
  /**
   * Purpose of the alert: "Aviso" suggests an objective for a new visit, "Agenda" reminds the user of a due
   * visit, "Campana" asks for an answer, and "Agenda-Campana" reminds of a visit and asks for an answer.
   */
  Velmo_fld_notificacion__c: text,
  /** Code of the objective that is added to a visit if the user plans the visit from the alert. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_alertaActiva__c: flag,
  /** Local ID (`Velmo_fld_idVelmo__c`) of the visit that the user has planned from the alert. */
  Velmo_fld_idVisita__c: text,
  /** The user's reason for removing the visit reminder from the agenda. */
  Velmo_fld_comentarioAlerta__c: text,
  Velmo_fld_visitaCritica__c: flagOrEmpty,
  /** Whether the alert has a button with which the user answers it. */
  Velmo_fld_gestionarAlerta__c: flagOrEmpty,
  /** Name of the button for the answer: "Gestionar Alerta" if true, otherwise "No procede visita". */
  Velmo_fld_nombreGestionarAlerta__c: flagOrEmpty,
  /** Whether the user selects their answer from a list. */
  Velmo_fld_gestAlertaSelecResp__c: flagOrEmpty,
  /** Whether the answer has a field for a comment. */
  Velmo_fld_comentRespuesta__c: flagOrEmpty,
  /** Whether the alert has the button "Ir a Pol. Comerciales". */
  Velmo_fld_polComerciales__c: flagOrEmpty,
  /** Whether the alert has the button "Ir a Exp. Morosidad". */
  Velmo_fld_expMorosidad__c: flagOrEmpty,
  /** Whether the alert has the button "Alerta Revisada". */
  Velmo_fld_cerrarAlerta__c: flagOrEmpty,
  /** Whether the alert has the button "Más Info". */
  Velmo_fld_masInfo__c: flagOrEmpty,
  /** Whether the user can postpone the alert. */
  Velmo_fld_posponer__c: flagOrEmpty,
  /** Day until which the user has postponed the alert. */
  Velmo_fld_posponerA__c: text,
  /** Whether the user can plan a visit from the alert. */
  Velmo_fld_generaVisita__c: flagOrEmpty,
  /** Investment in trade marketing, in percent. */
  Velmo_fld_inversionTrade__c: text,
  /** Discount of the type AAEE, in percent. */
  Velmo_fld_inversionAAEE__c: text,
  Velmo_fld_comentariosRespuesta__c: text,
  Velmo_fld_remark__c: text,
  /** Original value of `Velmo_fld_remark__c`, as the org has sent it. */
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
  /**
   * Name of the point of sale. Needed if the user doesn't have the point of sale among their accounts yet.
   */
  Velmo_fld_puntoDeVenta__c: text,
  /** Overall score in a satisfaction survey. */
  Velmo_fld_NPS__c: amount,
  /** Rating of the sales manager in a satisfaction survey. */
  Velmo_fld_GestorComercial__c: text,
  /** Rating of the technical service in a satisfaction survey. */
  Velmo_fld_ServicioTecn_CalidProd__c: text,
  /** Rating of the customer service in a satisfaction survey. */
  Velmo_fld_atc__c: text,
  /** Rating of the order process in a satisfaction survey. */
  Velmo_fld_Pedidos__c: text,
  /** Rating of the delivery in a satisfaction survey. */
  Velmo_fld_Reparto__c: text,
  /** Rating of the invoices in a satisfaction survey. */
  Velmo_fld_Facturacion__c: text,
  /** Rating of the business support in a satisfaction survey. */
  Velmo_fld_Soporte_negocio__c: text,
  /** The customer's comment in a satisfaction survey. */
  Velmo_fld_comentario__c: text,
  /** Code of the result that the user enters when they answer an alert about a satisfaction survey. */
  Velmo_fld_ResultadoNPS__c: text,
}) {
  /** Whether the user has expanded the details of the alert on the alerts page. */
  showInfo?: boolean;
}

/** An alert that the user can deal with in the visit they are planning, and whether they have selected it. */
export interface AlertChoice {
  alerta: Alerta;
  seleccionada: boolean;
}

/** Answer codes that the application sets by itself, for example after the user has finished a visit. */
export const AlertAnswer = { Visited: '1', Removed: '5', Reviewed: '41' } as const;

/**
 * Whether the application may answer the alert by itself. Alerts of type 4, which remind the user of
 * recurring visits, are only answered by the user.
 */
export const canSetAnswer = ({ Velmo_fld_tipo__c }: Alerta) => Velmo_fld_tipo__c !== '4';

/**
 * Whether the alert contains a customer's answers to a satisfaction survey. The user then has to fill in the
 * field "Resultado", in addition to their answer to the alert.
 */
export const isSurvey = ({ Velmo_fld_tipo__c }: Alerta) => Velmo_fld_tipo__c === '81';

/**
 * Returns the fields to send when the user answers an alert. If they have selected an answer from the list,
 * the org closes the alert by itself. Otherwise, the returned fields also deactivate the alert.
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

/** Codes of answers which say that the user is still working on the alert. */
const pendingAnswerCodes = ['17', '18', '19', '21'];

/**
 * Whether the alert stays open after the user has answered it. This is only possible for alerts about newly
 * opened points of sale, if the user's answer says that they are still working on the alert.
 */
export const staysOpen = ({ RecordType, Velmo_fld_seleccionarRespuesta__c }: Alerta) =>
  RecordType.DeveloperName === 'Velmo_rt_aperturas' &&
  pendingAnswerCodes.includes(Velmo_fld_seleccionarRespuesta__c);
