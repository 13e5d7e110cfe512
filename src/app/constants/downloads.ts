/** A query that is sent after the sign-in, and the name of the in-memory store that receives its rows. */
export interface Download {
  /**
   * `queryOf` turns this into the text that is really sent, together with the signed-in user's ID,
   * so a query may hold the placeholder `{userId}`, as the one of `syncDownMatrizDescuento` does.
   * The test also searches this text for fields of related records such as "Owner.Name", because a
   * row holds those in a nested object and not under the dotted name.
   */
  readonly target: { readonly type: 'soql'; readonly query: string };
  /**
   * Key of the store, compared with exact case: `CierreDeTransmisiones` and `JerarquiaMateriales`
   * start with a capital, the others don't. Downloads that are alternatives for different profiles
   * share one key. For example, `syncDownAccounts`, `syncDownAccountsPro` and
   * `syncDownAccountsGCC` all fill `accounts`, so they have to ask for the fields that the same
   * model reads.
   */
  readonly soupName: string;
  /**
   * Repeats the object after FROM in the query. The two are written separately, so change them
   * together. The test looks up permitted omissions by this name, and a different spelling or case
   * would miss the entry in `omittedFields`.
   */
  readonly apiName: string;
}

/**
 * All three parameters are strings, so the compiler doesn't notice when the store and the object
 * are swapped. This helper, `soql` and the lists of fields aren't exported, because the test goes
 * through every exported value of this module and treats it as a download.
 */
const download = (soupName: string, apiName: string, query: string): Download => ({
  soupName,
  apiName,
  target: { type: 'soql', query },
});

/** Joins the lines of a long query with spaces. */
const soql = (parts: TemplateStringsArray, ...values: string[]) =>
  String.raw(parts, ...values).replace(/\n\s*/g, ' ');

// Profiles and users. They are downloaded before everything else.

export const syncDownProfile = download(
  'profile',
  'Profile',
  soql`SELECT Id, Name FROM Profile LIMIT 10000`,
);

/**
 * Returns every readable user with one of the three profiles, not just the signed-in one, who has
 * to be picked from the rows by ID. A user with another profile gets no row of their own. The
 * profiles are compared by name, so a profile that is renamed in the org drops out of the result
 * until the list here is changed. `Profile.name` arrives in a nested object, whereas `ProfileId`
 * is a plain field of the row.
 */
export const syncDownUser = download(
  'user',
  'User',
  soql`SELECT Id, Name, FirstName, LastName, Email, Alias, Username, ProfileId, UserRoleId, DT__c,
    Version__c, Velmo_fld_fechaHoraUltimaSincronizacion__c,
    Velmo_fld_fechaHoraUltSincroCompleta__c, Velmo_fld_gestorPromotor__c, KX_fld_aliasIdExt__c,
    Velmo_fld_nombreFrostel__c, MobilePhone, Division, Velmo_fld_zonaDTFrostelAM__c,
    Velmo_fld_codigoDTFrostelAM__c, ManagerId, KX_fld_Promotor__c,
    Velmo_fld_codigoDTFrostelMPyDD__c, Velmo_fld_zonaDTFrostelMPyDD__c, Profile.name FROM User
    where Profile.name in ('GCA','PRO QVR', 'GCC')`,
);

// User roles and record types.

export const syncDownUserRole = download(
  'userRole',
  'UserRole',
  soql`SELECT Id, Name, DeveloperName, ParentRoleId FROM UserRole where PortalType not in
    ('CustomerPortal')`,
);

/**
 * Translates the `RecordTypeId` in rows of accounts, events, alerts and others into a
 * `DeveloperName` such as `KX_rt_pdv`. IDs of record types can differ between orgs, which is why
 * the queries below compare the name instead. Record types of all objects come together, and a
 * `DeveloperName` is only unique within one object, so a lookup by name needs `SobjectType` as
 * well.
 */
export const syncDownRecordType = download(
  'recordType',
  'RecordType',
  soql`SELECT Id, Name, DeveloperName, SobjectType, Description FROM RecordType LIMIT 10000`,
);

// Accounts, segmentations, distributors and contacts. Most of them have a separate query for each profile.

const accountFields = soql`SELECT LastModifiedDate, KX_fld_nombreSegunGestor__c, BillingAddress,
  KX_fld_direccionSegunGestor__c, RecordTypeId, Name, KX_fld_id__c, KX_fld_fechaAlta__c,
  KX_fld_fechadeBaja__c, KX_fld_ultimosMovimientos__c, KX_fld_bloqueado__c, KX_fld_cadena__c,
  KX_fld_tasadeFuga__c, Id, KX_fld_nif__c, KX_fld_email__c, KX_fld_movil__c,
  KX_fld_riesgodeFugaCO2__c, KX_fld_grupoRegional__c, KX_fld_clienteNuevodeBarril__c,
  KX_fld_dirCalleTipo__c, KX_fld_dirCalle__c, KX_fld_dirNumero__c, KX_fld_ampliacion__c,
  KX_fld_municipio__c, KX_fld_dirCodigoPostal__c, KX_fld_dirPais__c, KX_fld_dirCiudad__c,
  KX_fld_telefonoDistribuidor__c, KX_fld_tipoTemporalidad__c, KX_fld_temporalidad__c,
  KX_fld_fechaIniCie__c, KX_fld_fechaFinCie__c, KX_fld_dirTelefono__c,
  Velmo_fld_provinciaFrostel__c, Velmo_fld_codigoPDVFrostel__c, KX_fld_dirProvincia__c,
  KX_fld_web__c, KX_fld_festivoSemanal__c, KX_fld_horarioApertura__c, KX_fld_comentarios__c,
  KX_fld_emailDistribuidor__c, KX_fld_fechadeAlerta__c, KX_fld_isRecurrencyPlanned__c,
  KX_fld_desarrolloDesde__c, KX_fld_desarrolloHasta__c, KX_fld_desarrollo__c,
  Velmo_fld_subdistribuidor__c, OwnerId, Lum_fld_incluidoEnLumaro__c,
  Velmo_fld_CumplimientoSurtidoPicosColor__c, Velmo_fld_CumplimientoSurtidoPicos__c,
  Velmo_fld_CumplimientoPorcentaje__c, KX_fld_preventaNombre__c, KX_fld_disId__c,
  Lum_fld_disLumaro__c, Velmo_fld_motivoCierreVisitaRec__c, Velmo_fld_facebook__c,
  Velmo_fld_twitter__c, Velmo_fld_instagram__c, Velmo_fld_gmb__c, BillingCountryCode,
  Velmo_fld_visitaVirtual__c, Velmo_fld_habilitadoParaTelematicas__c,
  Velmo_fld_motivoCierreVisitaVir__c, PKV_fld_deliveryCompStatus__c, OWTAL_fld_telefono__c,
  PKV_fld_phone2__c, PKV_fld_beerSupplier__c, PKV_fld_refreshmentBrand__c, KX_fld_disTipo__c,
  PKV_fld_software__c, PKV_fld_communicate__c, PKV_fld_enlacemapaBI__c,
  PKV_fld_billingBeerPerc__c, PKV_fld_barrilWeight__c, PKV_fld_presalesRouteNumber__c,
  PKV_fld_specialistNumber__c, PKV_fld_salesTeamLeader__c, PKV_fld_deliveryRoutesNum__c,
  KX_fld_DTLectura__c`;

