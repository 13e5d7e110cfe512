import { flag, ifPresent, recordOf, text } from './record';

/** The brewer's classification of a point of sale. */
export class Segmentacion extends recordOf({
  Id: text,
  /** ID of the point of sale. Each has one segmentation. */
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
  /** Execution: "EC" or "ED". */
  KX_fld_ejecucion__c: text,
  KX_fld_perfil__c: text,
  KX_fld_canal__c: text,
  /** Front, such as "KM". */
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

/** A question or an answer in the decision tree that determines the channel. */
export class SegmentadorCanal extends recordOf({
  Id: text,
  /** Channel that follows from this answer, if it is a last one. */
  Velmo_fld_canal__c: text,
  /** Text of the question or answer. */
  Velmo_fld_concepto__c: text,
  /** ID of the previous question or answer, empty for the first question. */
  Velmo_fld_parentId__c: text,
  Name: text,
  /** Whether this is a last answer, after which the channel is known. */
  Velmo_fld_nivelUlt__c: ifPresent(flag),
}) {}

/** A combination of four answers, and the profile that follows from it. */
export class BarometroPerfil extends recordOf({
  Velmo_fld_pregunta1__c: text,
  Velmo_fld_pregunta2__c: text,
  Velmo_fld_pregunta3__c: text,
  Velmo_fld_pregunta4__c: text,
  /** Profile that follows from the four answers. */
  Velmo_fld_segmento__c: text,
  Velmo_fld_subsegmento__c: text,
}) {}

/** A sales manager's answer to a question about a point of sale. */
export class AutoevaluacionGCC extends recordOf({
  Id: text,
  Velmo_fld_pregunta__c: text,
  /** Code of the answer. "4" is an answer in the user's own words, which are in the next field. */
  Velmo_fld_respuesta__c: text,
  Velmo_fld_respuestatexto__c: text,
  Velmo_fld_pdv__c: text,
}) {}

export class Surtido extends recordOf({
  Id: text,
  Name: text,
  Marca: text,
}) {}
