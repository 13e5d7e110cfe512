import { flag, ifPresent, recordOf, text } from './record';

/** How the brewer classifies a point of sale. */
export class Segmentacion extends recordOf({
  Id: text,
  /** The point of sale; there is one segmentation for each. */
  KX_fld_pdv__c: text,
  /** Medal: "O", "P" or "B". */
  KX_fld_opb__c: text,
  Velmo_fld_subsegmento__c: text,
  KX_fld_tipoEstablecimiento__c: text,
  KX_fld_ensena__c: text,
  KX_fld_pdvId__c: text,
  KX_fld_avanzado__c: text,
  KX_fld_smart__c: text,
  KX_fld_mixto__c: text,
  /** "EC" or "ED". */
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

/** A question or an answer of the tree that leads to a channel. */
export class SegmentadorCanal extends recordOf({
  Id: text,
  /** The channel that a last answer leads to. */
  Velmo_fld_canal__c: text,
  /** Text of the question or answer. */
  Velmo_fld_concepto__c: text,
  /** Empty for the first question. */
  Velmo_fld_parentId__c: text,
  Name: text,
  /** An answer after which nothing is asked. */
  Velmo_fld_nivelUlt__c: ifPresent(flag),
}) {}

/** Four answers, and the profile that follows from them. */
export class BarometroPerfil extends recordOf({
  Velmo_fld_pregunta1__c: text,
  Velmo_fld_pregunta2__c: text,
  Velmo_fld_pregunta3__c: text,
  Velmo_fld_pregunta4__c: text,
  /** What these four answers make of the point of sale. */
  Velmo_fld_segmento__c: text,
  Velmo_fld_subsegmento__c: text,
}) {}

/** What a manager answered about a point of sale. */
export class AutoevaluacionGCC extends recordOf({
  Id: text,
  Velmo_fld_pregunta__c: text,
  /** "4" is an answer in words, which the next field holds. */
  Velmo_fld_respuesta__c: text,
  Velmo_fld_respuestatexto__c: text,
  Velmo_fld_pdv__c: text,
}) {}

export class Surtido extends recordOf({
  Id: text,
  Name: text,
  Marca: text,
}) {}
