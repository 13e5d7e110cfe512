import type { Row } from '../records';
import type { Seed } from './seed';

export interface Kind {
  type: string;
  category: string;
  text: string;
  notification: string;
  details: Row;
}

/**
 * Returns one example of each common kind of alert, with the fields that the alert's card and details show.
 */
export function kinds(seed: Seed): Kind[] {
  const campaign = 'Campana';
  return [
    {
      type: '4',
      category: 'Velmo_rt_fidelProact',
      text: 'Toca visita recurrente',
      notification: 'Agenda',
      details: { Velmo_fld_objetivo__c: '59', Velmo_fld_generaVisita__c: true },
    },
    {
      type: '40',
      category: 'Velmo_rt_fidelProact',
      text: 'Compra cada vez menos: riesgo de fuga',
      notification: 'Agenda-Campana',
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_generaVisita__c: true,
        Velmo_fld_visitaCritica__c: true,
        Velmo_fld_gestionarAlerta__c: true,
        Velmo_fld_gestAlertaSelecResp__c: true,
        Velmo_fld_comentRespuesta__c: true,
        Velmo_fld_probabilidad__c: 82,
        Velmo_fld_altoRiesgo__c: true,
        Velmo_fld_ventas__c: -24,
        Velmo_fld_surtido__c: 45,
        Velmo_fld_inversionAAEE__c: 12,
        Velmo_fld_inversionTrade__c: 6,
        Velmo_fld_visitaFrostel__c: 3,
        Velmo_fld_baseInstalada__c: 90,
        Velmo_fld_visitasComerciales__c: 20,
      },
    },
    {
      type: '50',
      category: 'Velmo_rt_chillgrid',
      text: 'El equipo de frío lleva diez días sin enfriar',
      notification: campaign,
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_cerrarAlerta__c: true,
        Velmo_fld_gestionarAlerta__c: true,
        Velmo_fld_comentRespuesta__c: true,
        Velmo_fld_origenFrostel__c: 'Telemetría',
      },
    },
    {
      type: '21',
      category: 'Velmo_rt_aaee',
      text: 'Acuerdo pendiente de amortizar',
      notification: campaign,
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_cerrarAlerta__c: true,
        Velmo_fld_polComerciales__c: true,
        Velmo_fld_expMorosidad__c: true,
        Velmo_fld_acuerdo__c: 'AC-2210',
        Velmo_fld_saldoSegunCont__c: 1850.5,
        Velmo_fld_fechaUltAmort__c: seed.day(-120),
        Velmo_fld_tipoDeGarantia__c: 'P',
        Velmo_fld_problemaMatching__c: '1',
      },
    },
    {
      type: '23',
      category: 'Velmo_rt_aaee',
      text: 'El consumo no llega al mínimo del contrato',
      notification: campaign,
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_generaVisita__c: true,
        Velmo_fld_rentabilidadQueTiene__c: 4.2,
        Velmo_fld_saldoSegunCont__c: 920,
        Velmo_fld_consumoPrevisto__c: 5200,
        Velmo_fld_consumoMinAnual__c: 6000,
        Velmo_fld_consumoReal__c: 3100,
      },
    },
    {
      type: '24',
      category: 'Velmo_rt_aaee',
      text: 'El contrato termina pronto',
      notification: campaign,
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_posponer__c: true,
        Velmo_fld_fechaFinalizacion__c: seed.day(45),
        Velmo_fld_saldoSegunCont__c: 400,
        Velmo_fld_bancos__c: 'Oficina 12',
      },
    },
    {
      type: '25',
      category: 'Velmo_rt_aaee',
      text: 'El aval vence dentro de dos meses',
      notification: campaign,
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_cerrarAlerta__c: true,
        Velmo_fld_bancos__c: 'Oficina 7',
        Velmo_fld_vencimientoAval__c: seed.day(60),
        Velmo_fld_rea__c: 'REA-31',
        Velmo_fld_importeAval__c: 12000,
        Velmo_fld_saldoSegunCont__c: 7300,
      },
    },
    {
      type: '81',
      category: 'Velmo_rt_fidelProact',
      text: 'Encuesta con nota baja',
      notification: campaign,
      details: {
        Velmo_fld_masInfo__c: true,
        Velmo_fld_gestionarAlerta__c: true,
        Velmo_fld_nombreGestionarAlerta__c: true,
        Velmo_fld_NPS__c: 4,
        Velmo_fld_GestorComercial__c: '8',
        Velmo_fld_ServicioTecn_CalidProd__c: '6',
        Velmo_fld_atc__c: '5',
        Velmo_fld_Pedidos__c: '7',
        Velmo_fld_Reparto__c: '3',
        Velmo_fld_Facturacion__c: '6',
        Velmo_fld_Soporte_negocio__c: '5',
        Velmo_fld_comentario__c: 'El reparto llega a la hora de comer',
      },
    },
    {
      type: '82',
      category: 'Velmo_rt_aperturas',
      text: 'Va a abrir un local nuevo en la zona',
      notification: campaign,
      details: {
        Velmo_fld_generaVisita__c: true,
        Velmo_fld_gestionarAlerta__c: true,
        Velmo_fld_gestAlertaSelecResp__c: true,
        Velmo_fld_comentRespuesta__c: true,
      },
    },
    {
      type: '60',
      category: 'Velmo_rt_oportBarril',
      text: 'Podría tener un grifo de Vedra Mayor',
      notification: 'Aviso',
      details: { Velmo_fld_objetivo__c: '58', Velmo_fld_generaVisita__c: true },
    },
  ];
}
