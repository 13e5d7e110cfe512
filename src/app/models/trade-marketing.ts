import { unchanged, from, ifPresent, numberOrEmpty, recordOf, screenOnly, text } from './record';

/**
 * A promotional sheet: an offer of material for points of sale, such as parasols. It has a quota and a
 * validity period.
 */
export class Promocion extends recordOf({
  /** Codes of the channels that the promotional sheet is for, in one text. */
  Velmo_fld_canalHoreca__c: text,
  Velmo_fld_costeUnitario__c: numberOrEmpty,
  Velmo_fld_cupoGastado__c: numberOrEmpty,
  Velmo_fld_desde__c: text,
  Velmo_fld_DT__c: text,
  Velmo_fld_empresaResponsable__c: text,
  Velmo_fld_estado__c: text,
  /** Codes of the fronts that the promotional sheet is for, in one text. */
  Velmo_fld_frente__c: text,
  Velmo_fld_hasta__c: text,
  Velmo_fld_instruccionesUbicacion__c: text,
  Velmo_fld_marca__c: text,
  Velmo_fld_mecanicaObservaciones__c: text,
  Velmo_fld_numeroBajadasDT__c: unchanged<number>(),
  Velmo_fld_objetivo__c: text,
  /** Codes of the profiles that the promotional sheet is for, in one text. */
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
  /** Number of bottles that the point of sale gets with each requested piece of material. */
  Velmo_fld_maximoUnidSecundario__c: unchanged<number>(),
  /** Codes of the medals that the promotional sheet is for, in one text. */
  Velmo_fld_medalla__c: text,
}) {}

/** Quota of one user for a promotional sheet: how much of the material they can request. */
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
  /** State of the quota. Only "Activo" is valid. */
  Velmo_fld_estado__c: text,
}) {}

/**
 * An installation: material of a promotional sheet that was requested for a point of sale. Names that begin
 * with "VELMO" here begin with "Velmo" in the org.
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
  /** Number of the service order with which the material is delivered. */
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
  Nombre_ficha_promocional: screenOnly(''),
  Codigo_pdv: screenOnly(''),
  Nombre_pdv: screenOnly(''),
  /** `Velmo_fld_fechaDeCreacion__c` in the form that users see. */
  Fecha_creacion: screenOnly(''),
  /** Label of the state in `VELMO_fld_estado__c`. */
  Estado: screenOnly(''),
  /** Whether the signed-in user has created the installation but its service order has not been sent yet. */
  ordenPendiente: screenOnly(false),
  Nombre_contacto: screenOnly(''),
  Telefono_contacto: screenOnly(''),
}) {}

/** A node in the tree of products. The brewer's products and those of competitors have separate trees. */
export class JerarquiaMateriales extends recordOf({
  Id: text,
  Name: text,
  KX_fld_codigoCRM__c: text,
  KX_fld_codigoDw__c: text,
  /** Level in the tree of products, from 1 (all products) to 6 (pack format). */
  KX_fld_nivel__c: numberOrEmpty,
  KX_fld_nombre__c: text,
  KX_fld_padre__c: text,
  KX_fld_padreNombre__c: text,
  RecordTypeId: text,
}) {}
