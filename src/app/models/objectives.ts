import { amount, flagOrEmpty, withDefault, recordOf, text } from './record';

/** Text that becomes null when the user clears the field. */
const textOrNull = withDefault<string | null>('');

/** An objective of a visit. */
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
  /** Front of the point of sale. For visit types with their own objectives, the type's developer name. */
  Velmo_fld_frente__c: text,
  /** Dates and state of the visit. */
  Velmo_fld_fechaDeCreacion__c: text,
  Velmo_fld_fechaDeCierre__c: text,
  Velmo_fld_estado__c: text,
  Velmo_fld_account__c: text,
  /** Local ID of the objective, from before the org assigned an ID. */
  Velmo_fld_idVelmo__c: text,
  /** `Velmo_fld_idVelmo__c` of the visit. Empty for a visit created outside the application. */
  Velmo_fld_idVisita__c: text,
  Velmo_fld_visitaCritica__c: flagOrEmpty,
  Velmo_fld_Categoria__c: text,
}) {}

/** The result of an objective. */
export class Resultado extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Velmo_fld_tipoDeVisita__c: text,
  /** `Id` of the objective. The next field has its code. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_objetivos__c: text,
  /** Code of the result. */
  Velmo_fld_resultado__c: text,
  Velmo_fld_comentarioResultado__c: text,
  /** Code of the answer, which specifies the result. */
  Velmo_fld_respuestaDelResultado__c: text,
  Velmo_fld_frente__c: text,
  Velmo_fld_idVelmo__c: text,
  /** `Velmo_fld_idVelmo__c` of the visit. */
  Velmo_fld_idVisita__c: text,
  /** Start and end dates, for objectives "65" and "67". */
  Velmo_fld_FechaInicio__c: textOrNull,
  Velmo_fld_FechaFinalizacion__c: textOrNull,
  /** Current and additional boxes per week, and the rappel per box in euros, for objective "65". */
  Velmo_fld_MCajasSemanaAct__c: amount,
  Velmo_fld_MCajasSemanaIncr__c: amount,
  Velmo_fld_RapelCaja__c: amount,
  /** Boxes and rappel per box for each tier, for objective "67". */
  Velmo_fld_CajasTramo1__c: amount,
  Velmo_fld_CajasTramo2__c: amount,
  Velmo_fld_CajasTramo3__c: amount,
  Velmo_fld_RapelcajaTramo1__c: amount,
  Velmo_fld_RapelcajaTramo2__c: amount,
  Velmo_fld_RapelcajaTramo3__c: amount,
  /** Terrace material: sets, parasols and their brand, for objective "76". */
  Velmo_fld_NumJuegosTerrazas__c: amount,
  Velmo_fld_NumSombrillas__c: amount,
  Velmo_fld_MarcaPLV__c: textOrNull,
}) {}
