import { planBrands, plans } from '../trade-plans';
import type { People } from './organisation';
import type { Places } from './outlets';
import type { Seed } from './seed';

/** What comes with a sheet: its main material, and what can be chosen beside it. */
export function makeMaterials(seed: Seed, sheet: string, name: string, at: number): void {
  const material = (kind: string, type: string | null, text: string, place: number) =>
    seed.add('Velmo_obj_material__c', {
      Name: `MAT-${at + 1}${place}`,
      RecordTypeId: seed.recordType('Velmo_obj_material__c', kind),
      Velmo_fld_fichaPromocional__c: sheet,
      Velmo_fld_tipo__c: type,
      Velmo_fld_materialPLV__c: `PLV-${at + 1}${place}`,
      Velmo_fld_codigoMaterialPLV__c: `${60000 + at * 10 + place}`,
      Velmo_fld_nombreMaterialPLV__c: text,
      Velmo_fld_prioridad__c: `${place}`,
    });
  material('Velmo_rt_principal', null, name, 0);
  if (at % 2) return;
  material('Velmo_rt_secundario', 'Pegatina', 'Pegatina Lumbre', 1);
  material('Velmo_rt_secundario', 'Botella', 'Botella Vedra Mayor', 2);
  material('Velmo_rt_secundario', 'Copa', 'Copa Korvane', 3);
}

/** One whose quota is spent, and one that is over. */
export function makeMoreSheets(seed: Seed, people: People): void {
  const sheets = [
    ['Nevera de barra', 40, 0],
    ['Feria de otoño', -10, 12],
  ] as const;
  for (const [Name, end, available] of sheets) {
    const sheet = seed.add('Velmo_obj_fichaPromocional__c', {
      Name,
      Velmo_fld_desde__c: seed.day(-60),
      Velmo_fld_hasta__c: seed.day(end),
      Velmo_fld_estado__c: 'Activa',
      Velmo_fld_DT__c: 'DT Centro',
      Velmo_fld_tipologia__c: '2',
      Velmo_fld_medalla__c: 'O;P;B',
      Velmo_fld_frente__c: 'KM;CC;CB;CR',
      Velmo_fld_canalHoreca__c: 'CH1;CH2;CH3;CH4;CH5;CH6;CH7;CH8',
      Velmo_fld_perfilHostelero__c: 'P1;P2;P3;P4;P5',
    });
    seed.add('Velmo_obj_detalleCupo__c', {
      Name: `CU-${Name}`,
      CreatedById: people.gca,
      Velmo_fld_fichaPromocional__c: sheet,
      Velmo_fld_usuario__c: people.gca,
      Velmo_fld_DT__c: 'DT Centro',
      Velmo_fld_estado__c: 'Activo',
      Velmo_fld_cupoAsignado__c: 12,
      Velmo_fld_cupoDisponible__c: available,
    });
  }
}

const states = [
  ['Abierta', 'Pendiente'],
  ['Cerrada', 'Entregada'],
  ['Abierta', 'En revisión'],
  ['Cerrada', 'Rechazada'],
];

/** What managers have asked the trade-marketing service for, in this year and the two before. */
export function makeTradeRequests(seed: Seed, { outlets }: Places): void {
  // Every second point of sale has a code there.
  const customers = outlets.map(({ name }, at) => ({ name, ph1: `PH-${1000 + at}` }));
  for (let at = 0; at < 24; at++) {
    const plan = plans[at % plans.length];
    const customer = customers[(at * 2) % Math.min(14, customers.length)];
    const [estado, subEstado] = states[at % states.length];
    seed.add('Tapforge_solicitud', {
      idSolicitud: 401 + at,
      anio: seed.today.getFullYear() - (at % 5 > 2 ? (at % 5) - 2 : 0),
      gestor: at % 6 === 5 ? 'luis' : 'ana',
      jefatura: 'Madrid',
      ph1: customer.ph1,
      nombrePdv: customer.name,
      categoria: plan.name,
      accion: planBrands[at % planBrands.length].name,
      accionTipo: plan.types[at % plan.types.length].name,
      tipoAccionId: plan.types[at % plan.types.length].id,
      estado,
      subEstado,
      inversion: at % 7 === 6 ? null : 180 + ((at * 347) % 2400) + (at % 3 ? 0 : 0.5),
    });
  }
}
