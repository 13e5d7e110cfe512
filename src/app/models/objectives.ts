import { amount, flagOrEmpty, withDefault, recordOf, text } from './record';

/** Rule for a text field whose value becomes null when the user clears the field. */
const textOrNull = withDefault<string | null>('');

/** An objective of a visit: what the visit should achieve. */
export class Objetivo extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  /** Code of the objective, from the org's picklist. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_comentarioObjetivo__c: text,
  /**
   * Developer name of the visit's record type: the fixed name of the type in the org, not the label that
   * users see.
   */
  Velmo_fld_tipoDeVisita__c: text,
  Velmo_fld_referencias__c: text,
  /**
   * Front of the visited point of sale. Some types of visits have their own objectives. For them, this field
   * contains the developer name of the type instead.
   */
  Velmo_fld_frente__c: text,
  /** Start of the visit, despite the field's name. */
  Velmo_fld_fechaDeCreacion__c: text,
  /** Day on which the visit was closed or annulled. */
  Velmo_fld_fechaDeCierre__c: text,
  /** State of the visit, an `EstadoVisita` value. */
  Velmo_fld_estado__c: text,
  Velmo_fld_account__c: text,
  /** Local ID, which the objective gets before the org assigns an ID. */
  Velmo_fld_idVelmo__c: text,
  /** Local ID (`Velmo_fld_idVelmo__c`) of the visit. Empty if the visit wasn't planned in Velmo. */
  Velmo_fld_idVisita__c: text,
  Velmo_fld_visitaCritica__c: flagOrEmpty,
  Velmo_fld_Categoria__c: text,
}) {}

/** A result: what came of an objective. */
export class Resultado extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  Velmo_fld_tipoDeVisita__c: text,
  /** `Id` of the objective. Its code is in `Velmo_fld_objetivos__c`. */
  Velmo_fld_objetivo__c: text,
  Velmo_fld_objetivos__c: text,
  /** Code of the result, from the org's picklist. */
  Velmo_fld_resultado__c: text,
  Velmo_fld_comentarioResultado__c: text,
  /** Code of the answer, which describes the result in more detail, such as "Terraza completa". */
  Velmo_fld_respuestaDelResultado__c: text,
  Velmo_fld_frente__c: text,
  Velmo_fld_idVelmo__c: text,
  /** Local ID (`Velmo_fld_idVelmo__c`) of the visit. */
  Velmo_fld_idVisita__c: text,
  /** First day of the rebate for each box. Only for the objectives "65" and "67". */
  Velmo_fld_FechaInicio__c: textOrNull,
  /** Last day of the rebate for each box. Only for the objectives "65" and "67". */
  Velmo_fld_FechaFinalizacion__c: textOrNull,
  /** Number of boxes that the point of sale buys per week now. Only for objective "65". */
  Velmo_fld_MCajasSemanaAct__c: amount,
  /** Number of additional boxes per week. Only for objective "65". */
  Velmo_fld_MCajasSemanaIncr__c: amount,
  /** Rebate for each box, in euros. Only for objective "65". */
  Velmo_fld_RapelCaja__c: amount,
  /**
   * The rebate for objective "67" has three tiers. `Velmo_fld_CajasTramo…__c` has the number of boxes in a
   * tier, and `Velmo_fld_RapelcajaTramo…__c` the rebate for each of them.
   */
  Velmo_fld_CajasTramo1__c: amount,
  Velmo_fld_CajasTramo2__c: amount,
  Velmo_fld_CajasTramo3__c: amount,
  Velmo_fld_RapelcajaTramo1__c: amount,
  Velmo_fld_RapelcajaTramo2__c: amount,
  Velmo_fld_RapelcajaTramo3__c: amount,
  /** Number of furniture sets for a terrace. Only for objective "76". */
  Velmo_fld_NumJuegosTerrazas__c: amount,
  /** Number of parasols. Only for objective "76". */
  Velmo_fld_NumSombrillas__c: amount,
  /** Brand on the furniture and the parasols. Only for objective "76". */
  Velmo_fld_MarcaPLV__c: textOrNull,
}) {}
