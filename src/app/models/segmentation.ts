import { flag, recordOf, text } from './record';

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
