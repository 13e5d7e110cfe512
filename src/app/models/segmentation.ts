import { flag, ifPresent, recordOf, text } from './record';

/** The brewer's classification of a point of sale, for example by its medal and its channel. */
export class Segmentacion extends recordOf({
  Id: text,
  /** ID of the point of sale. Each point of sale has only one segmentation. */
  KX_fld_pdv__c: text,
  /** Medal: "O" is gold, "P" silver, "B" bronze. */
  KX_fld_opb__c: text,
  Velmo_fld_subsegmento__c: text,
  KX_fld_tipoEstablecimiento__c: text,
  KX_fld_ensena__c: text,
  KX_fld_pdvId__c: text,
  KX_fld_avanzado__c: text,
  KX_fld_smart__c: text,
  KX_fld_mixto__c: text,
  /** Execution, the way in which the point of sale is served: "EC" or "ED". */
  KX_fld_ejecucion__c: text,
  KX_fld_perfil__c: text,
  KX_fld_canal__c: text,
  /** Front, the commercial strategy for the point of sale, such as "KM". */
  KX_fld_frente__c: text,
  Velmo_fld_frenteTeorico__c: text,
  Velmo_fld_canalSegunGestor__c: text,
  Velmo_fld_canalModificadoPor__c: text,
  Velmo_fld_fechaModificacionCanal__c: text,
  Velmo_fld_fechaModificacionEjecucion__c: text,
  Velmo_fld_fechaModificacionFrente__c: text,
  Velmo_fld_fechaModificacionOPB__c: text,
  Velmo_fld_fechaModificacionPerfil__c: text,
  Velmo_fld_opbFrostel__c: text,
  TST_fld_btnModOPBPot__c: flag,
}) {}

/** A question or an answer of the questionnaire that determines the channel of a point of sale. */
export class SegmentadorCanal extends recordOf({
  Id: text,
  /** Channel of the point of sale, if the record is the last answer of the questionnaire. */
  Velmo_fld_canal__c: text,
  /** Text of the question or answer. */
  Velmo_fld_concepto__c: text,
  /**
   * ID of the question before this answer, or of the answer before this question. Empty for the first
   * question.
   */
  Velmo_fld_parentId__c: text,
  Name: text,
  /** Whether the record is the last answer of the questionnaire, after which the channel is known. */
  Velmo_fld_nivelUlt__c: ifPresent(flag),
}) {}

/** Answers to the four questions that determine a point of sale's profile, and the resulting profile. */
export class BarometroPerfil extends recordOf({
  Velmo_fld_pregunta1__c: text,
  Velmo_fld_pregunta2__c: text,
  Velmo_fld_pregunta3__c: text,
  Velmo_fld_pregunta4__c: text,
  /** Profile of the point of sale, which results from the answers to the four questions. */
  Velmo_fld_segmento__c: text,
  Velmo_fld_subsegmento__c: text,
}) {}

/** A sales manager's assessment of a point of sale: the answer to one question. */
export class AutoevaluacionGCC extends recordOf({
  Id: text,
  Velmo_fld_pregunta__c: text,
  /**
   * Code of the answer. "4" means that the user has written their own answer in
   * `Velmo_fld_respuestatexto__c`.
   */
  Velmo_fld_respuesta__c: text,
  Velmo_fld_respuestatexto__c: text,
  Velmo_fld_pdv__c: text,
}) {}

export class Surtido extends recordOf({
  Id: text,
  Name: text,
  Marca: text,
}) {}
