import { amount, flag, flagOrEmpty, from, recordOf, relation, text } from './record';

/** Something about a point of sale that the org wants the user to know or to answer. */
export class Alerta extends recordOf({
  Id: text,
  /** Code of the answer; empty while there is none. */
  Velmo_fld_seleccionarRespuesta__c: text,
  Velmo_fld_descripcionAlerta__c: text,
  Velmo_fld_fechaFin__c: text,
  Velmo_fld_fechaInicio__c: text,
  LastModifiedById: text,
  Name: text,
  Velmo_fld_pdv__c: text,
  /** 1 high, 2 medium, 3 low. */
  Velmo_fld_prioridad__c: text,
  /** What the alert is about; it decides which details are shown. */
  Velmo_fld_tipo__c: text,
  /** Where the alert is used. */
  Velmo_fld_notificacion__c: text,
  /** The objective that a visit made from the alert gets. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_alertaActiva__c: flag,
  /** `Velmo_fld_idVelmo__c` of the visit made from the alert. */
  Velmo_fld_idVisita__c: text,
  /** Why the user removed a reminder. */
  Velmo_fld_comentarioAlerta__c: text,
  Velmo_fld_visitaCritica__c: flagOrEmpty,
  /** Which actions are offered. */
  Velmo_fld_gestionarAlerta__c: flagOrEmpty,
  Velmo_fld_nombreGestionarAlerta__c: flagOrEmpty,
  Velmo_fld_gestAlertaSelecResp__c: flagOrEmpty,
  Velmo_fld_comentRespuesta__c: flagOrEmpty,
  Velmo_fld_polComerciales__c: flagOrEmpty,
  Velmo_fld_expMorosidad__c: flagOrEmpty,
  Velmo_fld_cerrarAlerta__c: flagOrEmpty,
  Velmo_fld_masInfo__c: flagOrEmpty,
  Velmo_fld_posponer__c: flagOrEmpty,
  /** Day to which the alert was put off. */
  Velmo_fld_posponerA__c: text,
  Velmo_fld_generaVisita__c: flagOrEmpty,
  /** Shares behind a risk of losing the customer, in percent. */
  Velmo_fld_inversionTrade__c: text,
  Velmo_fld_inversionAAEE__c: text,
  Velmo_fld_comentariosRespuesta__c: text,
  Velmo_fld_remark__c: text,
  /** The remark as it came. */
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
  /** Contracts and guarantees. */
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
  /** Satisfaction survey: the score, and one note for each subject. */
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
  /** The alerts screen shows the details. */
  showInfo?: boolean;
}

/** An alert that is offered with a new visit, and whether the visit is to deal with it. */
export interface AlertChoice {
  alerta: Alerta;
  seleccionada: boolean;
}

/** The answers that the application gives by itself. */
export const AlertAnswer = { Visited: '1', Removed: '5', Reviewed: '41' } as const;

/** The recurring visit itself is a reminder that keeps the answer it has. */
export const takesAnswer = ({ Velmo_fld_tipo__c }: Alerta) => Velmo_fld_tipo__c !== '4';

/** A customer's answers to a satisfaction survey: what came of them is noted too. */
export const isSurvey = ({ Velmo_fld_tipo__c }: Alerta) => Velmo_fld_tipo__c === '81';

/** What the org is told of an answer. A chosen one closes the alert there by itself; without it, it has to be told. */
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

/** These answers say that somebody is still at it. */
const unfinished = ['17', '18', '19', '21'];

/** Whether the alert is still to be dealt with: a place that is going to open, after some answers. */
export const staysOpen = ({ RecordType, Velmo_fld_seleccionarRespuesta__c }: Alerta) =>
  RecordType.DeveloperName === 'Velmo_rt_aperturas' &&
  unfinished.includes(Velmo_fld_seleccionarRespuesta__c);