/**
 * Points of sale and distributors come in one result and are told apart by `RecordTypeId`. There
 * is no ORDER BY, so if more than 10000 accounts match, it isn't defined which of them are left
 * out. The same holds for the other queries with a LIMIT. A field that is added to `accountFields`
 * reaches the three account queries at once, but `syncDownDistributors` has its own list.
 */
export const syncDownAccounts = download(
  'accounts',
  'Account',
  soql`${accountFields} FROM Account
    WHERE (RecordType.DeveloperName = 'KX_rt_pdv' or RecordType.DeveloperName =
    'KX_rt_distribuidor') LIMIT 10000`,
);

/**
 * Only points of sale have to meet `KX_fld_desarrollo__c = true`; distributors come regardless of
 * it. For example, a point of sale with the value false is left out, but a distributor with false
 * is kept. The inner parentheses are required, because SOQL rejects a mix of AND and OR without
 * them. `syncDownRelacionPdVDistribuidoresPro` repeats this condition, so change both together.
 */
export const syncDownAccountsPro = download(
  'accounts',
  'Account',
  soql`${accountFields} FROM Account
    WHERE ((RecordType.DeveloperName = 'KX_rt_pdv' AND (KX_fld_desarrollo__c = true)) or
    RecordType.DeveloperName = 'KX_rt_distribuidor') LIMIT 10000`,
);

/**
 * The same fields as in `accountFields`, with two neighbours swapped. The search text has a single
 * space after the comma, although the list above breaks the line there, because `soql` has already
 * turned the line break and indentation into one space. If the two fields are moved apart in
 * `accountFields`, nothing matches and `replace` returns the list unchanged, without an error.
 */
const accountFieldsGCC = accountFields.replace(
  'PKV_fld_enlacemapaBI__c, PKV_fld_billingBeerPerc__c',
  'PKV_fld_billingBeerPerc__c, PKV_fld_enlacemapaBI__c',
);

/**
 * The subquery collects the accounts that have a segmentation with the front KM or CB. An account
 * with two such segmentations still comes only once, since the subquery just tests whether its ID
 * is in the set. `syncDownSegmentacionGCC` and `syncDownRelacionPdVDistribuidoresGCC` use the same
 * two fronts. If only one of the three changes, segmentations or relations arrive without their
 * account, or accounts without them.
 */
export const syncDownAccountsGCC = download(
  'accounts',
  'Account',
  soql`${accountFieldsGCC} FROM Account
    WHERE (Id IN (Select KX_fld_pdv__c from KX_obj_segmentacion__c where KX_fld_frente__c IN
    ('KM','CB'))) LIMIT 10000`,
);

/** Distributors for users with the profile GCC. The query for their accounts only returns points of sale. */
export const syncDownDistributors = download(
  'distribuidoresGCC',
  'Account',
  soql`SELECT KX_fld_nombreSegunGestor__c, BillingAddress,
    KX_fld_direccionSegunGestor__c,
    RecordTypeId, Name, KX_fld_id__c, KX_fld_fechaAlta__c, KX_fld_fechadeBaja__c,
    KX_fld_ultimosMovimientos__c, KX_fld_bloqueado__c, KX_fld_cadena__c, KX_fld_tasadeFuga__c, Id,
    KX_fld_nif__c, KX_fld_email__c, KX_fld_movil__c, KX_fld_riesgodeFugaCO2__c,
    KX_fld_grupoRegional__c, KX_fld_clienteNuevodeBarril__c, KX_fld_dirCalleTipo__c,
    KX_fld_dirCalle__c, KX_fld_dirNumero__c, KX_fld_ampliacion__c, KX_fld_municipio__c,
    KX_fld_dirCodigoPostal__c, KX_fld_dirPais__c, KX_fld_dirCiudad__c,
    KX_fld_telefonoDistribuidor__c, KX_fld_tipoTemporalidad__c, KX_fld_temporalidad__c,
    KX_fld_fechaIniCie__c, KX_fld_fechaFinCie__c, KX_fld_dirTelefono__c,
    Velmo_fld_provinciaFrostel__c, Velmo_fld_codigoPDVFrostel__c, KX_fld_dirProvincia__c,
    KX_fld_web__c, KX_fld_festivoSemanal__c, KX_fld_horarioApertura__c, KX_fld_comentarios__c,
    KX_fld_emailDistribuidor__c, KX_fld_fechadeAlerta__c, KX_fld_isRecurrencyPlanned__c,
    KX_fld_desarrolloDesde__c, KX_fld_desarrolloHasta__c, KX_fld_desarrollo__c,
    Velmo_fld_subdistribuidor__c, OwnerId, Velmo_fld_CumplimientoSurtidoPicosColor__c,
    Velmo_fld_CumplimientoSurtidoPicos__c, Velmo_fld_CumplimientoPorcentaje__c,
    KX_fld_preventaNombre__c, KX_fld_disId__c, Lum_fld_disLumaro__c, PKV_fld_deliveryCompStatus__c,
    OWTAL_fld_telefono__c, PKV_fld_phone2__c, PKV_fld_beerSupplier__c, PKV_fld_refreshmentBrand__c,
    KX_fld_disTipo__c, PKV_fld_software__c, PKV_fld_communicate__c, PKV_fld_billingBeerPerc__c,
    PKV_fld_barrilWeight__c, PKV_fld_presalesRouteNumber__c, PKV_fld_specialistNumber__c,
    PKV_fld_salesTeamLeader__c, PKV_fld_deliveryRoutesNum__c, KX_fld_DTLectura__c FROM Account
    WHERE (RecordType.DeveloperName = 'KX_rt_distribuidor')  LIMIT 10000`,
);

/**
 * Start of the three segmentation queries, up to but not including FROM, which each of them adds
 * after a space. They differ only in the rows that they choose, so one model can read them all.
 * List each field once, because SOQL refuses a query that selects the same field twice.
 */
