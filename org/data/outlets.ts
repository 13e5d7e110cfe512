import { rowOf } from '../apex/rows';
import { closedMonth } from '../apex/sales';
import type { Row } from '../records';
import { profiles } from '../schema/accounts';
import type { Territory } from '.';
import type { People } from './organisation';
import type { Seed } from './seed';
import { makeBarometer, makeChannelTree } from './segmenters';
import {
  distributorNames,
  firstNames,
  lastNames,
  outletKinds,
  outletNames,
  streets,
  towns,
} from './words';

export interface Place {
  id: string;
  name: string;
  postalCode: string;
  address: string;
  /**
   * Code of the point of sale's front, which is the commercial strategy for it, such as "KM". Empty for a
   * distributor.
   */
  front: string;
  /** Whether promoters look after the point of sale. */
  isDeveloped: boolean;
}

export interface Places {
  outlets: Place[];
  distributors: Place[];
}

export function makeOutlets(seed: Seed, people: People, size: Territory): Places {
  const distributors = Array.from({ length: size.distributors }, (_, index) =>
    makeDistributor(seed, people, index),
  );
  const outlets = Array.from({ length: size.outlets }, (_, index) =>
    makeOutlet(seed, people, distributors, index),
  );
  makeComments(seed, outlets);
  makeChannelTree(seed);
  makeBarometer(seed);
  outlets.slice(0, 6).forEach(({ id }, index) =>
    seed.add('Velmo_obj_autoevaluaciongcc__c', {
      Velmo_fld_pdv__c: id,
      Velmo_fld_pregunta__c: ['P1', 'P2', 'P1', 'P3'][index % 4],
      Velmo_fld_respuesta__c: `${(index % 4) + 1}`,
      Velmo_fld_respuestatexto__c: index % 4 === 3 ? 'Llegar antes de la hora de comer' : null,
    }),
  );
  return { outlets, distributors };
}

function makeAddress(seed: Seed) {
  const [postalCode, city] = seed.pick(towns);
  const street = seed.pick(streets);
  const number = 1 + seed.number(90);
  return {
    street: `Calle ${street} ${number}`,
    postalCode,
    city,
    fields: {
      BillingAddress: {
        city,
        country: 'España',
        countryCode: 'ES',
        geocodeAccuracy: null,
        latitude: null,
        longitude: null,
        postalCode,
        state: 'Madrid',
        stateCode: 'M',
        street: `Calle ${street} ${number}`,
      },
      KX_fld_dirCalleTipo__c: 'Calle',
      KX_fld_dirCalle__c: street,
      KX_fld_dirNumero__c: `${number}`,
      KX_fld_dirCodigoPostal__c: postalCode,
      KX_fld_dirCiudad__c: city,
      KX_fld_municipio__c: city,
      KX_fld_dirProvincia__c: 'Madrid',
      KX_fld_dirPais__c: 'ES',
      KX_fld_dirTelefono__c: phone(seed),
      KX_fld_grupoRegional__c: 'Centro',
      KX_fld_DTLectura__c: 'DT Centro',
    },
  };
}

const phone = (seed: Seed) => `91 000 ${10 + seed.number(90)} ${10 + seed.number(90)}`;

