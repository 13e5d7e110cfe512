import { amount, flagOrEmpty, otherwise, recordOf, text } from './record';

/** Null once the user has left the field empty. */
const textOrNull = otherwise<string | null>('');

/** What the user wants to reach in a visit. */
export class Objetivo extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  /** Code of the objective. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_comentarioObjetivo__c: text,
  /** Developer name of the visit's record type. */
  Velmo_fld_tipoDeVisita__c: text,
  Velmo_fld_referencias__c: text,
  /** Front of the point of sale, or the kind of visit where that decides. */
  Velmo_fld_frente__c: text,
  /** Dates and state of the visit. */
  Velmo_fld_fechaDeCreacion__c: text,
  Velmo_fld_fechaDeCierre__c: text,
  Velmo_fld_estado__c: text,
  Velmo_fld_account__c: text,
  /** The local id that the objective had before the org gave one. */
  Velmo_fld_idVelmo__c: text,
  /** `Velmo_fld_idVelmo__c` of the visit; empty for a visit made outside the application. */
  Velmo_fld_idVisita__c: text,
  Velmo_fld_visitaCritica__c: flagOrEmpty,
  Velmo_fld_Categoria__c: text,
}) {}

/** What came of an objective. */
export class Resultado extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Velmo_fld_tipoDeVisita__c: text,
  /** `Id` of the objective; its code stands in the next field. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_objetivos__c: text,
  /** Code of the result. */
  Velmo_fld_resultado__c: text,
  Velmo_fld_comentarioResultado__c: text,
  /** Code of the answer. */
  Velmo_fld_respuestaDelResultado__c: text,
  Velmo_fld_frente__c: text,
  Velmo_fld_idVelmo__c: text,
  /** `Velmo_fld_idVelmo__c` of the visit. */
  Velmo_fld_idVisita__c: text,
  /** Period of objectives "65" and "67". */
  Velmo_fld_FechaInicio__c: textOrNull,
  Velmo_fld_FechaFinalizacion__c: textOrNull,
  /** Boxes a week, now and to come, and euros for each: objective "65". */
  Velmo_fld_MCajasSemanaAct__c: amount,
  Velmo_fld_MCajasSemanaIncr__c: amount,
  Velmo_fld_RapelCaja__c: amount,
  /** Boxes and euros of each tier: objective "67". */
  Velmo_fld_CajasTramo1__c: amount,
  Velmo_fld_CajasTramo2__c: amount,
  Velmo_fld_CajasTramo3__c: amount,
  Velmo_fld_RapelcajaTramo1__c: amount,
  Velmo_fld_RapelcajaTramo2__c: amount,
  Velmo_fld_RapelcajaTramo3__c: amount,
  /** Terrace material: objective "76". */
  Velmo_fld_NumJuegosTerrazas__c: amount,
  Velmo_fld_NumSombrillas__c: amount,
  Velmo_fld_MarcaPLV__c: textOrNull,
}) {}
