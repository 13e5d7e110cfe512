/*
 * Declares the object types for users, their profiles and roles, record types, and the settings,
 * links and documents around them. `object` adds system fields such as `Id` and `CreatedDate`, as
 * well as `OwnerId`, to each type, so the lists here leave them out. Lookups name their target as
 * plain text, which is why `UserRole` and `User` can refer to themselves and the order of the
 * entries doesn't matter to them.
 */
import { object } from './define';

/**
 * The prefixes of `Profile` and `UserRole`, '00e' and '00E', differ only in case, so code that
 * compares prefixes must keep the case. The `__mdt` types get no `Name` field, because `object`
 * doesn't add one by itself. The name of a text field also sets its length: `Description` of
 * `RecordType` matches the pattern for long texts and gets 32,768 characters, while
 * `DeveloperName` gets 255.
 */
export const organisation = [
  object('Profile', '00e', { texts: 'Name' }),
  object('UserRole', '00E', {
    texts: 'Name DeveloperName PortalType',
    lookups: { ParentRoleId: 'UserRole' },
  }),
  object('RecordType', '012', { texts: 'Name DeveloperName SobjectType Description' }),
  object('User', '005', {
    texts: `Name FirstName LastName Email Alias Username DT__c Version__c Velmo_fld_gestorPromotor__c
      KX_fld_aliasIdExt__c Velmo_fld_nombreFrostel__c MobilePhone Division Velmo_fld_zonaDTFrostelAM__c
      Velmo_fld_codigoDTFrostelAM__c Velmo_fld_codigoDTFrostelMPyDD__c Velmo_fld_zonaDTFrostelMPyDD__c`,
    times: 'Velmo_fld_fechaHoraUltimaSincronizacion__c Velmo_fld_fechaHoraUltSincroCompleta__c',
    lookups: {
      ProfileId: 'Profile',
      UserRoleId: 'UserRole',
      ManagerId: 'User',
      KX_fld_Promotor__c: 'User',
    },
  }),
  object('Velmo_obj_version__c', 'a00', {
    texts: 'Name Velmo_fld_descripciondelaversion__c Velmo_fld_version__c',
    flags: 'Velmo_fld_activa__c Velmo_fld_disponible__c',
  }),
  object('Enlaces__c', 'a01', {
    texts: 'Name URL__c Tipo__c Velmo_fld_param1__c Velmo_fld_param2__c',
    flags: 'Activo__c Velmo_fld_esInteractivo__c',
  }),
  object('Velmo_obj_ocultarPicklistValues__c', 'a02', {
    texts: `Name Velmo_fld_objeto__c Velmo_fld_campoMaestro__c Velmo_fld_valorCampoMaestro__c
      Velmo_fld_campoHijo__c Velmo_fld_valorAOcultar__c`,
  }),
  object('KX_obj_relGes__c', 'a03', {
    texts: 'Name',
    lookups: { KX_fld_distribuidor__c: 'Account', KX_fld_gestor__c: 'User' },
  }),
  object('Velmo_obj_documento__c', 'a60', {
    texts: 'Name Velmo_fld_padre__c Velmo_fld_url__c Velmo_fld_imagen__c Velmo_fld_extension__c',
    numbers: 'Velmo_fld_nivel__c',
    flags: 'Velmo_fld_esDocumento__c',
  }),
  object('Velmo_cmt_barometroVelmo__mdt', 'm00', {
    texts: 'Velmo_fld_pregunta__c Velmo_fld_valorPregunta__c',
  }),
  object('Velmo_cmt_fechaSegmentadorHabilitado__mdt', 'm01', {
    times: 'Velmo_fld_fechaHoraInicio__c Velmo_fld_fechaHoraFin__c',
  }),
  object('Velmo_cmt_fechaValidContactoVisita__mdt', 'm02', {
    days: 'Velmo_fld_fechaDesde__c Velmo_fld_fechaHasta__c',
  }),
  object('Velmo_cmt_visivirtual__mdt', 'm03', {
    days: 'Velmo_fld_fechaInicio__c Velmo_fld_fechaFin__c',
    numbers: 'Velmo_fld_numeroDePdv__c',
  }),
  object('Velmo_cmt_Fecha_Implementaciones__mdt', 'm04', {
    texts: 'Velmo_fld_horaInicio__c Velmo_fld_horaFin__c',
  }),
];