function makeDistributor(seed: Seed, people: People, index: number): Place {
  const round = Math.floor(index / distributorNames.length);
  const name = distributorNames[index % distributorNames.length] + (round ? ` ${round + 1}` : '');
  const address = makeAddress(seed);
  const isInProgramme = index % 3 !== 2;
  const id = seed.add('Account', {
    Name: name,
    RecordTypeId: seed.recordType('Account', 'KX_rt_distribuidor'),
    OwnerId: people.gca,
    KX_fld_id__c: `${400001 + index}`,
    KX_fld_disId__c: `D${String(index + 1).padStart(4, '0')}`,
    KX_fld_emailDistribuidor__c: `pedidos@distribuidor${index + 1}.example`,
    KX_fld_telefonoDistribuidor__c: phone(seed),
    OWTAL_fld_telefono__c: phone(seed),
    KX_fld_preventaNombre__c: `${seed.pick(firstNames)} ${seed.pick(lastNames)}`,
    KX_fld_disTipo__c: index % 2 ? 'Exclusivo' : 'Multimarca',
    KX_fld_fechaAlta__c: seed.day(-2000 - index * 30),
    VELMO_fld_subdistribuidor__c: index % 4 ? 'N' : 'S',
    Lum_fld_disLumaro__c: isInProgramme,
    PKV_fld_deliveryCompStatus__c: 'Activo',
    PKV_fld_beerSupplier__c: 'Korvane',
    PKV_fld_software__c: index % 2 ? 'Almacén 5' : 'Propio',
    PKV_fld_communicate__c: 'Sí',
    PKV_fld_billingBeerPerc__c: 40 + seed.number(40),
    PKV_fld_barrilWeight__c: 20 + seed.number(40),
    PKV_fld_presalesRouteNumber__c: 2 + seed.number(6),
    PKV_fld_deliveryRoutesNum__c: 3 + seed.number(8),
    PKV_fld_specialistNumber__c: seed.number(3),
    PKV_fld_salesTeamLeader__c: 1 + seed.number(2),
    ...address.fields,
  });
  if (isInProgramme)
    seed.add('KX_obj_relGes__c', {
      KX_fld_distribuidor__c: id,
      KX_fld_gestor__c: people.gca,
    });
  seed.add('PKV_obj_communicationCloses__c', {
    PKV_fld_account__c: id,
    PKV_fld_lastClosureDate__c: seed.day(-20),
  });
  for (const Name of ['Elena Cano', 'Jorge Marín'])
    seed.add('KX_obj_preventa__c', {
      Name,
      KX_fld_disId__c: `P${index + 1}${Name[0]}`,
      KX_fld_distribuidor__c: id,
    });
  makeContacts(seed, id, index, 1);
  return {
    id,
    name,
    postalCode: address.postalCode,
    address: address.street,
    front: '',
    isDeveloped: false,
  };
}

