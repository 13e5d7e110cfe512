import { fronts } from './accounts';
import { object, type ChoiceRow } from './define';

/**
 * Types of activities: the fixed name of the type in the org, and the label that users see. New activities
 * get the label as their subject.
 */
export const visitTypes: ChoiceRow[] = [
  ['Velmo_rt_visitaPdv', 'Visita PdV'],
  ['Velmo_rt_visitaTelematica', 'Visita Virtual'],
  ['Velmo_rt_visitaPromotorBH', 'Visita Promotor BH'],
  ['Velmo_rt_visitaDistribuidor', 'Visita al Distribuidor'],
  ['Velmo_rt_reunionComercialDistribuidor', 'Reunión de Movilización Distribuidor'],
  ['Velmo_rt_reunionCierreConDistribuidor', 'Reunión de Cierre con Distribuidor'],
  ['Velmo_rt_salidaAcompanamientoDistribuidor', 'Salida de Acompañamiento Distribuidor'],
  ['Velmo_rt_salidaDeAcompanamientoAMGCA', 'Salida de Acompañamiento'],
  ['Velmo_rt_despachoAMGCA', 'Despacho'],
  ['Velmo_rt_reunionDeEquipo', 'Reunión de Equipo'],
  ['Velmo_rt_oficinaZOLK', 'Oficina'],
  ['Velmo_rt_visitaGenerica', 'Visita Genérica'],
  ['Velmo_rt_actividadGenerica', 'Actividad Genérica'],
  ['Velmo_rt_outlook', 'Cita de Outlook'],
];

const outletVisits = ['Velmo_rt_visitaPdv', 'Velmo_rt_visitaTelematica'];
const everyFront = ['KM', 'CC', 'CB', 'CR', 'Velmo_rt_visitaTelematica'];

export const objectives: ChoiceRow[] = [
  ['58', 'VEDRA MAYOR', ['KM', 'CC']],
  ['59', 'Visita al Bar', everyFront],
  ['61', 'Presentar novedades', ['KM', 'CC', 'CB', 'Velmo_rt_visitaPromotorBH']],
  ['62', 'Recuperar un grifo', ['CB', 'CR']],
  ['63', 'Revisar la instalación', everyFront],
  ['64', 'Formación de camareros', ['KM', 'CC', 'Velmo_rt_salidaDeAcompanamientoAMGCA']],
  ['65', 'Aumentar cajas por semana', ['KM', 'CC', 'CB']],
  ['67', 'Rappel por tramos de cajas', ['KM', 'CC', 'CB', 'CR']],
  ['70', 'Surtido de barril', ['CB', 'CR', 'Velmo_rt_visitaPromotorBH']],
  ['76', 'Material de terraza', ['KM', 'CC', 'CB', 'CR']],
];

const evaluation: ChoiceRow[] = [
  ['1', 'Cumplido'],
  ['2', 'En curso'],
  ['3', 'No cumplido'],
];

