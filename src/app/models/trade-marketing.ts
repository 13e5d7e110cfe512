import { unchanged, from, ifPresent, numberOrEmpty, recordOf, screenOnly, text } from './record';

/** A promotional sheet: material for points of sale, with its quotas and validity period. */
export class Promocion extends recordOf({
  /** Codes of the sheet's target channels, in one text. Fronts, profiles and medals are stored likewise. */
  Velmo_fld_canalHoreca__c: text,
  Velmo_fld_costeUnitario__c: numberOrEmpty,
  Velmo_fld_cupoGastado__c: numberOrEmpty,
  Velmo_fld_desde__c: text,
  Velmo_fld_DT__c: text,
  Velmo_fld_empresaResponsable__c: text,
  Velmo_fld_estado__c: text,
  Velmo_fld_frente__c: text,
  Velmo_fld_hasta__c: text,
  Velmo_fld_instruccionesUbicacion__c: text,
  Velmo_fld_marca__c: text,
  Velmo_fld_mecanicaObservaciones__c: text,
  Velmo_fld_numeroBajadasDT__c: unchanged<number>(),
  Velmo_fld_objetivo__c: text,
  Velmo_fld_perfilHostelero__c: text,
  Velmo_fld_requiereImplementacion__c: unchanged<boolean>(),
  Velmo_fld_tipoEnvase__c: text,
  Velmo_fld_tipologia__c: text,
  Velmo_fld_totalCupo__c: unchanged<number>(),
  Velmo_fld_totalCupoAsignado__c: numberOrEmpty,
  Velmo_fld_totalCupoNoAsignado__c: unchanged<number>(),
  Velmo_fld_maximoPorPDV__c: unchanged<number>(),
  Name: text,
  Id: text,
  /** Number of bottles for each requested unit. */
  Velmo_fld_maximoUnidSecundario__c: unchanged<number>(),
  Velmo_fld_medalla__c: text,
}) {}

/** A user's quota of a promotional sheet. */
export class DetalleCupo extends recordOf({
  Velmo_fld_cuenta__c: text,
  Velmo_fld_cupoAsignado__c: numberOrEmpty,
  Velmo_fld_cupoSAP__c: numberOrEmpty,
  Velmo_fld_detalleCupoDT__c: text,
  Velmo_fld_cupoDisponible__c: numberOrEmpty,
  Velmo_fld_DT__c: text,
  Velmo_fld_fichaPromocional__c: text,
  Velmo_fld_cupoGastado__c: numberOrEmpty,
  Velmo_fld_identificadorCupos__c: text,
  Velmo_fld_cupoImplementado__c: numberOrEmpty,
  Velmo_fld_cupoReservado__c: numberOrEmpty,
  Velmo_fld_usuario__c: text,
  Velmo_fld_usuarioCuenta__c: text,
  Name: text,
  Id: text,
  /** State of the quota: "Activo" while it is valid. */
  Velmo_fld_estado__c: text,
}) {}

/**
 * An implementation: material of a promotional sheet at a point of sale. The org returns the first fields
 * with the prefix "Velmo" instead of "VELMO".
 */
export class Implementacion extends recordOf({
  VELMO_fld_cuenta__c: from('Velmo_fld_cuenta__c', text),
  VELMO_fld_fichaPromocional__c: from('Velmo_fld_fichaPromocional__c', text),
  VELMO_fld_cupoImplementado__c: from('Velmo_fld_cupoImplementado__c', unchanged<number>()),
  VELMO_fld_costeImplementacion__c: from('Velmo_fld_costeImplementacion__c', unchanged<number>()),
  Coste_Unitario__c: unchanged<number>(),
  VELMO_fld_cupoDisponible__c: from('Velmo_fld_cupoDisponible__c', unchanged<number>()),
  VELMO_fld_cupoSolicitado__c: from('Velmo_fld_cupoSolicitado__c', unchanged<number>()),
  VELMO_fld_estado__c: from('Velmo_fld_estado__c', text),
  VELMO_fld_fecha__c: from('Velmo_fld_fecha__c', text),
  VELMO_fld_instruccionesDeUbicacion__c: from('Velmo_fld_instruccionesDeUbicacion__c', text),
  VELMO_fld_mecanicaDeObservaciones__c: from('Velmo_fld_mecanicaDeObservaciones__c', text),
  Velmo_fld_pegatina__c: text,
  Velmo_fld_actividad__c: text,
  /** Number of the service order that delivers the equipment. */
  Velmo_fld_codigoODSFrostel__c: text,
  Velmo_fld_codigoPedido__c: text,
  Velmo_fld_fechaDeCreacion__c: text,
  Velmo_fld_fechaDeEntrega__c: text,
  Velmo_fld_estadoEntrega__c: text,
  Velmo_fld_fechaRealDeEntrega__c: text,
  Id: text,
  Velmo_fld_proyecto__c: ifPresent(text),
  Velmo_fld_contactDiaAnt__c: ifPresent(text),
  CreatedById: ifPresent(text),
  CreatedDate: ifPresent(text),
  /** Texts from related records that the trade-marketing pages show. */
  Nombre_ficha_promocional: screenOnly(''),
  Codigo_pdv: screenOnly(''),
  Nombre_pdv: screenOnly(''),
  Fecha_creacion: screenOnly(''),
  Estado: screenOnly(''),
  /** Whether the user created the implementation, but nobody has sent its service order yet. */
  ordenPendiente: screenOnly(false),
  Nombre_contacto: screenOnly(''),
  Telefono_contacto: screenOnly(''),
}) {}

/** A node in the tree of materials. Products of the brewer and of competitors have separate trees. */
export class JerarquiaMateriales extends recordOf({
  Id: text,
  Name: text,
  KX_fld_codigoCRM__c: text,
  KX_fld_codigoDw__c: text,
  /** Level in the tree, from 1 for all products down to 6 for a format. */
  KX_fld_nivel__c: numberOrEmpty,
  KX_fld_nombre__c: text,
  KX_fld_padre__c: text,
  KX_fld_padreNombre__c: text,
  RecordTypeId: text,
}) {}
