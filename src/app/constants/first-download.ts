import { developerNames } from './codes';
import * as downloads from './downloads';
import type { Download } from './downloads';

const { GCA, GCC, AM, PRO_QVR } = developerNames.profile;

const objectsByProfile = {
  everyone: [
    'Account',
    'Velmo_obj_version__c',
    'Contact',
    'KX_obj_relPdvDis__c',
    'Condiciones_comerciales__c',
    'Event',
    'RecordType',
    'Velmo_obj_fichaPromocional__c',
    'Velmo_obj_detalleCupo__c',
    'Velmo_obj_implementacion__c',
    'User',
    'UserRole',
    'Profile',
    'Punto_del_dia_propuesto_visita__c',
    'Punto_reunion_especifico_visita__c',
    'Plan_operativo_del_mes_visita__c',
    'Velmo_obj_planDeAccion__c',
    'Detalle_Punto_del_dia_propuesto__c',
    'Velmo_obj_objetivos__c',
    'Velmo_obj_resultados__c',
    'Plan_de_accion_visita__c',
    'Velmo_obj_alertas__c',
    'Velmo_obj_autoevaluaciongcc__c',
    'Velmo_obj_surtidos__c',
    'KX_obj_segmentacion__c',
    'KX_obj_origen__c',
    'Case',
    'Velmo_obj_recurrenciaVisitas__c',
  ],
  notAM: [
    'KX_obj_volPotencial__c',
    'Segmentador_Canal__c',
    'Velmo_obj_barometroCanalVelmo__c',
    'KX_obj_jerarquiaMateriales__c',
  ],
  onlyGCA: [
    'Lum_obj_matrizdescuento__c',
    'Lum_obj_politicacomercial__c',
    'Lum_obj_unidadesRegaladasRappel__c',
    'Lum_obj_gastosExcepcionales__c',
  ],
};

const commonDownloads: Download[] = [
  downloads.syncDownContacts,
  downloads.syncDownCondicionesComerciales,
  downloads.syncDownEvents,
  downloads.syncDownRecordType,
  downloads.syncDownPromociones,
  downloads.syncDownDetallesCupo,
  downloads.syncDownImplementaciones,
  downloads.syncDownUserRole,
  downloads.syncDownPuntosDia,
  downloads.syncDownPuntosEspecificos,
  downloads.syncDownPlanMes,
  downloads.syncDownResultadoVisita,
  downloads.syncDownPlanDeAcciones,
  downloads.syncDownSeguimiento,
  downloads.syncDownValoracionVisita,
  downloads.syncDownPlanDeAccionVisita,
  downloads.syncDownDetallePuntosDia,
  downloads.syncDownObjetivos,
  downloads.syncDownResultados,
  downloads.syncDownWall,
  downloads.syncDownActivityLongTexts,
  downloads.syncDownEnlaces,
  downloads.syncDownVersions,
  downloads.syncDownAutoevaluacionGcc,
  downloads.syncDownSegmentadorCanal,
  downloads.syncDownCierreDeTransmisiones,
  downloads.syncDownComplementosVisita,
  downloads.syncDownRecurrenciaVisitasDistribuidores,
  downloads.syncDownCase,
  downloads.syncDownTextoAyuda,
  downloads.syncDownJerarquiaMateriales,
  downloads.syncDownAvisos,
  downloads.syncDownCamposObligatoriosCase,
];

const downloadsByProfile: Record<string, Download[]> = {
  [GCA]: [
    downloads.syncDownOcultarPicklist,
    downloads.syncDownDescuentos,
    downloads.syncDownBarometroPerfil,
    downloads.syncDownAccounts,
    downloads.syncDownSegmentacion,
    downloads.syncDownRelacionPdVDistribuidores,
    downloads.syncDownMatrizDescuento,
  ],
  [AM]: [
    downloads.syncDownAccounts,
    downloads.syncDownSegmentacion,
    downloads.syncDownRelacionPdVDistribuidores,
  ],
  [GCC]: [
    downloads.syncDownBarometroPerfil,
    downloads.syncDownAccountsGCC,
    downloads.syncDownSegmentacionGCC,
    downloads.syncDownRelacionPdVDistribuidoresGCC,
  ],
  [PRO_QVR]: [
    downloads.syncDownOcultarPicklist,
    downloads.syncDownBarometroPerfil,
    downloads.syncDownAccountsPro,
    downloads.syncDownSegmentacionPro,
    downloads.syncDownRelacionPdVDistribuidoresPro,
  ],
};

/**
 * Returns the objects whose picklists the screens need. The sign-in downloads the descriptions of these
 * objects, which contain the picklists.
 */
export const describedObjects = (profile: string): string[] => [
  ...objectsByProfile.everyone,
  ...(profile === AM ? [] : objectsByProfile.notAM),
  ...(profile === GCA ? objectsByProfile.onlyGCA : []),
];

/**
 * Returns the downloads for users with this profile. Accounts and their records come first, because they take
 * longest.
 */
export const downloadsOf = (profile: string): Download[] => [
  ...(downloadsByProfile[profile] ?? []),
  ...commonDownloads,
];
