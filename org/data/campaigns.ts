import type { Seed } from './seed';

/**
 * Campaigns. Most of them are for points of sale of one front, such as "KM". Campaigns without a front are
 * for every point of sale.
 */
const campaigns: [name: string, front: string | null, isActive: boolean][] = [
  ['Terrazas de verano', null, true],
  ['Vedra Mayor de barril', 'KM', true],
  ['Tapas con Korvane', null, true],
  ['Fiestas del barrio', 'CB', true],
  ['Noches de concierto', 'CC', true],
  ['Feria de otoño', null, false],
];

export function makeCampaigns(seed: Seed): void {
  for (const [Name, Velmo_fld_Frente__c, Velmo_fld_Activo__c] of campaigns)
    seed.add('Velmo_obj_Campanias__c', {
      Name,
      RecordTypeId: seed.recordType('Velmo_obj_Campanias__c', 'Campa_aPadre'),
      Velmo_fld_Activo__c,
      Velmo_fld_Frente__c,
      Velmo_fld_Ejecucion__c: 'ED',
      Velmo_fld_Objetivo__c: '59',
      Velmo_fld_Perfil__c: 'MIXTO',
      Velmo_fld_Roles__c: 'GCA',
      Velmo_fld_AmbitoGeo__c: 'Nacional',
    });
}