const segmentationFields = soql`select Id, KX_fld_pdv__c,
  Velmo_fld_subsegmento__c,KX_fld_ejecucion__c, KX_fld_mixto__c,
  KX_fld_smart__c, KX_fld_avanzado__c, KX_fld_opb__c, KX_fld_tipoEstablecimiento__c,
  KX_fld_ensena__c, KX_fld_pdvId__c, KX_fld_perfil__c, KX_fld_canal__c, KX_fld_frente__c,
  Velmo_fld_frenteTeorico__c, Velmo_fld_canalSegunGestor__c,
  Velmo_fld_fechaModificacionCanal__c, Velmo_fld_fechaModificacionEjecucion__c,
  Velmo_fld_fechaModificacionFrente__c, Velmo_fld_fechaModificacionOPB__c,
  Velmo_fld_fechaModificacionPerfil__c, Velmo_fld_canalModificadoPor__c,
  Velmo_fld_opbFrostel__c,KX_fld_cambioManualGCFrente__c,KX_fld_clientesSingulares__c`;

/**
 * The subquery has the same condition as `syncDownAccounts`, so the segmentations belong to the
 * accounts that are downloaded there, as long as neither query reaches its limit.
 */
export const syncDownSegmentacion = download(
  'segmentacion',
  'KX_obj_segmentacion__c',
  soql`${segmentationFields} from KX_obj_segmentacion__c
    WHERE (KX_fld_pdv__c IN (Select Id from Account where (RecordType.DeveloperName = 'KX_rt_pdv'
    or RecordType.DeveloperName = 'KX_rt_distribuidor'))) LIMIT 10000`,
);

/**
 * `KX_fld_pdv__r` follows the lookup to the account and tests a field there, which needs no
 * subquery. The record type isn't tested: a distributor that `syncDownAccountsPro` returns
 * although its `KX_fld_desarrollo__c` is false gets no segmentation from this query. Code that
 * joins the two stores has to expect accounts without one.
 */
export const syncDownSegmentacionPro = download(
  'segmentacion',
  'KX_obj_segmentacion__c',
  soql`${segmentationFields} from KX_obj_segmentacion__c where (KX_fld_pdv__r.KX_fld_desarrollo__c = true) LIMIT 10000`,
);

/**
 * The front is a field of the segmentation itself, so it is compared directly, whereas
 * `syncDownAccountsGCC` needs a subquery for the same choice. Segmentations of one account with
 * other fronts stay out, even if the account itself is downloaded.
 */
export const syncDownSegmentacionGCC = download(
  'segmentacion',
  'KX_obj_segmentacion__c',
  soql`${segmentationFields} from KX_obj_segmentacion__c where (KX_fld_frente__c IN ('KM','CB')) LIMIT 10000`,
);

/**
 * Each row links one point of sale with one distributor, so a point of sale with three
 * distributors takes three rows, and `KX_fld_preferente__c` belongs to the link and not to either
 * account. This version has no condition and is the only one of the three that asks for
 * `Lum_fld_disLumaro__c`.
 */
export const syncDownRelacionPdVDistribuidores = download(
  'distribuidores',
  'KX_obj_relPdvDis__c',
  soql`SELECT Id, KX_fld_nombreDistribuidor__c, Lum_fld_disLumaro__c, KX_fld_distribuidor__c,
    KX_fld_pdv__c, KX_fld_preferente__c, KX_fld_disId__c FROM KX_obj_relPdvDis__c LIMIT 10000`,
);

/**
 * Both sides of the condition are lookups to the account: the relation is kept if its point of
 * sale also appears in a segmentation with the front KM or CB. `Lum_fld_disLumaro__c` is absent
 * here, and `omittedFields` permits that under the name of this constant, not of the object, so
 * that the test still demands the field in `syncDownRelacionPdVDistribuidores`. Renaming the
 * constant means renaming that entry too.
 */
export const syncDownRelacionPdVDistribuidoresGCC = download(
  'distribuidores',
  'KX_obj_relPdvDis__c',
  soql`SELECT Id, KX_fld_nombreDistribuidor__c, KX_fld_distribuidor__c, KX_fld_pdv__c,
    KX_fld_preferente__c, KX_fld_disId__c FROM KX_obj_relPdvDis__c WHERE (KX_fld_pdv__c IN (Select
    KX_fld_pdv__c from KX_obj_segmentacion__c where KX_fld_frente__c IN ('KM','CB'))) LIMIT 10000`,
);

/**
 * The subquery repeats the condition of `syncDownAccountsPro`, so that relations come for the
 * accounts that this profile downloads. A relation whose point of sale has `KX_fld_desarrollo__c`
 * false is left out. As in the version for GCC, `omittedFields` lists the missing
 * `Lum_fld_disLumaro__c` under the name of this constant.
 */
export const syncDownRelacionPdVDistribuidoresPro = download(
  'distribuidores',
  'KX_obj_relPdvDis__c',
  soql`SELECT Id, KX_fld_nombreDistribuidor__c, KX_fld_distribuidor__c, KX_fld_pdv__c,
    KX_fld_preferente__c, KX_fld_disId__c FROM KX_obj_relPdvDis__c WHERE (KX_fld_pdv__c IN (Select
    Id from Account WHERE ((RecordType.DeveloperName = 'KX_rt_pdv' AND (KX_fld_desarrollo__c =
    true)) or RecordType.DeveloperName = 'KX_rt_distribuidor'))) LIMIT 10000`,
);

/**
 * One query serves all profiles and has no condition on the account. `AccountId` can therefore
 * refer to an account that the narrower account queries for Pro or GCC didn't return, and a lookup
 * in the `accounts` store may find nothing.
 */
export const syncDownContacts = download(
  'contacts',
  'Contact',
  soql`SELECT Id, AccountId, FirstName, LastName, Email, Velmo_fld_cargo__c, Phone, MobilePhone,
    Receptor_de_email__c, Velmo_fld_otroCargo__c, Velmo_fld_telefono2__c, Velmo_fld_telefono3__c,
    Velmo_fld_telefono4__c, Velmo_fld_telefono5__c, Velmo_fld_fechaAlta__c FROM Contact LIMIT
    10000`,
);

// Visits and the records that belong to them.

