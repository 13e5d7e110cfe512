import type { People } from './organisation';
import type { Places } from './outlets';
import type { Seed } from './seed';

/** Weekly routes of the demo data. Each stop has a weekday, a start and an end. */
const weeklyRoutes = [
  {
    name: 'Centro',
    description: 'Bares de la plaza, de lunes a miércoles',
    stops: [
      ['1', '09:00', '09:40'],
      ['1', '10:00', '10:40'],
      ['2', '09:30', '10:10'],
      ['3', '12:00', '12:40'],
    ],
  },
  {
    name: 'Locales de noche',
    description: 'Bares de copas, los jueves por la noche',
    stops: [
      ['4', '22:00', '22:40'],
      ['4', '23:30', '00:10'],
    ],
  },
];

/**
 * Creates the same weekly routes for each demo user. Their stops are points of sale that all of these users
 * visit.
 */
export function makeRoutes(seed: Seed, people: People, { outlets }: Places): void {
  const sharedOutlets = outlets.filter(
    ({ front, isDeveloped }) => isDeveloped && (front === 'KM' || front === 'CB'),
  );
  for (const OwnerId of [people.gca, people.gcc, people.pro]) {
    let nextOutlet = 0;
    for (const { name, description, stops } of weeklyRoutes) {
      const route = seed.add('Velmo_obj_ruta__c', {
        Name: name,
        Velmo_fld_descripcion__c: description,
        OwnerId,
      });
      for (const [day, start, end] of stops)
        seed.add('Velmo_obj_rutaPdv__c', {
          Velmo_fld_ruta__c: route,
          Velmo_fld_pdv__c: sharedOutlets[nextOutlet++].id,
          Velmo_fld_dia__c: day,
          Velmo_fld_horaInicio__c: `${start}:00.000Z`,
          Velmo_fld_horaFin__c: `${end}:00.000Z`,
        });
    }
  }
}
