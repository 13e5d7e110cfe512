import { rowOf } from '../apex/rows';
import { objectives, visitTypes } from '../schema/visits';
import type { Territory } from '.';
import { makeActionPlans } from './action-plans';
import type { People } from './organisation';
import type { Place, Places } from './outlets';
import type { Seed } from './seed';

interface Visit {
  id: string;
  key: string | null;
  day: number;
  isClosed: boolean;
  owner: string;
  place: Place;
  type: string;
}

const distributorVisits = [
  'Velmo_rt_visitaDistribuidor',
  'Velmo_rt_reunionComercialDistribuidor',
  'Velmo_rt_reunionCierreConDistribuidor',
  'Velmo_rt_salidaAcompanamientoDistribuidor',
];

/**
 * Fields that mark a visit as a commercial meeting with a distributor. The objectives and results that the
 * user can select depend on them.
 */
const commercialMeeting = {
  Velmo_fld_tipoDeVisita__c: 'Velmo_rt_reunionComercialDistribuidor',
  Velmo_fld_tipoDeVisita2__c: 'Velmo_rt_reunionComercialDistribuidor',
};

const hours = [9, 11, 13, 10, 16, 12, 17];

/** Number of visits in a working week, for all users together. */
const visitsAWeek = 96;

/**
 * Creates visits up to the end of the week after next. Most past visits are closed, and all future ones are
 * planned. A larger number of visits also covers more past weeks.
 */
export function makeVisits(seed: Seed, people: People, places: Places, size: Territory): void {
  const { outlets, distributors } = places;
  const colleague = people.colleagues[0];
  const half = Math.floor(outlets.length / 2);
  const territories = [
    { owner: people.gca, type: 'Velmo_rt_visitaPdv', outlets },
    {
      owner: people.gcc,
      type: 'Velmo_rt_visitaPdv',
      outlets: outlets.filter(({ front }) => front === 'KM' || front === 'CB'),
    },
    {
      owner: people.pro,
      type: 'Velmo_rt_visitaPromotorBH',
      // Leave some points of sale without visits, so that the agenda can suggest them. With 58 of them, no one is
      // visited twice in a week.
      outlets: outlets.filter(({ isDeveloped }) => isDeveloped).slice(0, 58),
    },
    // Start with the second half, so that the colleague visits other points of sale than the sales manager.
    {
      owner: colleague,
      type: 'Velmo_rt_visitaPdv',
      outlets: [...outlets.slice(half), ...outlets.slice(0, half)],
    },
  ];
  const weeks = Math.max(5, Math.round(size.visits / visitsAWeek));
  const visits = Array.from({ length: size.visits }, (_, index) => {
    const { owner, type, outlets } = territories[index % territories.length];
    const visitNumber = Math.floor(index / territories.length);
    const day = seed.workday(3 - weeks + (Math.floor(visitNumber / 5) % weeks), visitNumber % 5);
    // Each round through the list starts one point of sale later. Otherwise, promoters would visit some points
    // of sale twice on the same day.
    const outletIndex =
      (visitNumber * 7 + Math.floor(visitNumber / outlets.length)) % outlets.length;
    const hour = hours[Math.floor(visitNumber / 5 / weeks) % hours.length];
    return visitNumber % 9 === 4 && owner !== people.pro
      ? makeVisit(seed, owner, seed.pick(distributors), seed.pick(distributorVisits), day, hour)
      : makeVisit(seed, owner, outlets[outletIndex], type, day, hour);
  });
  for (const owner of [people.gca, people.gcc])
    ensureDistributorVisit(
      seed,
      visits.filter((visit) => visit.owner === owner),
    );
  makeMeetings(seed, people, distributors[0]);

  const outletVisits = visits.filter(({ place }) => place.front);
  const createdObjectives = Array.from({ length: size.objectives }, (_, index) =>
    makeObjective(seed, outletVisits[index % outletVisits.length], index),
  );
  const closedObjectives = createdObjectives.filter(({ visit }) => visit.isClosed);
  const usedResults = new Set<string>();
  for (let index = 0; index < size.results; index++)
    makeResult(seed, closedObjectives[index % closedObjectives.length], usedResults);

  const nextWeek = seed.workday(1, 0);
  for (const user of [people.gca, people.gcc, people.pro])
    makeNotes(
      seed,
      outletVisits.filter(
        ({ owner, day }) => owner === user && day >= nextWeek && day < nextWeek + 7,
      ),
    );
  makeActionPlans(seed, people, distributors);
  makeRecurrences(seed, people, distributors);
  makeOtherActivities(seed, people, distributors[0]);
}