export const syncDownEvents = download(
  'eventos',
  'Event',
  soql`SELECT Id, ActivityDate, StartDateTime, EndDateTime, Velmo_fld_estado__c, Subject,
    RecordTypeId, Description, Velmo_fld_cuenta__c, Velmo_fld_gestorComercial__c,
    Velmo_fld_participantes__c, Velmo_fld_fechaProximaVisita__c,
    Velmo_fld_comentarioProximaVisita__c, Velmo_fld_codigoPostal__c, Velmo_fld_direccion__c,
    Velmo_fld_nombrePdv__c, Velmo_fld_distribuidor__c, Velmo_fld_clientesCompetencia__c,
    Velmo_fld_clientesPropios__c, Velmo_fld_clientesVisitados__c,
    Velmo_fld_conclusionesMercado__c, Velmo_fld_conclusionesPreventa__c, Velmo_fld_comentario__c,
    Velmo_fld_nif__c, Velmo_fld_objetivos__c, Velmo_fld_tipoDeVisita__c, Velmo_fld_resultados__c,
    Velmo_fld_tipoDeVisita2__c, Velmo_fld_objetivostxt__c, Velmo_fld_resultadostxt__c,
    Velmo_fld_fechaHoraCierre__c, Velmo_fld_notas__c, Velmo_fld_preventa__c,
    Velmo_fld_preventaSegunGestor__c, OwnerId, Velmo_fld_idVelmo__c, Velmo_fld_visitaCritica__c,
    Velmo_fld_descActOtros__c FROM Event LIMIT 10000`,
);

/**
 * Objectives of all visits come in one flat list with the visit in `Velmo_fld_idVisita__c`, a
 * field that results, action plans and alerts have too. Events and objectives are limited
 * separately, so an objective can arrive without its visit.
 */
export const syncDownObjetivos = download(
  'objetivos',
  'Velmo_obj_objetivos__c',
  soql`SELECT Id, Name, Velmo_fld_objetivo__c, Velmo_fld_comentarioObjetivo__c,
    Velmo_fld_tipoDeVisita__c, Velmo_fld_referencias__c, Velmo_fld_frente__c,
    Velmo_fld_fechaDeCreacion__c, Velmo_fld_fechaDeCierre__c, Velmo_fld_estado__c,
    Velmo_fld_account__c, Velmo_fld_idVelmo__c, Velmo_fld_idVisita__c,
    Velmo_fld_visitaCritica__c,Velmo_fld_Categoria__c FROM Velmo_obj_objetivos__c LIMIT 10000`,
);

/**
 * `Velmo_fld_objetivo__c` and `Velmo_fld_objetivos__c` are two different fields, and both are
 * needed; neither is a slip for the other. The amounts for tiers come as three numbered pairs:
 * `Velmo_fld_CajasTramo1__c` goes with `Velmo_fld_RapelcajaTramo1__c`, and so on up to 3. The
 * double spaces are part of the text, since `soql` only replaces line breaks and the indentation
 * after them, and SOQL ignores them.
 */
export const syncDownResultados = download(
  'resultados',
  'Velmo_obj_resultados__c',
  soql`SELECT Id, Name, Velmo_fld_objetivo__c, Velmo_fld_objetivos__c,
    Velmo_fld_resultado__c,  Velmo_fld_comentarioResultado__c,
    Velmo_fld_respuestaDelResultado__c,  Velmo_fld_tipoDeVisita__c, Velmo_fld_frente__c,
    Velmo_fld_idVelmo__c, Velmo_fld_idVisita__c, Velmo_fld_MCajasSemanaAct__c,
    Velmo_fld_MCajasSemanaIncr__c, Velmo_fld_RapelCaja__c, Velmo_fld_FechaInicio__c,
    Velmo_fld_FechaFinalizacion__c,Velmo_fld_CajasTramo1__c, Velmo_fld_CajasTramo2__c,
    Velmo_fld_CajasTramo3__c, Velmo_fld_RapelcajaTramo1__c, Velmo_fld_RapelcajaTramo2__c,
    Velmo_fld_RapelcajaTramo3__c, Velmo_fld_MarcaPLV__c, Velmo_fld_NumJuegosTerrazas__c,
    Velmo_fld_NumSombrillas__c FROM Velmo_obj_resultados__c LIMIT 10000`,
);

/**
 * Has the same two content fields as `syncDownDetallePuntosDia`, but reads another object and
 * fills another store, so the rows and IDs of the two must not be mixed.
 */
export const syncDownPuntosDia = download(
  'puntosDia',
  'Punto_del_dia_propuesto_visita__c',
  soql`SELECT Id, Name, Punto_del_dia__c, Evaluacion__c FROM Punto_del_dia_propuesto_visita__c LIMIT
    10000`,
);

/**
 * Here the text is in `Cuestion__c`, not in `Punto_del_dia__c` as in the query above, while
 * `Evaluacion__c` has the same name in both objects.
 */
export const syncDownPuntosEspecificos = download(
  'puntosEspecificos',
  'Punto_reunion_especifico_visita__c',
  soql`SELECT Id, Name, Cuestion__c, Evaluacion__c FROM Punto_reunion_especifico_visita__c LIMIT
    10000`,
);

export const syncDownPlanMes = download(
  'planMes',
  'Plan_operativo_del_mes_visita__c',
  soql`SELECT Id, Name, Descripcion_del_plan__c FROM Plan_operativo_del_mes_visita__c LIMIT 10000`,
);

/**
 * The improvement, the cause and the deviation are three fields of one row, so they are read
 * together and need no join.
 */
export const syncDownResultadoVisita = download(
  'resultadosVisita',
  'Resultado_visita__c',
  soql`SELECT Id, Name, Accion_de_mejora__c, Causa__c, Desviacion__c FROM Resultado_visita__c LIMIT
    10000`,
);

/**
 * One object holds several kinds of rows, which `RecordTypeId` tells apart with the help of
 * `syncDownRecordType`. The two content fields are requested for all rows, whatever their record
 * type, so either can be empty.
 */
export const syncDownValoracionVisita = download(
  'valoracionVisitas',
  'Valoracion_visita__c',
  soql`SELECT Id, RecordTypeId, Name, Punto_a_trabajar_pasos_de_la_visita__c,
    Punto_fuerte_pasos_de_la_visita__c FROM Valoracion_visita__c LIMIT 10000`,
);

/**
 * As with `syncDownValoracionVisita`, the rows have a `RecordTypeId`, and the three content fields
 * are requested whatever its value is. Code that reads them has to expect nulls.
 */
export const syncDownPlanDeAccionVisita = download(
  'planAccionVisitas',
  'Plan_de_accion_visita__c',
  soql`SELECT Id, Name, Formacion_Accion_puesto_trabajo__c, Acompanamiento_otro_roles__c,
    Formacion_Escuela_Ventas__c, RecordTypeId FROM Plan_de_accion_visita__c LIMIT 10000`,
);

/**
 * The store's name differs from that of the object: `activityLongTexts` receives the rows of
 * `Otros_temas_a_tratar_visita__c`. Search for both when you change either.
 */
