import {
  channels as channelEntries,
  profiles as profileEntries,
} from '../../src/app/constants/segmentation';
import { object, type ChoiceRow } from './define';

export const fronts: ChoiceRow[] = [
  ['KM', 'Km Cero'],
  ['CC', 'Cliente Cima'],
  ['CB', 'Campo Base'],
  ['CR', 'Cliente Ruta'],
];

const channels = Object.entries(channelEntries).map(([code, { label }]): ChoiceRow => [
  code,
  label,
]);

export const profiles = Object.keys(profileEntries);

export const accounts = [
  object('Account', '001', {
    texts: `Name KX_fld_nombreSegunGestor__c KX_fld_direccionSegunGestor__c KX_fld_id__c
      KX_fld_ultimosMovimientos__c KX_fld_cadena__c KX_fld_nif__c KX_fld_email__c KX_fld_movil__c
      KX_fld_grupoRegional__c KX_fld_clienteNuevodeBarril__c KX_fld_dirCalleTipo__c KX_fld_dirCalle__c
      KX_fld_dirNumero__c KX_fld_ampliacion__c KX_fld_municipio__c KX_fld_dirCodigoPostal__c
      KX_fld_dirPais__c KX_fld_dirCiudad__c KX_fld_telefonoDistribuidor__c KX_fld_tipoTemporalidad__c
      KX_fld_dirTelefono__c Velmo_fld_provinciaFrostel__c Velmo_fld_codigoPDVFrostel__c
      KX_fld_dirProvincia__c KX_fld_web__c KX_fld_festivoSemanal__c KX_fld_horarioApertura__c
      KX_fld_comentarios__c KX_fld_emailDistribuidor__c VELMO_fld_subdistribuidor__c
      VELMO_fld_CumplimientoSurtidoPicosColor__c VELMO_fld_CumplimientoSurtidoPicos__c
      KX_fld_preventaNombre__c KX_fld_disId__c Velmo_fld_motivoCierreVisitaRec__c Velmo_fld_facebook__c
      Velmo_fld_twitter__c Velmo_fld_instagram__c Velmo_fld_gmb__c Velmo_fld_motivoCierreVisitaVir__c
      PKV_fld_deliveryCompStatus__c OWTAL_fld_telefono__c PKV_fld_phone2__c PKV_fld_beerSupplier__c
      PKV_fld_refreshmentBrand__c KX_fld_disTipo__c PKV_fld_software__c PKV_fld_communicate__c
      PKV_fld_enlacemapaBI__c PKV_fld_enlacePowerBI__c KX_fld_DTLectura__c Lum_fld_opbLumaro__c
      Velmo_fld_offlineVelmo__c`,
    numbers: `KX_fld_tasadeFuga__c VELMO_fld_CumplimientoPorcentaje__c PKV_fld_billingBeerPerc__c
      PKV_fld_barrilWeight__c PKV_fld_presalesRouteNumber__c PKV_fld_specialistNumber__c
      PKV_fld_salesTeamLeader__c PKV_fld_deliveryRoutesNum__c`,
    flags: `KX_fld_bloqueado__c KX_fld_riesgodeFugaCO2__c KX_fld_temporalidad__c
      KX_fld_isRecurrencyPlanned__c KX_fld_desarrollo__c Lum_fld_incluidoEnLumaro__c
      Lum_fld_disLumaro__c Velmo_fld_visitaVirtual__c Velmo_fld_habilitadoParaTelematicas__c`,
    days: `KX_fld_fechaAlta__c KX_fld_fechadeBaja__c KX_fld_fechaIniCie__c KX_fld_fechaFinCie__c
      KX_fld_fechadeAlerta__c KX_fld_desarrolloDesde__c KX_fld_desarrolloHasta__c`,
    lookups: { RecordTypeId: 'RecordType' },
    readOnly: `PKV_fld_enlacePowerBI__c Velmo_fld_codigoPDVFrostel__c PKV_fld_barrilWeight__c
      KX_fld_dirCalle__c PKV_fld_enlacemapaBI__c KX_fld_preventaNombre__c KX_fld_dirCodigoPostal__c
      Lum_fld_incluidoEnLumaro__c Velmo_fld_provinciaFrostel__c Lum_fld_disLumaro__c`,
    picklists: {
      KX_fld_cadena__c: [
        ['1', 'Independiente'],
        ['2', 'Cadena local'],
        ['3', 'Cadena nacional'],
      ],
      KX_fld_tipoTemporalidad__c: [
        ['V', 'Verano'],
        ['I', 'Invierno'],
        ['F', 'Fin de semana'],
      ],
      VELMO_fld_subdistribuidor__c: [
        ['S', 'Con subdistribuidor'],
        ['N', 'Sin subdistribuidor'],
      ],
      Velmo_fld_motivoCierreVisitaRec__c: [
        ['Cierre temporal', 'Cierre temporal'],
        ['Cierre definitivo', 'Cierre definitivo'],
        ['Atendido por teléfono', 'Atendido por teléfono'],
      ],
      Velmo_fld_motivoCierreVisitaVir__c: [
        ['Prefiere visita presencial', 'Prefiere visita presencial'],
        ['Sin conexión en el local', 'Sin conexión en el local'],
      ],
    },
  }),
  object('KX_obj_segmentacion__c', 'a04', {
    texts: `Name Velmo_fld_subsegmento__c KX_fld_mixto__c KX_fld_smart__c KX_fld_avanzado__c KX_fld_pdvId__c
      Velmo_fld_frenteTeorico__c Velmo_fld_fechaModificacionCanal__c Velmo_fld_fechaModificacionEjecucion__c
      Velmo_fld_fechaModificacionFrente__c Velmo_fld_fechaModificacionOPB__c
      Velmo_fld_fechaModificacionPerfil__c Velmo_fld_opbFrostel__c Velmo_fld_opbPotencial__c
      Velmo_fld_offlineVelmo__c`,
    flags: 'KX_fld_cambioManualGCFrente__c KX_fld_clientesSingulares__c',
    lookups: { KX_fld_pdv__c: 'Account', Velmo_fld_canalModificadoPor__c: 'User' },
    picklists: {
      KX_fld_frente__c: fronts,
      KX_fld_ejecucion__c: [
        ['EC', 'Ejecución Compartida'],
        ['ED', 'Ejecución Directa'],
      ],
      KX_fld_canal__c: channels,
      Velmo_fld_canalSegunGestor__c: channels,
      KX_fld_opb__c: [
        ['O', 'Oro'],
        ['P', 'Plata'],
        ['B', 'Bronce'],
      ],
      KX_fld_perfil__c: profiles.map((name): ChoiceRow => [name, name]),
      KX_fld_tipoEstablecimiento__c: [
        ['1', 'Bar de barrio'],
        ['2', 'Cafetería'],
        ['3', 'Restaurante'],
        ['4', 'Cervecería'],
        ['8', 'Alimentación Moderna/Mayorista'],
      ],
      KX_fld_ensena__c: [
        ['1', 'Sin enseña'],
        ['2', 'La Esquina'],
        ['3', 'Casa Olmo'],
      ],
    },
  }),
  object('KX_obj_relPdvDis__c', 'a05', {
    texts: 'Name KX_fld_nombreDistribuidor__c KX_fld_disId__c Velmo_fld_offlineVelmo__c',
    flags: 'Lum_fld_disLumaro__c KX_fld_preferente__c',
    lookups: { KX_fld_distribuidor__c: 'Account', KX_fld_pdv__c: 'Account' },
  }),
  object('Contact', '003', {
    texts: `Name FirstName LastName Email Phone MobilePhone Velmo_fld_otroCargo__c Velmo_fld_telefono2__c
      Velmo_fld_telefono3__c Velmo_fld_telefono4__c Velmo_fld_telefono5__c Velmo_fld_fechaAlta__c
      Velmo_fld_offlineVelmo__c`,
    flags: 'Receptor_de_email__c',
    lookups: { AccountId: 'Account' },
    picklists: {
      Velmo_fld_cargo__c: [
        ['1', 'Propietario'],
        ['2', 'Encargado'],
        ['3', 'Jefe de sala'],
        ['4', 'Administración'],
        ['5', 'Otro'],
      ],
    },
  }),
  object('Velmo_obj_comentarioCuenta__c', 'a1X', {
    texts: 'Velmo_fld_texto__c Velmo_fld_fecha__c Velmo_fld_usuario__c',
    lookups: { Velmo_fld_cuenta__c: 'Account' },
  }),
  object('KX_obj_origen__c', 'a06', {
    texts: `Name KX_fld_tipo__c KX_fld_id__c KX_fld_dirCalle__c KX_fld_dirCodigoPostal__c KX_fld_nif__c
      KX_fld_dnFechaCreacion__c KX_fld_dnFechaModificacion__c KX_fld_dnFechaUltMovimiento__c`,
    lookups: { KX_fld_distribuidor__c: 'Account', KX_fld_pdv__c: 'Account' },
  }),
  object('PKV_obj_communicationCloses__c', 'a07', {
    texts: 'Name',
    days: 'PKV_fld_lastClosureDate__c',
    lookups: { PKV_fld_account__c: 'Account' },
  }),
  object('Velmo_obj_segmentadorCanal__c', 'a08', {
    texts: 'Name Velmo_fld_canal__c Velmo_fld_concepto__c',
    flags: 'Velmo_fld_nivelUlt__c',
    lookups: { Velmo_fld_parentId__c: 'Velmo_obj_segmentadorCanal__c' },
  }),
  object('Segmentador_Canal__c', 'a09', { texts: 'Name' }),
  object('Velmo_obj_surtidos__c', 'a0a', { texts: 'Name' }),
  object('Velmo_obj_visibilidad__c', 'a0V', {
    texts: 'Name Velmo_fld_grupo__c Velmo_fld_parametros__c',
    flags: 'Velmo_fld_obligatorio__c Velmo_fld_activado__c',
    lookups: { Velmo_fld_pdv__c: 'Account' },
  }),
  object('Velmo_obj_barometroCanalVelmo__c', 'a0b', {
    texts: 'Name Velmo_fld_segmento__c Velmo_fld_subsegmento__c',
    picklists: {
      Velmo_fld_pregunta1__c: [
        ['1A', 'Alto o medio alto'],
        ['1B', 'Medio'],
        ['1C', 'Bajo o nulo'],
      ],
      Velmo_fld_pregunta2__c: [
        ['2A', 'Crecer y marcar tendencia'],
        ['2B', 'Evolucionar'],
        ['2C', 'Mantener'],
      ],
      Velmo_fld_pregunta3__c: [
        ['3A', 'Principalmente en persona'],
        ['3B', 'En persona y virtual'],
        ['3C', 'Principalmente virtual'],
      ],
      Velmo_fld_pregunta4__c: [
        ['4A', 'Básicos: precio, distribución y servicio técnico'],
        ['4B', 'Medio: también acciones de marketing'],
        ['4C', 'Avanzados: también asesoramiento o apoyo logístico'],
      ],
    },
  }),
  object('Velmo_obj_autoevaluaciongcc__c', 'a0c', {
    texts: 'Name Velmo_fld_respuestatexto__c',
    lookups: { Velmo_fld_pdv__c: 'Account' },
    picklists: {
      Velmo_fld_pregunta__c: [
        ['P1', '¿Cómo está la nevera?'],
        ['P2', '¿Se ofrece la marca al cliente?'],
        ['P3', '¿Qué puedo mejorar en mi próxima visita?'],
      ],
      Velmo_fld_respuesta__c: [
        ['1', 'Bien', ['P1', 'P2']],
        ['2', 'Regular', ['P1', 'P2']],
        ['3', 'Mal', ['P1']],
        ['4', 'Otra respuesta', ['P1', 'P2', 'P3']],
      ],
    },
    controllers: { Velmo_fld_respuesta__c: 'Velmo_fld_pregunta__c' },
  }),
  object('KX_obj_volPotencial__c', 'a0d', {
    texts: 'Name',
    numbers: 'KX_fld_volumen__c',
    lookups: {
      KX_fld_jm__c: 'KX_obj_jerarquiaMateriales__c',
      KX_fld_jm2__c: 'KX_obj_jerarquiaMateriales__c',
      KX_fld_pdv__c: 'Account',
      RecordTypeId: 'RecordType',
    },
    picklists: {
      KX_fld_tipo__c: [
        ['1', 'Paralelo'],
        ['2', 'Facturado por Distribuidor'],
        ['3', 'Competencia'],
      ],
    },
  }),
];