function makeVisit(
  seed: Seed,
  owner: string,
  place: Place,
  developerName: string,
  day: number,
  hour: number,
): Visit {
  // Draw these random numbers for future visits too, although only past ones need them. The weekday decides
  // how many visits are past. If it also decided how many numbers are drawn, all later ones would change.
  const [isForgotten, isAnnulled] = [seed.chance(15), seed.chance(8)];
  const isClosed = day < 0 && !isForgotten;
  // Visits that were created in the org itself have no local ID from the application.
  const key = seed.chance(10) ? null : `local_${String(seed.number(1e9)).padStart(12, '0')}`;
  const id = seed.add('Event', {
    RecordTypeId: seed.recordType('Event', developerName),
    Subject: visitTypes.find(([name]) => name === developerName)![1],
    OwnerId: owner,
    ActivityDate: seed.day(day),
    StartDateTime: seed.time(day, hour, 30),
    EndDateTime: seed.time(day, hour + 1, 10),
    Velmo_fld_estado__c: isClosed ? (isAnnulled ? '4' : '3') : '1',
    Velmo_fld_fechaHoraCierre__c: isClosed ? seed.day(day) : null,
    Velmo_fld_cuenta__c: place.id,
    Velmo_fld_distribuidor__c: place.front ? null : place.id,
    Velmo_fld_nombrePdv__c: place.name,
    Velmo_fld_codigoPostal__c: place.postalCode,
    Velmo_fld_direccion__c: place.address,
    Velmo_fld_comentario__c: isClosed ? 'Todo en orden. Volver con la carta nueva.' : null,
    Velmo_fld_idVelmo__c: key,
    ...(developerName === commercialMeeting.Velmo_fld_tipoDeVisita__c && {
      ...commercialMeeting,
      Velmo_fld_objetivos__c: 'O1;O2',
      Velmo_fld_resultados__c: isClosed ? 'R2' : null,
    }),
  });
  return { id, key, day, isClosed, owner, place, type: developerName };
}

/**
 * Makes sure that there is an ordinary visit to a distributor next week. If the random data has none, copies
 * a visit of another type.
 */
function ensureDistributorVisit(seed: Seed, visits: Visit[]): void {
  const [RecordTypeId, Subject] = [
    seed.recordType('Event', distributorVisits[0]),
    'Visita al Distribuidor',
  ];
  const plannedVisits = visits
    .filter(
      ({ day, place }) => !place.front && day >= seed.workday(1, 0) && day <= seed.workday(1, 4),
    )
    .map(({ id }) => rowOf(seed, 'Event', id)!);
  if (!plannedVisits.length || plannedVisits.some((row) => row['RecordTypeId'] === RecordTypeId))
    return;
  const { Id: _id, ...fields } = plannedVisits[0];
  const day = seed.workday(1, 2);
  seed.add('Event', {
    ...fields,
    ...{ RecordTypeId, Subject, ActivityDate: seed.day(day), Velmo_fld_idVelmo__c: null },
    ...{ StartDateTime: seed.time(day, 14, 30), EndDateTime: seed.time(day, 15, 10) },
  });
}