export const syncDownActivityLongTexts = download(
  'activityLongTexts',
  'Otros_temas_a_tratar_visita__c',
  soql`SELECT Id, Name, Otros_Temas_a_Tratar__c FROM Otros_temas_a_tratar_visita__c LIMIT 10000`,
);

/**
 * Unlike `syncDownPuntosDia`, this query doesn't ask for `Name`, so its rows can only be
 * identified by `Id`.
 */
export const syncDownDetallePuntosDia = download(
  'detallePuntosDia',
  'Detalle_Punto_del_dia_propuesto__c',
  soql`SELECT Id, Punto_del_dia__c, Evaluacion__c FROM Detalle_Punto_del_dia_propuesto__c LIMIT 10000`,
);

/**
 * Many ratings have a partner field, but the names follow no strict rule, so don't build one from
 * the other. `Velmo_fld_vn__c` goes with `Velmo_fld_comentVn__c`, but `Velmo_fld_revisarPlanes__c`
 * with `Velmo_fld_comentRevisPlan__c`, and `Velmo_fld_revisarPlanesCurso__c` with
 * `Velmo_fld_revisarPlanesEv__c`. `Id` isn't requested, so the rows don't have it. The query has
 * no LIMIT either, so its text sets no upper bound on the rows.
 */
export const syncDownComplementosVisita = download(
  'complementosVisita',
  'Velmo_obj_complementarioVisitas__c',
  soql`SELECT Velmo_fld_vn__c, Velmo_fld_numerica__c, Velmo_fld_rotacion__c, Velmo_fld_picos__c,
    Velmo_fld_fluctuaciones__c, Velmo_fld_otrosCierreDistr__c, Velmo_fld_comentVn__c,
    Velmo_fld_comentNumerica__c, Velmo_fld_comentRotacion__c, Velmo_fld_comentPicos__c,
    Velmo_fld_comentFluctu__c, Velmo_fld_revisarPlanes__c, Velmo_fld_volumenMix__c,
    Velmo_fld_ventaDescuentos__c, Velmo_fld_incidencias__c, Velmo_fld_seguimientoIncentivos__c,
    Velmo_fld_actividades__c, Velmo_fld_comentIncidencia__c, Velmo_fld_comentSeguiIncentiv__c,
    Velmo_fld_comentActividades__c, Velmo_fld_comentRevisPlan__c,
    Velmo_fld_comentVentaDescuent__c, Velmo_fld_comentVolumMix__c, Velmo_fld_otrosMoviliza__c,
    Velmo_fld_gestorComercial__c, Velmo_fld_distribuidor__c, Velmo_fld_fecha__c,
    Velmo_fld_comercialDistribuidor__c, Velmo_fld_prepararRuta__c, Velmo_fld_objetivosRuta__c,
    Velmo_fld_revisarPlanesCurso__c, Velmo_fld_vinculoCliente__c, Velmo_fld_asesorCliente__c,
    Velmo_fld_conocimientoMarcas__c, Velmo_fld_marcasPrioritariasZona__c,
    Velmo_fld_politicaBarril__c, Velmo_fld_surtidoDisponible__c,
    Velmo_fld_herramientasDigitales__c, Velmo_fld_prepararRutaEv__c, Velmo_fld_objetivosRutaEv__c,
    Velmo_fld_revisarPlanesEv__c, Velmo_fld_vinculoClienteEv__c, Velmo_fld_asesorClienteEv__c,
    Velmo_fld_conocimientoMarcasEv__c, Velmo_fld_marcasPrioritariasZonaEv__c,
    Velmo_fld_politicaBarrilEv__c, Velmo_fld_surtidoDisponibleEv__c,
    Velmo_fld_herramientasDigitalesEv__c FROM Velmo_obj_complementarioVisitas__c`,
);

/**
 * The distributor's name comes with the row in `Velmo_fld_distribuidorName__c`, so it can be shown
 * even if the account itself wasn't downloaded. There is no LIMIT.
 */
export const syncDownRecurrenciaVisitasDistribuidores = download(
  'recurrenciaVisitasDistribuidores',
  'Velmo_obj_recurrenciaVisitas__c',
  soql`SELECT Id, Velmo_fld_comentarioAnulacion__c, Velmo_fld_distribuidor__c,
    Velmo_fld_fechaAlerta__c, Velmo_fld_distribuidorName__c, Velmo_fld_gestorComercial__c,
    Velmo_fld_recurrencia__c, Velmo_fld_tipodeVisita__c from Velmo_obj_recurrenciaVisitas__c`,
);

/**
 * Dates of closure arrive as separate rows that refer to the account. The query neither groups nor
 * sorts them, so if an account has several rows, the code that reads them has to look for the
 * latest date itself.
 */
export const syncDownCierreDeTransmisiones = download(
  'CierreDeTransmisiones',
  'PKV_obj_communicationCloses__c',
  soql`SELECT PKV_fld_lastClosureDate__c, PKV_fld_account__c, Id FROM PKV_obj_communicationCloses__c`,
);

// Action plans agreed with distributors.

export const syncDownPlanDeAcciones = download(
  'planDeAcciones',
  'Velmo_obj_planDeAccion__c',
  soql`SELECT Velmo_fld_comentario__c, Velmo_fld_comoHacer__c, Velmo_fld_cualSituacion__c,
    Velmo_fld_descripcion__c, Velmo_fld_diagnosticoSituacion__c, Velmo_fld_distribuidor__c,
    Velmo_fld_estado__c, Velmo_fld_fin__c, Velmo_fld_gestor__c, Id, Velmo_fld_inicio__c, Name,
    Velmo_fld_numeroOperacion__c, Velmo_fld_objetivo__c, OwnerId, Velmo_fld_queHacer__c,
    Velmo_fld_tipo__c, Velmo_fld_email__c, Velmo_fld_estadodeenvio__c,
    Velmo_fld_fechaultimoenvio__c, Velmo_fld_idVisita__c FROM Velmo_obj_planDeAccion__c LIMIT
    10000`,
);

/**
 * Follow-ups refer to their plan in `Plan_de_Accion__c`, which holds the `Id` of a row from
 * `syncDownPlanDeAcciones`. Both queries have their own limit, so a follow-up can arrive whose
 * plan is not in the store.
 */
export const syncDownSeguimiento = download(
  'planAccionesSeguimiento',
  'Seguimiento__c',
  soql`SELECT Fecha__c, Finalizado__c, Id, Plan_de_Accion__c, Resultado__c from Seguimiento__c LIMIT
    10000`,
);

// Trade conditions, promotional sheets and the Lumaro programme.