export const visits = [
  object('Event', '00U', {
    texts: `Subject Description Velmo_fld_gestorComercial__c Velmo_fld_participantes__c
      Velmo_fld_comentarioProximaVisita__c Velmo_fld_codigoPostal__c Velmo_fld_direccion__c
      Velmo_fld_nombrePdv__c Velmo_fld_conclusionesMercado__c Velmo_fld_conclusionesPreventa__c
      Velmo_fld_comentario__c Velmo_fld_nif__c Velmo_fld_objetivostxt__c Velmo_fld_resultadostxt__c
      Velmo_fld_notas__c Velmo_fld_preventa__c Velmo_fld_preventaSegunGestor__c Velmo_fld_idVelmo__c
      Velmo_fld_descActOtros__c`,
    numbers:
      'Velmo_fld_clientesCompetencia__c Velmo_fld_clientesPropios__c Velmo_fld_clientesVisitados__c',
    flags: 'Velmo_fld_visitaCritica__c',
    days: 'ActivityDate Velmo_fld_fechaProximaVisita__c Velmo_fld_fechaHoraCierre__c',
    times: 'StartDateTime EndDateTime',
    lookups: {
      RecordTypeId: 'RecordType',
      Velmo_fld_cuenta__c: 'Account',
      Velmo_fld_distribuidor__c: 'Account',
    },
    picklists: {
      Velmo_fld_estado__c: [
        ['1', 'Planificada'],
        ['3', 'Cerrada'],
        ['4', 'Anulada'],
      ],
      Velmo_fld_tipoDeVisita__c: visitTypes,
      Velmo_fld_tipoDeVisita2__c: visitTypes,
      Velmo_fld_objetivos__c: [
        ['O1', 'Revisar planes en curso', ['Velmo_rt_reunionComercialDistribuidor']],
        [
          'O2',
          'Acordar la ruta del mes',
          ['Velmo_rt_reunionComercialDistribuidor', 'Velmo_rt_visitaGenerica'],
        ],
        ['O3', 'Presentar resultados', ['Velmo_rt_visitaGenerica']],
      ],
      Velmo_fld_resultados__c: [
        ['R1', 'Planes revisados', ['Velmo_rt_reunionComercialDistribuidor']],
        [
          'R2',
          'Ruta acordada',
          ['Velmo_rt_reunionComercialDistribuidor', 'Velmo_rt_visitaGenerica'],
        ],
      ],
    },
    controllers: {
      Velmo_fld_objetivos__c: 'Velmo_fld_tipoDeVisita__c',
      Velmo_fld_resultados__c: 'Velmo_fld_tipoDeVisita2__c',
    },
  }),
  object('Velmo_obj_objetivos__c', 'a10', {
    texts: `Name Velmo_fld_comentarioObjetivo__c Velmo_fld_referencias__c Velmo_fld_fechaDeCreacion__c
      Velmo_fld_estado__c Velmo_fld_idVelmo__c Velmo_fld_idVisita__c`,
    flags: 'Velmo_fld_visitaCritica__c',
    days: 'Velmo_fld_fechaDeCierre__c',
    lookups: { Velmo_fld_account__c: 'Account' },
    picklists: {
      Velmo_fld_tipoDeVisita__c: visitTypes,
      Velmo_fld_frente__c: [
        ...fronts.map(([code, label]): ChoiceRow => [code, label, outletVisits]),
        [
          'Velmo_rt_salidaDeAcompanamientoAMGCA',
          'Salida de Acompañamiento',
          ['Velmo_rt_salidaDeAcompanamientoAMGCA'],
        ],
        ['Velmo_rt_visitaPromotorBH', 'Visita Promotor BH', ['Velmo_rt_visitaPromotorBH']],
        ['Velmo_rt_visitaTelematica', 'Visita Virtual', ['Velmo_rt_visitaTelematica']],
      ],
      Velmo_fld_objetivo__c: objectives,
      Velmo_fld_Categoria__c: [
        ['VOL', 'Volumen', ['65', '67', '70']],
        ['SUR', 'Surtido', ['58', '61', '62', '70']],
        ['VIS', 'Visibilidad', ['76']],
        ['REL', 'Relación', ['59', '64']],
      ],
    },
    controllers: {
      Velmo_fld_frente__c: 'Velmo_fld_tipoDeVisita__c',
      Velmo_fld_objetivo__c: 'Velmo_fld_frente__c',
      Velmo_fld_Categoria__c: 'Velmo_fld_objetivo__c',
    },
  }),
  object('Velmo_obj_resultados__c', 'a11', {
    texts: `Name Velmo_fld_objetivos__c Velmo_fld_comentarioResultado__c Velmo_fld_tipoDeVisita__c
      Velmo_fld_frente__c Velmo_fld_idVelmo__c Velmo_fld_idVisita__c`,
    numbers: `Velmo_fld_MCajasSemanaAct__c Velmo_fld_MCajasSemanaIncr__c Velmo_fld_RapelCaja__c
      Velmo_fld_CajasTramo1__c Velmo_fld_CajasTramo2__c Velmo_fld_CajasTramo3__c
      Velmo_fld_RapelcajaTramo1__c Velmo_fld_RapelcajaTramo2__c Velmo_fld_RapelcajaTramo3__c
      Velmo_fld_NumJuegosTerrazas__c Velmo_fld_NumSombrillas__c`,
    days: 'Velmo_fld_FechaInicio__c Velmo_fld_FechaFinalizacion__c',
    lookups: { Velmo_fld_objetivo__c: 'Velmo_obj_objetivos__c' },
    picklists: {
      Velmo_fld_resultado__c: [
        ['178', 'He captado el punto de venta', ['58', '62']],
        ['180', 'Interesado, volver a visitar', ['58', '61', '62', '70']],
        ['181', 'Hecho', ['59', '61', '63', '64', '70']],
        ['182', 'No ha sido posible', objectives.map(([code]) => code)],
        ['200', 'Acuerdo de cajas por semana', ['65']],
        ['203', 'Acuerdo de rappel por tramos', ['67']],
        ['216', 'Material acordado', ['76']],
      ],
      Velmo_fld_respuestaDelResultado__c: [
        ['64', 'Solo barra', ['216']],
        ['66', 'Solo pizarras', ['216']],
        ['98', 'Terraza completa', ['216']],
        ['99', 'Mesas y sillas', ['216']],
        ['100', 'Sombrillas', ['216']],
        ['101', 'Pendiente de permiso', ['216']],
        ['102', 'Renovación de terraza', ['216']],
        ['110', 'Desde la competencia', ['178']],
        ['111', 'Apertura nueva', ['178']],
      ],
      Velmo_fld_MarcaPLV__c: [
        ['Korvane', 'Korvane'],
        ['Lumbre', 'Lumbre'],
        ['Vedra', 'Vedra'],
      ],
    },
    controllers: {
      Velmo_fld_resultado__c: 'Velmo_obj_objetivos__c.Velmo_fld_objetivo__c',
      Velmo_fld_respuestaDelResultado__c: 'Velmo_fld_resultado__c',
    },
  }),
  object('Velmo_obj_Campanias__c', 'a12', {
    texts: `Name Velmo_fld_Canal__c Velmo_fld_Ejecucion__c Velmo_fld_Frente__c Velmo_fld_OPB__c
      Velmo_fld_OPBPotencial__c Velmo_fld_Objetivo__c Velmo_fld_Perfil__c Velmo_fld_Roles__c
      Velmo_fld_AmbitoGeo__c Velmo_fld_idVisitaSalesforce__c`,
    flags: 'Velmo_fld_Activo__c',
    lookups: {
      CampaniaPadre__c: 'Velmo_obj_Campanias__c',
      Velmo_fld_pdv__c: 'Account',
      RecordTypeId: 'RecordType',
    },
  }),
  object('Punto_del_dia_propuesto_visita__c', 'a13', {
    texts: 'Name Punto_del_dia__c',
    picklists: { Evaluacion__c: evaluation },
  }),
  object('Punto_reunion_especifico_visita__c', 'a14', {
    texts: 'Name Cuestion__c',
    picklists: { Evaluacion__c: evaluation },
  }),
  object('Plan_operativo_del_mes_visita__c', 'a15', { texts: 'Name Descripcion_del_plan__c' }),
  object('Resultado_visita__c', 'a16', {
    texts: 'Name Accion_de_mejora__c Causa__c Desviacion__c',
  }),
  object('Valoracion_visita__c', 'a17', {
    texts: 'Name Punto_a_trabajar_pasos_de_la_visita__c Punto_fuerte_pasos_de_la_visita__c',
    lookups: { RecordTypeId: 'RecordType' },
  }),
  object('Plan_de_accion_visita__c', 'a18', {
    texts: `Name Formacion_Accion_puesto_trabajo__c Acompanamiento_otro_roles__c
      Formacion_Escuela_Ventas__c`,
    lookups: { RecordTypeId: 'RecordType' },
  }),
  object('Otros_temas_a_tratar_visita__c', 'a19', { texts: 'Name Otros_Temas_a_Tratar__c' }),
  object('Detalle_Punto_del_dia_propuesto__c', 'a1a', { texts: 'Punto_del_dia__c Evaluacion__c' }),
  object('Detalle_Formulario_Salida_Acompanamiento__c', 'a1b', {
    texts: 'Name Tipo__c Descripcion__c',
    lookups: { RecordTypeId: 'RecordType' },
  }),
  object('Formulario_Salida_Acompanamiento__c', 'a1c', {
    texts: 'Name Tipo__c Descripcion__c',
    picklists: {
      Respuesta__c: [
        ['1', 'Rara vez'],
        ['2', 'Ocasionalmente'],
        ['3', 'Frecuentemente'],
        ['4', 'Siempre'],
      ],
    },
  }),
  object('Velmo_obj_complementarioVisitas__c', 'a1d', {
    texts: `Name Velmo_fld_otrosCierreDistr__c Velmo_fld_comentVn__c Velmo_fld_comentNumerica__c
      Velmo_fld_comentRotacion__c Velmo_fld_comentPicos__c Velmo_fld_comentFluctu__c
      Velmo_fld_comentIncidencia__c Velmo_fld_comentSeguiIncentiv__c Velmo_fld_comentActividades__c
      Velmo_fld_comentRevisPlan__c Velmo_fld_comentVentaDescuent__c Velmo_fld_comentVolumMix__c
      Velmo_fld_otrosMoviliza__c Velmo_fld_comentarios__c Velmo_fld_comercialDistribuidor__c Velmo_fld_prepararRuta__c
      Velmo_fld_objetivosRuta__c Velmo_fld_revisarPlanesCurso__c Velmo_fld_vinculoCliente__c
      Velmo_fld_asesorCliente__c Velmo_fld_conocimientoMarcas__c Velmo_fld_marcasPrioritariasZona__c
      Velmo_fld_politicaBarril__c Velmo_fld_surtidoDisponible__c Velmo_fld_herramientasDigitales__c
      Velmo_fld_prepararRutaEv__c Velmo_fld_objetivosRutaEv__c Velmo_fld_revisarPlanesEv__c
      Velmo_fld_vinculoClienteEv__c Velmo_fld_asesorClienteEv__c Velmo_fld_conocimientoMarcasEv__c
      Velmo_fld_marcasPrioritariasZonaEv__c Velmo_fld_politicaBarrilEv__c
      Velmo_fld_surtidoDisponibleEv__c Velmo_fld_herramientasDigitalesEv__c
      Velmo_fld_puntosFuertes__c Velmo_fld_puntosTrabajar__c Velmo_fld_recomendaciones__c
      Velmo_fld_comercialDistribuidorTexto__c`,
    flags: `Velmo_fld_vn__c Velmo_fld_numerica__c Velmo_fld_rotacion__c Velmo_fld_picos__c
      Velmo_fld_fluctuaciones__c Velmo_fld_revisarPlanes__c Velmo_fld_volumenMix__c
      Velmo_fld_ventaDescuentos__c Velmo_fld_incidencias__c Velmo_fld_seguimientoIncentivos__c
      Velmo_fld_actividades__c`,
    days: 'Velmo_fld_fecha__c',
    lookups: { Velmo_fld_gestorComercial__c: 'User', Velmo_fld_distribuidor__c: 'Account' },
  }),
  object('EmailMessage', '02s', { texts: 'ToAddress', lookups: { RelatedToId: 'Event' } }),
  object('Velmo_obj_recurrenciaVisitas__c', 'a1e', {
    texts:
      'Name Velmo_fld_comentarioAnulacion__c Velmo_fld_distribuidorName__c Velmo_fld_tipodeVisita__c',
    flags: 'Velmo_fld_recurrencia__c',
    days: 'Velmo_fld_fechaAlerta__c',
    lookups: { Velmo_fld_distribuidor__c: 'Account', Velmo_fld_gestorComercial__c: 'User' },
  }),
  object('Velmo_obj_planDeAccion__c', 'a1f', {
    texts: `Name Velmo_fld_comentario__c Velmo_fld_comoHacer__c Velmo_fld_cualSituacion__c
      Velmo_fld_descripcion__c Velmo_fld_diagnosticoSituacion__c Velmo_fld_numeroOperacion__c
      Velmo_fld_queHacer__c Velmo_fld_email__c Velmo_fld_idVisita__c`,
    numbers: 'Velmo_fld_objetivo__c',
    days: 'Velmo_fld_inicio__c Velmo_fld_fin__c Velmo_fld_fechaultimoenvio__c',
    lookups: { Velmo_fld_distribuidor__c: 'Account', Velmo_fld_gestor__c: 'User' },
    picklists: {
      Velmo_fld_estado__c: [
        ['1', 'En tratamiento'],
        ['2', 'Anulado'],
        ['3', 'Finalizado'],
      ],
      Velmo_fld_tipo__c: [
        ['1', 'Distribución'],
        ['2', 'Rotación'],
        ['3', 'Formación'],
      ],
      Velmo_fld_estadodeenvio__c: [
        ['0', 'Sin enviar'],
        ['1', 'Enviado'],
      ],
    },
  }),
  object('Seguimiento__c', 'a1g', {
    texts: 'Name',
    numbers: 'Resultado__c',
    flags: 'Finalizado__c',
    days: 'Fecha__c',
    lookups: { Plan_de_Accion__c: 'Velmo_obj_planDeAccion__c' },
  }),
  object('KX_obj_preventa__c', 'a1h', {
    texts: 'Name KX_fld_disId__c',
    lookups: { KX_fld_distribuidor__c: 'Account' },
  }),
  object('Velmo_obj_notaVisita__c', 'a1N', {
    texts: 'Velmo_fld_texto__c',
    lookups: { Velmo_fld_visita__c: 'Event' },
  }),
];