/** Creates a team meeting with its topics, and other activities of the current week. */
function makeMeetings(seed: Seed, people: People, distributor: Place): void {
  const addActivity = (developerName: string, weekday: number, hour: number, state: string) =>
    seed.add('Event', {
      RecordTypeId: seed.recordType('Event', developerName),
      Subject: visitTypes.find(([name]) => name === developerName)![1],
      OwnerId: people.gca,
      ActivityDate: seed.day(seed.workday(0, weekday)),
      StartDateTime: seed.time(seed.workday(0, weekday), hour),
      EndDateTime: seed.time(seed.workday(0, weekday), hour + 1),
      Velmo_fld_estado__c: state,
      Velmo_fld_participantes__c: people.colleagues.slice(0, 2).join(';'),
      Velmo_fld_gestorComercial__c: people.gca,
      Velmo_fld_idVelmo__c: `local_${String(seed.number(1e9)).padStart(12, '0')}`,
    });
  const meeting = addActivity('Velmo_rt_reunionDeEquipo', 0, 8, '1');
  const despacho = addActivity('Velmo_rt_despachoAMGCA', 4, 8, '1');
  addActivity('Velmo_rt_oficinaZOLK', 4, 15, '1');
  addActivity('Velmo_rt_salidaDeAcompanamientoAMGCA', 2, 15, '1');

  seed.add('Punto_del_dia_propuesto_visita__c', {
    Name: meeting,
    Punto_del_dia__c: 'Resultados del mes',
    Evaluacion__c: '2',
  });
  seed.add('Punto_reunion_especifico_visita__c', {
    Name: meeting,
    Cuestion__c: 'Reparto de zonas en verano',
    Evaluacion__c: '1',
  });
  seed.add('Plan_operativo_del_mes_visita__c', {
    Name: meeting,
    Descripcion_del_plan__c: 'Presentar Vedra Mayor en 40 locales',
  });
  seed.add('Otros_temas_a_tratar_visita__c', {
    Name: meeting,
    Otros_Temas_a_Tratar__c: 'Vacaciones y guardias',
  });
  seed.add('Resultado_visita__c', {
    Name: despacho,
    Desviacion__c: 'Menos barril que el año pasado',
    Causa__c: 'Obras en la calle',
    Accion_de_mejora__c: 'Terraza en la plaza',
  });
  seed.add('Valoracion_visita__c', {
    Name: despacho,
    RecordTypeId: seed.recordType('Valoracion_visita__c', 'Puntos_fuertes'),
    Punto_fuerte_pasos_de_la_visita__c: 'Prepara bien cada visita',
  });
  seed.add('Valoracion_visita__c', {
    Name: despacho,
    RecordTypeId: seed.recordType('Valoracion_visita__c', 'Puntos_a_trabajar'),
    Punto_a_trabajar_pasos_de_la_visita__c: 'Cerrar con una fecha concreta',
  });
  seed.add('Plan_de_accion_visita__c', {
    Name: despacho,
    RecordTypeId: seed.recordType('Plan_de_accion_visita__c', 'Formacion_Accion_Puesto'),
    Formacion_Accion_puesto_trabajo__c: 'Dos días de ruta con un compañero',
  });
  for (const Punto_del_dia__c of ['Resultados del mes', 'Novedades', 'Ruegos y preguntas'])
    seed.add('Detalle_Punto_del_dia_propuesto__c', { Punto_del_dia__c, Evaluacion__c: null });
  seed.add('Velmo_obj_complementarioVisitas__c', {
    Velmo_fld_distribuidor__c: distributor.id,
    Velmo_fld_gestorComercial__c: people.gca,
    Velmo_fld_fecha__c: seed.day(-14),
    Velmo_fld_vn__c: true,
  });
}

/** Creates activities of rarer types for next week, at hours without visits. */
function makeOtherActivities(seed: Seed, people: People, distributor: Place): void {
  const distributorFields = {
    Velmo_fld_cuenta__c: distributor.id,
    Velmo_fld_distribuidor__c: distributor.id,
  };
  const activities = {
    Velmo_rt_visitaGenerica: {
      Velmo_fld_nombrePdv__c: 'Bar Nuevo',
      Velmo_fld_codigoPostal__c: '28004',
      Velmo_fld_direccion__c: 'Calle del Pez 12',
    },
    Velmo_rt_actividadGenerica: { Velmo_fld_descActOtros__c: 'Feria de la cerveza' },
    Velmo_rt_despachoAMGCA: { Velmo_fld_gestorComercial__c: people.colleagues[0] },
    Velmo_rt_outlook: { Subject: 'Comida con la distribuidora' },
    Velmo_rt_salidaAcompanamientoDistribuidor: distributorFields,
    Velmo_rt_reunionDeEquipo: {
      Velmo_fld_participantes__c: people.colleagues.slice(0, 2).join(';'),
    },
    Velmo_rt_salidaDeAcompanamientoAMGCA: {
      Velmo_fld_gestorComercial__c: people.colleagues[1],
    },
    Velmo_rt_reunionComercialDistribuidor: { ...distributorFields, ...commercialMeeting },
    Velmo_rt_reunionCierreConDistribuidor: distributorFields,
  };
  Object.entries(activities).forEach(([developerName, fields], index) => {
    const day = seed.workday(1, index % 5);
    const hour = [8, 8, 8, 15, 8][index] ?? 18;
    seed.add('Event', {
      RecordTypeId: seed.recordType('Event', developerName),
      Subject: visitTypes.find(([name]) => name === developerName)![1],
      OwnerId: people.gcc,
      ActivityDate: seed.day(day),
      StartDateTime: seed.time(day, hour),
      EndDateTime: seed.time(day, hour + 1),
      Velmo_fld_estado__c: '1',
      ...fields,
    });
  });
}

interface Objective {
  id: string;
  code: string;
  visit: Visit;
}