export const syncDownCondicionesComerciales = download(
  'condicionesComerciales',
  'Condiciones_comerciales__c',
  soql`SELECT Id, Name, Cuenta__c, Tipo__c, Distribuidor__c, Cc__c, Tipo_de_Envase__c, Marca__c,
    Material_Descripcion__c, Descuento_total_euro_litro__c, Bonificacion_euro_litro__c,
    Bonificacion_unitario__c, Nota_Bonificacion__c, Amortizacion_AAEE_EURO_LITRO__c, Promocion__c,
    Rappel_euro_litro__c, Condicion_Rappel__c, Regalo_unidades__c, Concepto__c, Unidades__c,
    Coste_unitario_euros__c, Total_euros__c, Fecha_inicio__c, Fecha_fin__c, Estado_envio__c,
    Fecha_ultimo_envio__c, Tipo_de_Envase_Texto__c, Marca_Texto__c, Material_Descripcion_Texto__c,
    Velmo_fld_id_de_envio__c, Velmo_fld_cantidad_de_envio__c,
    Velmo_fld_rappelfacturacionmensual__c, Velmo_fld_rappelfacturacionbimensual__c,
    Velmo_fld_rappelfacturaciontrimestral__c, Velmo_fld_rappelfacturacionsemestral__c,
    Velmo_fld_rappelfacturacionanual__c, Persona_de_contacto__c, Razon_social__c FROM
    Condiciones_comerciales__c LIMIT 10000`,
);

/**
 * No condition on the state or on the period from `Velmo_fld_desde__c` to `Velmo_fld_hasta__c`, so
 * sheets that have ended or not yet begun are downloaded as well. Screens that only want current
 * ones have to filter them. The totals of the quota are here, and its division is in
 * `syncDownDetallesCupo`.
 */
export const syncDownPromociones = download(
  'promociones',
  'Velmo_obj_fichaPromocional__c',
  soql`SELECT Id, Velmo_fld_canalHoreca__c, Velmo_fld_costeUnitario__c, Velmo_fld_cupoGastado__c,
    Velmo_fld_desde__c, Velmo_fld_DT__c, Velmo_fld_empresaResponsable__c, Velmo_fld_estado__c,
    Velmo_fld_frente__c, Velmo_fld_hasta__c, Velmo_fld_instruccionesUbicacion__c,
    Velmo_fld_marca__c, Velmo_fld_mecanicaObservaciones__c, Velmo_fld_numeroBajadasDT__c,
    Velmo_fld_objetivo__c, Velmo_fld_perfilHostelero__c, Velmo_fld_requiereImplementacion__c,
    Velmo_fld_tipoEnvase__c, Velmo_fld_tipologia__c, Velmo_fld_totalCupo__c,
    Velmo_fld_totalCupoAsignado__c, Velmo_fld_totalCupoNoAsignado__c, Velmo_fld_maximoPorPDV__c,
    Name, Velmo_fld_maximoUnidSecundario__c, Velmo_fld_medalla__c FROM
    Velmo_obj_fichaPromocional__c LIMIT 10000`,
);

/**
 * Each row is a part of the quota of the sheet in `Velmo_fld_fichaPromocional__c`. Salesforce
 * keeps `LastReferencedDate` and `LastViewedDate` for the current user, so two users can get
 * different values for the same row. `LastModifiedDate` is the one that tells whether the row
 * itself has changed.
 */
export const syncDownDetallesCupo = download(
  'detallesCupo',
  'Velmo_obj_detalleCupo__c',
  soql`select CreatedById, CreatedDate, Velmo_fld_cuenta__c, Velmo_fld_cupoAsignado__c,
    Velmo_fld_cupoDisponible__c, Velmo_fld_cupoGastado__c, Velmo_fld_cupoImplementado__c,
    Velmo_fld_cupoReservado__c, Velmo_fld_cupoSAP__c, Velmo_fld_detalleCupoDT__c, Velmo_fld_DT__c,
    Velmo_fld_fichaPromocional__c, Id, Velmo_fld_identificadorCupos__c, IsDeleted,
    LastModifiedById, LastModifiedDate, LastReferencedDate, LastViewedDate, Name, SystemModstamp,
    Velmo_fld_usuario__c, Velmo_fld_usuarioCuenta__c, Velmo_fld_estado__c from
    Velmo_obj_detalleCupo__c LIMIT 10000`,
);

/**
 * The org's names begin with `VELMO_` in some fields and `Velmo_` in others. SOQL ignores the
 * case, but property names in TypeScript don't, so copy the spelling exactly into models and into
 * `omittedFields`, whose key for this object is also in capitals.
 */
export const syncDownImplementaciones = download(
  'implementaciones',
  'VELMO_obj_implementacion__c',
  soql`SELECT Id, VELMO_fld_cuenta__c, VELMO_fld_fichaPromocional__c, VELMO_fld_cupoImplementado__c,
    Velmo_fld_costeImplementacion__c, Coste_Unitario__c, Velmo_fld_cupoDisponible__c,
    VELMO_fld_cupoSolicitado__c, VELMO_fld_estado__c, VELMO_fld_instruccionesDeUbicacion__c,
    VELMO_fld_mecanicaDeObservaciones__c, Velmo_fld_pegatina__c, Velmo_fld_actividad__c,
    Velmo_fld_codigoODSFrostel__c, Velmo_fld_codigoPedido__c, Velmo_fld_fechaDeCreacion__c,
    Velmo_fld_fechaDeEntrega__c, Velmo_fld_estadoEntrega__c, Velmo_fld_fechaRealDeEntrega__c,
    Velmo_fld_proyecto__c, Velmo_fld_contactDiaAnt__c, CreatedById, CreatedDate FROM
    VELMO_obj_implementacion__c LIMIT 10000`,
);

/**
 * Names with `__r` read fields of the related point of sale and distributor. They arrive as nested
 * objects, so `Lum_fld_Pdv__r.Name` is the property `Name` of `Lum_fld_Pdv__r`, and that object is
 * null if the lookup is empty. The test finds such fields by searching the text of the query, so
 * write them without spaces around the dot. Commas at the start of a line are harmless, because
 * `soql` joins the lines.
 */
export const syncDownDescuentos = download(
  'descuentos',
  'Lum_obj_descuento__c',
  soql`SELECT Id, Name, Lum_fld_Discount__c, Lum_fld_Month__c, Lum_fld_Counter__c,
    Lum_fld_Descripcion__c, Lum_fld_Distribuidor__c, Lum_fld_FechaLiquidacion__c, Lum_fld_Id2__c,
    Lum_fld_IdSAP__c, Lum_fld_ProductoId__c, Lum_fld_Year__c,
    Lum_fld_Pdv__c,Lum_fld_Pdv__r.OwnerId,Lum_fld_Pdv__r.Name
    ,Lum_fld_Pdv__r.Lum_fld_opbLumaro__c,Lum_fld_Pdv__r.KX_fld_id__c,
    Lum_fld_Distribuidor__r.Name, Lum_fld_Distribuidor__r.Id, Lum_fld_MaxDiscount__c,
    Lum_fld_MaxDiscountLit__c, Lum_fld_MaxDiscountUni__c
    ,Lum_fld_DiscountUni__c,Lum_fld_DiscountLit__c,Lum_fld_PoliticaCreada__c FROM
    Lum_obj_descuento__c LIMIT 10000`,
);

