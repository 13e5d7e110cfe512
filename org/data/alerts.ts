import type { Row } from '../records';
import type { Territory } from '.';
import { kinds, type Kind } from './alert-kinds';
import type { People } from './organisation';
import type { Place, Places } from './outlets';
import type { Seed } from './seed';

/**
 * Returns examples of rare alerts. Some are postponed, some have the remark that the user still has to deal
 * with them, and others are about a new bar that has no account yet.
 */
function rareKinds(seed: Seed): Kind[] {
  const kind = (type: string, category: string, text: string, details: Row): Kind => ({
    type,
    category,
    text,
    notification: 'Campana',
    details,
  });
  const everyButton = {
    Velmo_fld_masInfo__c: true,
    Velmo_fld_generaVisita__c: true,
    Velmo_fld_gestionarAlerta__c: true,
    Velmo_fld_nombreGestionarAlerta__c: true,
    Velmo_fld_gestAlertaSelecResp__c: true,
    Velmo_fld_comentRespuesta__c: true,
    Velmo_fld_cerrarAlerta__c: true,
    Velmo_fld_polComerciales__c: true,
    Velmo_fld_expMorosidad__c: true,
    Velmo_fld_posponer__c: true,
  };
  return [
    kind('22', 'Velmo_rt_aaee', 'Revisar el acuerdo antes de renovarlo', {
      ...everyButton,
      Velmo_fld_objetivo__c: '58',
      Velmo_fld_remark__c: 'Pendiente',
      Velmo_fld_acuerdo__c: 'AC-2304',
      Velmo_fld_saldoSegunCont__c: 640,
      Velmo_fld_fechaUltAmort__c: seed.day(-30),
      Velmo_fld_tipoDeGarantia__c: 'A',
    }),
    kind('24', 'Velmo_rt_aaee', 'El contrato termina este mes', {
      Velmo_fld_posponer__c: true,
      Velmo_fld_posponerA__c: seed.day(seed.workday(1, 5)),
      Velmo_fld_remark__c: 'Pendiente',
    }),
    kind('50', 'Velmo_rt_chillgrid', 'Pide un botellero para la inauguración', {
      Velmo_fld_pdv__c: null,
      Velmo_fld_puntoDeVenta__c: 'Bar La Estación',
      Velmo_fld_masInfo__c: true,
      Velmo_fld_cerrarAlerta__c: true,
      Velmo_fld_polComerciales__c: true,
      Velmo_fld_prioridad__c: null,
      Velmo_fld_origenFrostel__c: 'Teléfono',
      Velmo_fld_nombrePdv__c: 'Bar La Estación',
    }),
    kind('81', 'Velmo_rt_fidelProact', 'Encuesta sin comentarios', {
      Velmo_fld_masInfo__c: true,
      Velmo_fld_gestionarAlerta__c: true,
      Velmo_fld_nombreGestionarAlerta__c: true,
      Velmo_fld_gestAlertaSelecResp__c: true,
      Velmo_fld_NPS__c: 6,
    }),
    kind('82', 'Velmo_rt_aperturas', 'Obras en el local de la esquina', {
      Velmo_fld_pdv__c: null,
      Velmo_fld_puntoDeVenta__c: 'Local en obras, calle Mayor 12',
      Velmo_fld_gestionarAlerta__c: true,
      Velmo_fld_gestAlertaSelecResp__c: true,
      Velmo_fld_comentRespuesta__c: true,
    }),
  ];
}

export function makeAlerts(seed: Seed, people: People, places: Places, size: Territory): void {
  const commonKinds = kinds(seed);
  const add = (index: number, kind: Kind, place: Place) => {
    const { type, category, text, notification, details } = kind;
    seed.add('Velmo_obj_alertas__c', {
      Name: `AL-${String(index + 1).padStart(5, '0')}`,
      RecordTypeId: seed.recordType('Velmo_obj_alertas__c', category),
      Velmo_fld_tipo__c: type,
      Velmo_fld_descripcionAlerta__c: text,
      Velmo_fld_notificacion__c: notification,
      Velmo_fld_prioridad__c: `${(index % 3) + 1}`,
      Velmo_fld_pdv__c: place.id,
      Velmo_fld_nombrePdv__c: place.name,
      Velmo_fld_puntoDeVenta__c: category === 'Velmo_rt_aperturas' ? place.name : null,
      Velmo_fld_recordTypePdv__c: 'KX_rt_pdv',
      Velmo_fld_fechaInicio__c: seed.day(-(index % 25)),
      Velmo_fld_fechaFin__c: seed.day(30 + (index % 30)),
      Velmo_fld_alertaActiva__c: index % 14 !== 13,
      LastModifiedById: people.gca,
      ...details,
    });
  };
  // Five points of sale have a single alert, the reminder of a recurring visit. Other points of sale have
  // several alerts.
  [5, 10, 20, 25, 35].forEach((outletIndex, index) =>
    add(size.alerts + index, commonKinds[0], places.outlets[outletIndex]),
  );
  for (let index = 0; index < size.alerts; index++)
    add(
      index,
      commonKinds[index % commonKinds.length],
      places.outlets[(Math.floor(index / 2) * 3) % size.outlets],
    );
  // Add the rare alerts to points of sale that already have other alerts.
  rareKinds(seed).forEach((kind, index) =>
    add(size.alerts + 5 + index, kind, places.outlets[index * 3]),
  );

  const { colleagues } = people;
  const messages: [subject: string, text: string, sender: string, outlet: number][] = [
    [
      'Nueva carta de verano',
      'Ya podéis llevar la carta de verano a vuestros locales.',
      colleagues[0],
      0,
    ],
    ['Reunión del lunes', 'Empezamos a las ocho, en la oficina.', colleagues[1], 1],
    ['Enhorabuena', 'El mejor mes de barril desde que tenemos datos.', colleagues[2], 2],
    ['Cambio de reparto', 'El viernes no hay reparto en el centro.', colleagues[3], 3],
    // Both sales managers among the demo users can see the point of sale of the following message.
    ['Fiestas del barrio', 'Abre hasta las tres durante las fiestas.', colleagues[4], 5],
    [
      'Visita de la dirección comercial',
      'Pasamos el jueves por la mañana.\nLlevad los acuerdos del año y las incidencias abiertas.',
      // The tablet doesn't know the sender "Pablo Vega", because the sign-in only downloads users with
      // certain profiles.
      seed.find('User', 'Name', 'Pablo Vega'),
      5,
    ],
  ];
  messages.forEach(([Asunto__c, Descripcion__c, Remitente__c, outlet], index) =>
    seed.add('Muro__c', {
      Name: `M-${index + 1}`,
      Asunto__c,
      Descripcion__c,
      Remitente__c,
      Destinatario__c: [people.gca, people.gcc, people.pro].join(';'),
      Velmo_fld_cuenta__c: places.outlets[outlet].id,
      Fecha_Hora__c: seed.time(-index, 9, 15),
      CreatedDate: seed.time(-index, 9, 15),
      Leido__c: index > 1,
    }),
  );
}
