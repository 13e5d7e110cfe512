import { everyFront } from '../schema/trade';
import type { People } from './organisation';
import type { Places } from './outlets';
import type { Product } from './programme';
import type { Seed } from './seed';
import { makeTradeConditions } from './trade-conditions';
import { makeTradeRequests } from './trade-requests';

/** Field values that make a promotional sheet available to every point of sale. */
const forEveryOutlet = {
  Velmo_fld_frente__c: everyFront,
  Velmo_fld_medalla__c: 'O;P;B',
  Velmo_fld_canalHoreca__c: 'CH1;CH2;CH3;CH4;CH5;CH6;CH7;CH8',
  Velmo_fld_perfilHostelero__c: 'P1;P2;P3;P4;P5',
};

/**
 * Secondary materials, such as stickers, that users can request together with the main material of a
 * promotional sheet. Each has a type and a name.
 */
const secondaryMaterials = [
  ['Pegatina', 'Pegatina Lumbre'],
  ['Botella', 'Botella Vedra Mayor'],
  ['Copa', 'Copa Korvane'],
] as const;

/** ID of an installation, with the number of units that were requested. */
interface Implementation {
  id: string;
  quota: number;
}

/**
 * Creates promotional sheets with their quotas and installations, trade-marketing requests and trade
 * conditions. Returns the installations whose promotional sheet has secondary materials.
 */
export function makeTrade(
  seed: Seed,
  people: People,
  places: Places,
  products: Product[],
): Implementation[] {
  const withSecondaryMaterials: Implementation[] = [];
  // Points of sale that all demo users see. Otherwise, some installations would have no name for them.
  const sharedOutlets = places.outlets.filter(
    ({ front, isDeveloped }) => isDeveloped && (front === 'KM' || front === 'CB'),
  );
  const topics = ['Terraza de verano', 'Barra Lumbre', 'Fiestas del barrio', 'Noche Vedra'];
  topics.forEach((Name, sheetIndex) => {
    const sheet = seed.add('Velmo_obj_fichaPromocional__c', {
      Name,
      Velmo_fld_desde__c: seed.day(-30),
      Velmo_fld_hasta__c: seed.day(60 + sheetIndex * 10),
      Velmo_fld_estado__c: 'Activa',
      Velmo_fld_DT__c: 'DT Centro',
      Velmo_fld_empresaResponsable__c: 'Korvane',
      Velmo_fld_marca__c: products[sheetIndex * 3].brand,
      Velmo_fld_tipoEnvase__c: products[sheetIndex * 3].pack,
      Velmo_fld_tipologia__c: `${(sheetIndex % 3) + 1}`,
      ...forEveryOutlet,
      ...(sheetIndex === 3 && { Velmo_fld_frente__c: 'KM;CC' }),
      Velmo_fld_objetivo__c: 'Más visibilidad en temporada',
      Velmo_fld_mecanicaObservaciones__c: 'Una entrega por local',
      Velmo_fld_instruccionesUbicacion__c: 'Junto a la entrada',
      Velmo_fld_costeUnitario__c: 45.5,
      Velmo_fld_totalCupo__c: 200,
      Velmo_fld_totalCupoAsignado__c: 120,
      Velmo_fld_totalCupoNoAsignado__c: 80,
      Velmo_fld_cupoGastado__c: 36,
      Velmo_fld_maximoPorPDV__c: 4,
      Velmo_fld_maximoUnidSecundario__c: 2,
      Velmo_fld_requiereImplementacion__c: sheetIndex !== 2,
      Velmo_fld_implementacionCondicionada__c: sheetIndex === 1,
    });
    makeMaterials(seed, sheet, Name, sheetIndex);
    for (const user of [people.gca, people.gcc, people.pro])
      seed.add('Velmo_obj_detalleCupo__c', {
        Name: `CU-${sheetIndex + 1}`,
        CreatedById: people.gca,
        Velmo_fld_fichaPromocional__c: sheet,
        Velmo_fld_usuario__c: user,
        Velmo_fld_DT__c: 'DT Centro',
        Velmo_fld_estado__c: 'Activo',
        Velmo_fld_cupoAsignado__c: 40,
        Velmo_fld_cupoDisponible__c: 28,
        Velmo_fld_cupoGastado__c: 12,
        Velmo_fld_cupoImplementado__c: 10,
        Velmo_fld_cupoReservado__c: 2,
      });
    for (let index = 0; index < 4; index++) {
      const id = seed.add('Velmo_obj_implementacion__c', {
        Velmo_fld_cuenta__c: sharedOutlets[sheetIndex * 4 + index].id,
        Velmo_fld_fichaPromocional__c: sheet,
        Velmo_fld_estado__c: ['1', '2', '3', '2'][index],
        Velmo_fld_cupoSolicitado__c: 1 + index,
        Velmo_fld_cupoImplementado__c: index === 2 ? 3 : 0,
        Velmo_fld_costeImplementacion__c: 45.5 * (1 + index),
        Coste_Unitario__c: 45.5,
        Velmo_fld_mecanicaDeObservaciones__c: 'Entregar por la mañana',
        Velmo_fld_codigoPedido__c: `P-${100 + sheetIndex * 4 + index}`,
        Velmo_fld_codigoODSFrostel__c: `ODS-${200 + sheetIndex * 4 + index}`,
        Velmo_fld_fechaDeCreacion__c: seed.time(-20 + index, 10),
        Velmo_fld_fechaDeEntrega__c: seed.day([5, 3, -2, 0][index]),
        Velmo_fld_estadoEntrega__c: ['Planificada', null, 'Entregada', 'En reparto'][index],
        Velmo_fld_fechaRealDeEntrega__c: index === 2 ? seed.day(-1) : null,
      });
      if (hasSecondaryMaterials(sheetIndex)) withSecondaryMaterials.push({ id, quota: 1 + index });
    }
  });

  makeMoreSheets(seed, people);
  makeTradeRequests(seed, places);
  makeTradeConditions(seed, places);
  return withSecondaryMaterials;
}