function makeOutlet(seed: Seed, people: People, distributors: Place[], index: number): Place {
  const nameCount = outletKinds.length * outletNames.length;
  const round = Math.floor(index / nameCount);
  const name =
    `${outletKinds[index % outletKinds.length]} ${outletNames[(index * 7) % outletNames.length]}` +
    (round ? ` ${round + 1}` : '');
  const address = makeAddress(seed);
  const hasRecurringVisits = index % 5 === 0;
  const isDeveloped = index % 3 === 0;
  const id = seed.add('Account', {
    Name: name,
    RecordTypeId: seed.recordType('Account', 'KX_rt_pdv'),
    OwnerId: index % 6 ? people.gca : seed.pick(people.colleagues),
    KX_fld_id__c: `${500001 + index}`,
    KX_fld_nombreSegunGestor__c: name,
    KX_fld_email__c: `hola@local${index + 1}.example`,
    KX_fld_nif__c: `B${String(10000000 + index)}`,
    KX_fld_movil__c: `600 000 ${100 + seed.number(900)}`,
    KX_fld_fechaAlta__c: firstDayOf(seed, index, seed.number(3000)),
    KX_fld_ultimosMovimientos__c: seed.day(-seed.number(20)),
    KX_fld_tasadeFuga__c: index % 9 ? seed.number(400) / 10 : null,
    KX_fld_bloqueado__c: index % 37 === 36,
    KX_fld_cadena__c: index % 11 ? '1' : '2',
    KX_fld_festivoSemanal__c: seed.pick(['Lunes', 'Martes', 'Domingo']),
    KX_fld_horarioApertura__c: seed.pick(['07:00 a 17:00', '09:00 a 00:00', '12:00 a 01:00']),
    KX_fld_desarrollo__c: isDeveloped,
    KX_fld_desarrolloDesde__c: isDeveloped ? seed.day(-25) : null,
    KX_fld_desarrolloHasta__c: isDeveloped ? seed.day(340) : null,
    KX_fld_fechadeAlerta__c: hasRecurringVisits ? seed.day((index % 20) - 12) : null,
    KX_fld_isRecurrencyPlanned__c: hasRecurringVisits && index % 15 === 0,
    VELMO_fld_subdistribuidor__c: index % 4 ? 'N' : 'S',
    ...(index % 6 === 1 && {
      KX_fld_temporalidad__c: true,
      KX_fld_tipoTemporalidad__c: 'I',
      KX_fld_fechaIniCie__c: seed.day(60),
      KX_fld_fechaFinCie__c: seed.day(120),
    }),
    ...(index % 3 === 0 && {
      KX_fld_web__c: `https://local${index + 1}.example`,
      Velmo_fld_instagram__c: `@local${index + 1}`,
    }),
    Lum_fld_incluidoEnLumaro__c: index % 4 === 0,
    Lum_fld_opbLumaro__c: index % 4 === 0 ? 'P' : null,
    Velmo_fld_habilitadoParaTelematicas__c: index % 8 === 1,
    Velmo_fld_visitaVirtual__c: index % 8 === 1,
    ...address.fields,
  });

  const front = seed.pick(['KM', 'CC', 'CB', 'CR']);
  // A few points of sale have no segmentation yet, so the org returns them only to sales managers of the type
  // GCA. They count as front "CC", which keeps them out of the other demo users' visits.
  const isSegmented = index % 40 !== 39;
  if (isSegmented)
    seed.add('KX_obj_segmentacion__c', {
      KX_fld_pdv__c: id,
      KX_fld_pdvId__c: `${500001 + index}`,
      KX_fld_frente__c: front,
      Velmo_fld_frenteTeorico__c: front,
      KX_fld_ejecucion__c: index % 4 === 1 ? 'ED' : 'EC',
      KX_fld_canal__c: index % 10 ? `CH${1 + seed.number(8)}` : null,
      Velmo_fld_canalSegunGestor__c: index % 2 ? null : `CH${1 + (index % 8)}`,
      KX_fld_opb__c: seed.pick(['O', 'P', 'P', 'B', 'B', 'B']),
      Velmo_fld_opbFrostel__c: 'P',
      Velmo_fld_opbPotencial__c: seed.pick(['O', 'P', null]),
      KX_fld_perfil__c: index % 7 ? seed.pick(profiles) : null,
      // One point of sale in 24 is a shop. Only shops get discounts on cans.
      KX_fld_tipoEstablecimiento__c: seed.pick(index % 24 === 12 ? ['8'] : ['1', '2', '3', '4']),
      KX_fld_ensena__c: '1',
    });

  const firstDistributor = index % distributors.length;
  // Some points of sale in the Lumaro programme have two distributors that both take part in the programme.
  const otherOffsets = index % 12 === 4 ? [2] : index % 3 ? [] : index % 21 ? [1] : [1, 2];
  const distributorIndexes = new Set(
    [0, ...otherOffsets].map((offset) => (firstDistributor + offset) % distributors.length),
  );
  [...distributorIndexes].forEach((distributorIndex, order) =>
    seed.add('KX_obj_relPdvDis__c', {
      KX_fld_pdv__c: id,
      KX_fld_distribuidor__c: distributors[distributorIndex].id,
      KX_fld_nombreDistribuidor__c: distributors[distributorIndex].name,
      KX_fld_disId__c: `D${String(distributorIndex + 1).padStart(4, '0')}`,
      KX_fld_preferente__c: order === 0 && index % 9 !== 8,
      Lum_fld_disLumaro__c: distributorIndex % 3 !== 2,
    }),
  );
  const account = rowOf(seed, 'Account', id)!;
  const origin = {
    Name: name,
    KX_fld_pdv__c: id,
    KX_fld_distribuidor__c: distributors[firstDistributor].id,
    KX_fld_tipo__c: index % 2 ? 'ZCRM' : 'ZPH1',
    KX_fld_id__c: `PH-${1000 + index}`,
    KX_fld_dirCalle__c: address.street,
    KX_fld_dirCodigoPostal__c: address.postalCode,
    KX_fld_nif__c: `B${String(10000000 + index)}`,
    KX_fld_dnFechaCreacion__c: account['KX_fld_fechaAlta__c'],
    KX_fld_dnFechaModificacion__c: account['KX_fld_ultimosMovimientos__c'],
    KX_fld_dnFechaUltMovimiento__c: account['KX_fld_ultimosMovimientos__c'],
  };
  seed.add('KX_obj_origen__c', origin);
  // One point of sale has two PH1 codes. The second one is for its terrace.
  if (index === 16) seed.add('KX_obj_origen__c', { ...origin, KX_fld_id__c: `PH-${2000 + index}` });
  if (index % 10 === 0)
    addOtherOrigins(seed, origin, distributors[(firstDistributor + 1) % distributors.length]);
  // Some points of sale have no contact. Users have to add one before they can close a visit there.
  makeContacts(seed, id, index, index % 12 === 11 ? 0 : 1 + (index % 5 === 0 ? 1 : 0));
  return {
    id,
    name,
    postalCode: address.postalCode,
    address: address.street,
    front: isSegmented ? front : 'CC',
    isDeveloped,
  };
}