/** Maximum discounts at the distributors that the signed-in user manages. `queryOf` inserts the user's ID. */
export const syncDownMatrizDescuento = download(
  'matrizDescuento',
  'Lum_obj_matrizdescuento__c',
  soql`select Id, Lum_fld_distribuidor__c, Lum_fld_euroLitroBronce__c, Lum_fld_euroLitroOro__c,
    Lum_fld_euroLitroPlata__c, Lum_fld_euroUnidadBronce__c, Lum_fld_euroUnidadOro__c,
    Lum_fld_euroUnidadPlata__c, Lum_fld_idproducto__c, Lum_fld_marcamarketing__c,
    Lum_fld_porcentajebronce__c, Lum_fld_porcentajeoro__c, Lum_fld_porcentajeplata__c,
    Lum_fld_producto__c, Lum_fld_tipodeenvase__c, Lum_fld_producto__r.KX_fld_materialCodNum__c,
    Lum_fld_producto__r.Name, Lum_fld_producto__r.Id, Lum_fld_producto__r.KX_fld_jmEnvase__c,
    Lum_fld_prioridadEstrategica__c,Lum_fld_tarifa__c, Lum_fld_sobretarifa__c ,
    Lum_fld_litros_unidad__c,Lum_fld_producto__r.KX_fld_jmCapacidad__c,Lum_fld_PrecioFin__c from
    Lum_obj_matrizdescuento__c where Lum_fld_distribuidor__r.Lum_fld_disLumaro__c =true and
    Lum_fld_distribuidor__c in (select KX_fld_distribuidor__c from KX_obj_relGes__c where
    KX_fld_gestor__c ='{userId}') LIMIT 10000`,
);

// Questionnaires for the segmentation, the tree of products, and sales managers' assessments of points of
// sale.

export const syncDownBarometroPerfil = download(
  'barometroPerfil',
  'Velmo_obj_barometroCanalVelmo__c',
  soql`Select Velmo_fld_pregunta1__c, Velmo_fld_pregunta2__c, Velmo_fld_pregunta3__c,
    Velmo_fld_pregunta4__c, Velmo_fld_segmento__c, Velmo_fld_subsegmento__c from
    Velmo_obj_barometroCanalVelmo__c LIMIT 10000`,
);

/**
 * The rows form a tree: each one names its parent in `Velmo_fld_parentId__c`. They arrive as a
 * flat list without a defined order, so a child can come before its parent. Read all rows before
 * you link them.
 */
export const syncDownSegmentadorCanal = download(
  'segmentadorCanal',
  'Velmo_obj_segmentadorCanal__c',
  soql`SELECT Id, Velmo_fld_canal__c, Velmo_fld_concepto__c, Velmo_fld_parentId__c, Name,
    Velmo_fld_nivelUlt__c FROM Velmo_obj_segmentadorCanal__c LIMIT 10000`,
);

/**
 * Another tree in a flat list, with the parent in `KX_fld_padre__c` and its name in
 * `KX_fld_padreNombre__c`. If the org has more than 10000 materials, a material can arrive without
 * its parent, so code that climbs the tree has to stop when a lookup finds nothing.
 */
export const syncDownJerarquiaMateriales = download(
  'JerarquiaMateriales',
  'KX_obj_jerarquiaMateriales__c',
  soql`SELECT Id, KX_fld_codigoCRM__c, KX_fld_codigoDw__c, Name, KX_fld_nivel__c, KX_fld_nombre__c,
    KX_fld_padre__c, KX_fld_padreNombre__c, RecordTypeId FROM KX_obj_jerarquiaMateriales__c LIMIT
    10000`,
);

/**
 * A row holds one question and its answer for the point of sale in `Velmo_fld_pdv__c`, so an
 * assessment with ten questions is spread over ten rows. The answer has two fields,
 * `Velmo_fld_respuesta__c` and `Velmo_fld_respuestatexto__c`.
 */
export const syncDownAutoevaluacionGcc = download(
  'autoevaluacionGcc',
  'Velmo_obj_autoevaluaciongcc__c',
  soql`SELECT Id, Velmo_fld_pregunta__c, Velmo_fld_respuesta__c, Velmo_fld_respuestatexto__c,
    Velmo_fld_pdv__c FROM Velmo_obj_autoevaluaciongcc__c LIMIT 10000`,
);

/**
 * Going by its columns, a row is a rule for one object: while the master field has the given
 * value, the value in `Velmo_fld_valorAOcultar__c` is hidden in the child field. The fields are
 * named as text in the data, so renaming a field in the org also means changing the rows that
 * mention it.
 */
export const syncDownOcultarPicklist = download(
  'ocultarPicklistValue',
  'Velmo_obj_ocultarPicklistValues__c',
  soql`SELECT Id, Name, Velmo_fld_objeto__c, Velmo_fld_campoMaestro__c,
    Velmo_fld_valorCampoMaestro__c, Velmo_fld_campoHijo__c, Velmo_fld_valorAOcultar__c from
    Velmo_obj_ocultarPicklistValues__c`,
);

// Messages on the walls of accounts, alerts, links and versions of Velmo.

export const syncDownWall = download(
  'wall',
  'Muro__c',
  soql`SELECT Asunto__c, Velmo_fld_cuenta__c, Descripcion__c, Destinatario__c, Fecha_Hora__c, Id,
    Name, Remitente__c, CreatedDate, Leido__c FROM Muro__c LIMIT 10000`,
);