function makeObjective(seed: Seed, visit: Visit, index: number): Objective {
  const front = visit.type === 'Velmo_rt_visitaPromotorBH' ? visit.type : visit.place.front;
  const matchingObjectives = objectives.filter(([, , fronts]) => fronts!.includes(front));
  const [code] = matchingObjectives[index % matchingObjectives.length];
  const id = seed.add('Velmo_obj_objetivos__c', {
    Name: visit.id,
    Velmo_fld_objetivo__c: code,
    Velmo_fld_comentarioObjetivo__c: index % 3 ? null : 'Hablar con el encargado, no con la barra',
    Velmo_fld_tipoDeVisita__c: visit.type,
    Velmo_fld_frente__c: front,
    Velmo_fld_estado__c: visit.isClosed ? '3' : '1',
    Velmo_fld_fechaDeCreacion__c: seed.time(visit.day, 9),
    Velmo_fld_fechaDeCierre__c: visit.isClosed ? seed.day(visit.day) : null,
    Velmo_fld_account__c: visit.place.id,
    Velmo_fld_idVisita__c: visit.key,
    Velmo_fld_idVelmo__c: visit.key && `local_${String(seed.number(1e9)).padStart(12, '0')}`,
  });
  return { id, code, visit };
}

const resultsByObjective: Record<string, string> = {
  '58': '178',
  '62': '180',
  '65': '200',
  '67': '203',
  '76': '216',
};
const doneResult = '181';
const notPossibleResult = '182';

/**
 * Adds a result to an objective. `usedResults` has the results that the visits already have, because the
 * application allows each result only once per visit.
 */
function makeResult(seed: Seed, { id, code, visit }: Objective, usedResults: Set<string>): void {
  const result = [resultsByObjective[code] ?? doneResult, notPossibleResult].find(
    (candidate) => !usedResults.has(visit.id + candidate),
  );
  if (!result) return;
  usedResults.add(visit.id + result);
  const isBoxAgreement = code === '65' || code === '67';
  seed.add('Velmo_obj_resultados__c', {
    Name: visit.id,
    Velmo_fld_objetivo__c: id,
    Velmo_fld_objetivos__c: code,
    Velmo_fld_resultado__c: result,
    Velmo_fld_respuestaDelResultado__c: { '76': '98', '58': '110' }[code] ?? null,
    Velmo_fld_tipoDeVisita__c: 'Velmo_rt_visitaPdv',
    Velmo_fld_frente__c: visit.place.front,
    Velmo_fld_idVisita__c: visit.key,
    Velmo_fld_idVelmo__c: visit.key && `local_${String(seed.number(1e9)).padStart(12, '0')}`,
    Velmo_fld_FechaInicio__c: isBoxAgreement ? seed.day(visit.day) : null,
    Velmo_fld_FechaFinalizacion__c: isBoxAgreement ? seed.day(visit.day + 90) : null,
    Velmo_fld_MCajasSemanaAct__c: code === '65' ? 6 : null,
    Velmo_fld_MCajasSemanaIncr__c: code === '65' ? 2 : null,
    Velmo_fld_RapelCaja__c: code === '65' ? 1.5 : null,
    Velmo_fld_CajasTramo1__c: code === '67' ? 50 : null,
    Velmo_fld_RapelcajaTramo1__c: code === '67' ? 1.25 : null,
    Velmo_fld_MarcaPLV__c: code === '76' ? 'Korvane' : null,
    Velmo_fld_NumJuegosTerrazas__c: code === '76' ? 4 : null,
    Velmo_fld_NumSombrillas__c: code === '76' ? 2 : null,
  });
}

/** Adds three notes to the first visit, two to the second and one to the third. */
function makeNotes(seed: Seed, visits: Visit[]): void {
  const texts = [
    'Preguntar por Marisa: abre ella por las mañanas.',
    `Para la próxima visita:
- llevar la carta nueva y dos juegos de vasos
- revisar la presión del segundo grifo (el jueves salía con un 20% más de espuma)
- confirmar la fecha de la terraza con el ayuntamiento

Aparcar en la calle de atrás.`,
    'El almacén está lleno hasta el día 15.',
  ];
  visits.slice(0, texts.length).forEach(({ id }, index) => {
    for (const text of texts.slice(index))
      seed.add('Velmo_obj_notaVisita__c', {
        Velmo_fld_visita__c: id,
        Velmo_fld_texto__c: encodeURI(text),
      });
  });
}

/**
 * Creates reminders of recurring visits to distributors, for Ana and Luis, the two sales managers of the demo
 * data.
 */
function makeRecurrences(seed: Seed, people: People, distributors: Place[]): void {
  distributors.slice(0, 8).forEach((distributor, index) => {
    for (const manager of [people.gca, people.gcc])
      seed.add('Velmo_obj_recurrenciaVisitas__c', {
        Velmo_fld_distribuidor__c: distributor.id,
        Velmo_fld_distribuidorName__c: distributor.name,
        Velmo_fld_gestorComercial__c: manager,
        Velmo_fld_recurrencia__c: true,
        Velmo_fld_fechaAlerta__c: seed.day(-3 + index * 3),
        Velmo_fld_tipodeVisita__c: distributorVisits[1 + (index % 3)],
      });
  });
}