/**
 * Adds secondary materials to installations: one of each kind for every requested unit. The org only
 * distinguishes stickers and bottles, so glasses count as bottles.
 */
export function makeRequestedMaterials(seed: Seed, implementations: Implementation[]): void {
  for (const { id, quota } of implementations)
    for (const [kind, name] of secondaryMaterials)
      seed.add('Velmo_obj_cupoSolicitadoEnImplementacion__c', {
        Velmo_fld_implementacion__c: id,
        Velmo_fld_tipoDeMaterial__c: kind === 'Pegatina' ? kind : 'Botella',
        Velmo_fld_nombreMaterialPLV__c: name,
        Velmo_fld_cupoSolicitado__c: quota,
        Velmo_fld_cupoAEnviar__c: quota,
      });
}

/** Whether a promotional sheet has secondary materials. Every second one does. */
const hasSecondaryMaterials = (sheetIndex: number) => sheetIndex % 2 === 0;

/** Creates the main material of a promotional sheet, and its secondary materials if it has any. */
function makeMaterials(seed: Seed, sheet: string, name: string, sheetIndex: number): void {
  const material = (kind: string, type: string | null, text: string, index: number) =>
    seed.add('Velmo_obj_material__c', {
      Name: `MAT-${sheetIndex + 1}${index}`,
      RecordTypeId: seed.recordType('Velmo_obj_material__c', kind),
      Velmo_fld_fichaPromocional__c: sheet,
      Velmo_fld_tipo__c: type,
      Velmo_fld_materialPLV__c: `PLV-${sheetIndex + 1}${index}`,
      Velmo_fld_codigoMaterialPLV__c: `${60000 + sheetIndex * 10 + index}`,
      Velmo_fld_nombreMaterialPLV__c: text,
      Velmo_fld_prioridad__c: `${index}`,
    });
  material('Velmo_rt_principal', null, name, 0);
  if (hasSecondaryMaterials(sheetIndex))
    secondaryMaterials.forEach(([kind, text], index) =>
      material('Velmo_rt_secundario', kind, text, 1 + index),
    );
}

/**
 * Creates two promotional sheets from which the user can't request material: one without remaining quota, and
 * an expired one.
 */
function makeMoreSheets(seed: Seed, people: People): void {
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
      ...forEveryOutlet,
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
      Velmo_fld_cupoGastado__c: 12 - available,
    });
  }
}
