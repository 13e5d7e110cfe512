/*
 * Declares two object types, the alert and the message type `Muro__c`, by passing compact field
 * lists to `object`. This happens once, while the module loads, so `./visits` must be loaded first
 * because its `objectives` rows become one of the alert's picklists. Field names are split at
 * whitespace, which makes line breaks and indentation in the lists harmless. The kind of a field
 * follows from the list that names it, and the picklist of responses depends on the type of the
 * alert.
 */
import { object } from './define';
import { objectives } from './visits';

/**
 * A response row's third element lists the alert types for which it is valid. Type '4' allows the
 * responses '1' and '5', while type '81' allows only '41'. Both picklists use codes such as '21'
 * and '22' with different meanings: type '21' is "Acuerdo sin amortizar", but response '21' is
 * "Contactado" and needs type '82'. A new alert type therefore has no responses until its code is
 * added to those rows. The key in `controllers` must match the key in `picklists` exactly,
 * including case, or `object` leaves the picklist without a controller.
 */
export const alerts = [
  object('Velmo_obj_alertas__c', 'a20', {
    texts: `Name Velmo_fld_descripcionAlerta__c Velmo_fld_prioridad__c Velmo_fld_notificacion__c
      Velmo_fld_idVisita__c Velmo_fld_comentarioAlerta__c Velmo_fld_comentariosRespuesta__c
      Velmo_fld_remark__c Velmo_fld_origenFrostel__c Velmo_fld_nombrePdv__c Velmo_fld_acuerdo__c
      Velmo_fld_bancos__c Velmo_fld_rea__c Velmo_fld_recordTypePdv__c Velmo_fld_puntoDeVenta__c
      Velmo_fld_GestorComercial__c Velmo_fld_ServicioTecn_CalidProd__c Velmo_fld_atc__c
      Velmo_fld_Pedidos__c Velmo_fld_Reparto__c Velmo_fld_Facturacion__c Velmo_fld_Soporte_negocio__c
      Velmo_fld_comentario__c`,
    numbers: `Velmo_fld_inversionTrade__c Velmo_fld_inversionAAEE__c Velmo_fld_probabilidad__c
      Velmo_fld_surtido__c Velmo_fld_ventas__c Velmo_fld_baseInstalada__c Velmo_fld_visitaFrostel__c
      Velmo_fld_visitasComerciales__c Velmo_fld_saldoSegunCont__c Velmo_fld_consumoReal__c
      Velmo_fld_consumoMinAnual__c Velmo_fld_consumoPrevisto__c Velmo_fld_rentabilidadQueTiene__c
      Velmo_fld_importeAval__c Velmo_fld_NPS__c`,
    flags: `Velmo_fld_alertaActiva__c Velmo_fld_visitaCritica__c Velmo_fld_gestionarAlerta__c
      Velmo_fld_nombreGestionarAlerta__c Velmo_fld_gestAlertaSelecResp__c Velmo_fld_comentRespuesta__c
      Velmo_fld_polComerciales__c Velmo_fld_expMorosidad__c Velmo_fld_cerrarAlerta__c
      Velmo_fld_masInfo__c Velmo_fld_posponer__c Velmo_fld_generaVisita__c Velmo_fld_altoRiesgo__c`,
    days: `Velmo_fld_fechaInicio__c Velmo_fld_fechaFin__c Velmo_fld_posponerA__c
      Velmo_fld_fechaFinalizacion__c Velmo_fld_vencimientoAval__c Velmo_fld_fechaUltAmort__c`,
    lookups: {
      Velmo_fld_pdv__c: 'Account',
      Velmo_fld_distribuidor__c: 'Account',
      RecordTypeId: 'RecordType',
    },
    picklists: {
      Velmo_fld_tipo__c: [
        ['4', 'Visita recurrente'],
        ['21', 'Acuerdo sin amortizar'],
        ['22', 'Acuerdo por revisar'],
        ['23', 'Consumo por debajo de contrato'],
        ['24', 'Fin de contrato'],
        ['25', 'Vencimiento de aval'],
        ['40', 'Riesgo de fuga'],
        ['50', 'Equipo de frío'],
        ['60', 'Oportunidad de barril'],
        ['81', 'Encuesta de satisfacción'],
        ['82', 'Apertura en la zona'],
      ],
      Velmo_fld_seleccionarRespuesta__c: [
        ['1', 'Visita programada', ['4', '40', '50', '60', '82']],
        ['5', 'Recordatorio eliminado', ['4']],
        ['17', 'Sin contacto todavía', ['82']],
        ['18', 'En negociación', ['82']],
        ['19', 'Pendiente de obra', ['82']],
        ['20', 'No interesa', ['82']],
        ['21', 'Contactado', ['82']],
        ['22', 'Captado', ['82']],
        ['25', 'En estudio', ['21', '22', '23', '24', '25', '40']],
        ['26', 'Renovado', ['24', '25']],
        ['33', 'Equipo retirado', ['50']],
        ['34', 'Cliente recuperado', ['40']],
        ['41', 'Revisada', ['21', '22', '23', '24', '25', '40', '50', '60', '81']],
        ['46', 'Equipo reparado', ['50']],
      ],
      Velmo_fld_objetivo__c: objectives,
      Velmo_fld_ResultadoNPS__c: [
        ['N1', 'Llamada al cliente'],
        ['N2', 'Visita al cliente'],
        ['N3', 'Sin acción'],
      ],
      Velmo_fld_tipoDeGarantia__c: [
        ['A', 'Aval bancario'],
        ['P', 'Garantía personal'],
      ],
      Velmo_fld_problemaMatching__c: [
        ['1', 'Sin contrato firmado'],
        ['2', 'Contrato duplicado'],
      ],
    },
    controllers: { Velmo_fld_seleccionarRespuesta__c: 'Velmo_fld_tipo__c' },
  }),
  object('Muro__c', 'a21', {
    texts: 'Name Asunto__c Descripcion__c Destinatario__c',
    flags: 'Leido__c',
    times: 'Fecha_Hora__c',
    lookups: { Velmo_fld_cuenta__c: 'Account', Remitente__c: 'User' },
  }),
];