/**
 * Returns the day on which a point of sale became a customer, before its first sales. Most points of sale have
 * sales of three years, but `salesOf` gives some of them only those of the latest closed month or year.
 */
function firstDayOf(seed: Seed, index: number, days: number): string {
  const closed = closedMonth();
  const isNew = index % 50 === 5;
  if (!isNew && index % 50 !== 39) return seed.day(-1200 - days);
  const firstMonth = new Date(closed.getFullYear(), isNew ? closed.getMonth() : 0);
  return seed.day(-Math.floor((seed.today.getTime() - firstMonth.getTime()) / 86_400_000));
}

/**
 * Adds more origins to a point of sale. These are its codes in other systems, some of them at its previous
 * distributor.
 */
function addOtherOrigins(seed: Seed, origin: Row, previousDistributor: Place): void {
  const code = String(origin['KX_fld_id__c']).slice(3);
  const otherOrigins: [type: string, distributor: string | null, lastMovement: number | null][] = [
    ['ZFST', null, null],
    ['ZORQ', previousDistributor.id, -1200],
    ['ZORQ', previousDistributor.id, null],
    ['ZORQ', origin['KX_fld_distribuidor__c'] as string, -30],
    ['ZFST', null, -400],
  ];
  otherOrigins.forEach(([type, distributor, lastMovement], index) =>
    seed.add('KX_obj_origen__c', {
      ...origin,
      KX_fld_tipo__c: type,
      KX_fld_id__c: `${type[1]}${index}-${code}`,
      KX_fld_distribuidor__c: distributor,
      KX_fld_dnFechaCreacion__c: seed.day(-2000 + index * 200),
      KX_fld_dnFechaUltMovimiento__c: lastMovement && seed.day(lastMovement),
    }),
  );
}

function makeContacts(seed: Seed, account: string, accountIndex: number, count: number): void {
  for (let index = 0; index < count; index++) {
    const FirstName = seed.pick(firstNames);
    const LastName = seed.pick(lastNames);
    seed.add('Contact', {
      AccountId: account,
      Name: `${FirstName} ${LastName}`,
      FirstName,
      LastName,
      Email:
        accountIndex % 13 === 12 ? null : `contacto${accountIndex + 1}.${index + 1}@local.example`,
      Velmo_fld_cargo__c: `${1 + index}`,
      MobilePhone: `600 000 ${100 + seed.number(900)}`,
      Receptor_de_email__c: index === 0,
      Velmo_fld_fechaAlta__c: `${seed.day(-300)}T10:00:00`,
    });
  }
}

/** Adds three comments to the first point of sale, two to the second and one to the third. */
function makeComments(seed: Seed, outlets: Place[]): void {
  const comments = [
    // A user has written this comment in the org itself, so its text isn't encoded. Comments from the
    // application are encoded.
    ['Pide un 50% dto en copas, como el año pasado.', 'Irene Campos', -75],
    [
      encodeURI('El dueño, Íñigo, solo está por las mañanas. Llamar antes al 600 000 120.'),
      'Luis Soto',
      -40,
    ],
    [
      encodeURI(`Acordado con el encargado:
- mover el grifo de Korvane al centro de la barra
- probar la carta de tapas & cañas #verano
- +10% de barril desde junio`),
      'Ana Ruiz',
      -12,
    ],
  ] as const;
  outlets.slice(0, comments.length).forEach(({ id }, index) => {
    for (const [text, user, day] of comments.slice(index))
      seed.add('Velmo_obj_comentarioCuenta__c', {
        Velmo_fld_cuenta__c: id,
        Velmo_fld_texto__c: text,
        Velmo_fld_usuario__c: user,
        Velmo_fld_fecha__c: `${seed.day(day)}T10:15:00`,
      });
  });
}