/** Alerts. In this query, unlike in the others, spaces are written as "%20". */
export const syncDownAvisos = download(
  'avisos',
  'Velmo_obj_alertas__c',
  soql`SELECT Id, Velmo_fld_tipo__c, Velmo_fld_distribuidor__c, Velmo_fld_seleccionarRespuesta__c,
    Velmo_fld_descripcionAlerta__c, Velmo_fld_fechaFin__c, Velmo_fld_fechaInicio__c,
    LastModifiedById, Name, Velmo_fld_pdv__c, Velmo_fld_prioridad__c, Velmo_fld_notificacion__c,
    Velmo_fld_objetivo__c, Velmo_fld_alertaActiva__c, Velmo_fld_idVisita__c,
    Velmo_fld_comentarioAlerta__c, Velmo_fld_visitaCritica__c, Velmo_fld_gestionarAlerta__c,
    Velmo_fld_nombreGestionarAlerta__c, Velmo_fld_gestAlertaSelecResp__c,
    Velmo_fld_comentRespuesta__c, Velmo_fld_polComerciales__c, Velmo_fld_expMorosidad__c,
    Velmo_fld_cerrarAlerta__c, Velmo_fld_masInfo__c, Velmo_fld_posponer__c,
    Velmo_fld_posponerA__c, Velmo_fld_generaVisita__c, Velmo_fld_inversionTrade__c,
    Velmo_fld_inversionAAEE__c, Velmo_fld_comentariosRespuesta__c, Velmo_fld_remark__c,
    Velmo_fld_probabilidad__c, Velmo_fld_altoRiesgo__c, Velmo_fld_surtido__c, Velmo_fld_ventas__c,
    Velmo_fld_tipoDeGarantia__c, Velmo_fld_baseInstalada__c, Velmo_fld_visitaFrostel__c,
    Velmo_fld_visitasComerciales__c, Velmo_fld_origenFrostel__c, Velmo_fld_nombrePdv__c,
    Velmo_fld_acuerdo__c, Velmo_fld_saldoSegunCont__c, Velmo_fld_bancos__c,
    Velmo_fld_fechaFinalizacion__c, Velmo_fld_consumoReal__c, Velmo_fld_consumoMinAnual__c,
    Velmo_fld_consumoPrevisto__c, Velmo_fld_rentabilidadQueTiene__c, Velmo_fld_importeAval__c,
    Velmo_fld_rea__c, Velmo_fld_vencimientoAval__c, Velmo_fld_problemaMatching__c,
    Velmo_fld_fechaUltAmort__c, RecordTypeId, Velmo_fld_recordTypePdv__c,
    Velmo_fld_puntoDeVenta__c, Velmo_fld_NPS__c, Velmo_fld_GestorComercial__c,
    Velmo_fld_ServicioTecn_CalidProd__c, Velmo_fld_atc__c, Velmo_fld_Pedidos__c,
    Velmo_fld_Reparto__c, Velmo_fld_Facturacion__c, Velmo_fld_Soporte_negocio__c,
    Velmo_fld_comentario__c, Velmo_fld_ResultadoNPS__c, RecordType.Id, RecordType.DeveloperName
    FROM Velmo_obj_alertas__c`.replaceAll(' ', '%20'),
);

/**
 * `Activo__c` is requested but not used as a condition, so inactive links are downloaded too, and
 * whoever shows the links has to check it.
 */
export const syncDownEnlaces = download(
  'enlaces',
  'Enlaces__c',
  soql`SELECT Id, Activo__c, Name, URL__c, Tipo__c, Velmo_fld_esInteractivo__c from Enlaces__c LIMIT
    10000`,
);

/**
 * All versions come, not just the active one. `Velmo_fld_activa__c` and `Velmo_fld_disponible__c`
 * are separate fields, so a version can have one set without the other, and the reader has to test
 * the one it means.
 */
export const syncDownVersions = download(
  'versions',
  'Velmo_obj_version__c',
  soql`SELECT Id, Velmo_fld_activa__c, Velmo_fld_descripciondelaversion__c, Velmo_fld_version__c,
    Velmo_fld_disponible__c  FROM Velmo_obj_version__c LIMIT 10000`,
);

// Support requests to the service desk.

export const syncDownCase = download(
  'case',
  'Case',
  soql`SELECT Id, RecordTypeId, Subject, CaseNumber, AccountId, SourceId, ParentId, SuppliedName,
    SuppliedPhone, SuppliedCompany, Type, Status, Reason, Description, IsClosed, ClosedDate,
    IsEscalated, OwnerId, CreatedDate, CreatedById, LastModifiedDate, LastModifiedById,
    ContactPhone, ContactMobile, ContactEmail, LastViewedDate, LastReferencedDate,
    Velmo_fld_grupo__c, Velmo_fld_subgrupo__c, Velmo_fld_lineaEspecificaPL__c,
    Velmo_fld_subgrupo_2__c, Velmo_fld_subgrupo_3__c, Velmo_fld_motivoDeCierre__c,
    Velmo_fld_comentariosAlProveedor__c, Velmo_fld_comentariosDelProveedor__c,
    Velmo_fld_textoDeAyuda__c, Velmo_fld_misCasos__c, Velmo_fld_idVelmo__c, Velmo_fld_AAEE__c ,
    Velmo_fld_N_Simulador__c , Velmo_fld_codigo_Orquil__c , Velmo_fld_codigo_PH1__c ,
    Velmo_fld_periodo__c , Velmo_fld_Importe__c , OWTAL_fld_codDistribuidor__c from Case`,
);

/**
 * A help text applies to a combination of group and up to three subgroups. These four fields have
 * the same names as in `syncDownCase`, so a request and its text can be compared field by field.
 */
export const syncDownTextoAyuda = download(
  'textoAyuda',
  'Velmo_obj_textoDeAyuda__c',
  soql`SELECT Id, Velmo_fld_grupo__c, Velmo_fld_subgrupo__c, Velmo_fld_subgrupo_2__c,
    Velmo_fld_subgrupo_3__c, Velmo_fld_textoDeAyuda__c from Velmo_obj_textoDeAyuda__c`,
);

/**
 * The columns have the names of the fields in `syncDownCase` that they are about, so a rule can be
 * applied to a request by name. Two need care: `Velmo_fld_AccountId__c` corresponds to the
 * standard field `AccountId`, because custom fields must end in `__c`, and
 * `Velmo_fld_documentacion__c` has no counterpart among the fields of the request. The group and
 * the subgroups choose the row, as they do for `syncDownTextoAyuda`.
 */
export const syncDownCamposObligatoriosCase = download(
  'camposObligatoriosCase',
  'Velmo_obj_camposObligatoriosCase__c',
  soql`SELECT Id, Velmo_fld_lineaEspecificaPL__c, Velmo_fld_AccountId__c, Velmo_fld_grupo__c,
    Velmo_fld_subgrupo__c, Velmo_fld_subgrupo_2__c, Velmo_fld_subgrupo_3__c, Velmo_fld_AAEE__c,
    Velmo_fld_N_Simulador__c, Velmo_fld_periodo__c, Velmo_fld_codigo_Orquil__c,
    Velmo_fld_codigo_PH1__c, Velmo_fld_Importe__c, OWTAL_fld_codDistribuidor__c,
    Velmo_fld_documentacion__c from Velmo_obj_camposObligatoriosCase__c`,
);
