import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/**
 * Names of a campaign's fields: in the response of `getCampanias` (left), and in the org (right). When a user
 * adds a campaign to a visit, the application copies these fields to a new record.
 */
const fields = {
  campaniaId: 'Id',
  campaniaName: 'Name',
  campaniaCanal: 'Velmo_fld_Canal__c',
  campaniaEjecucion: 'Velmo_fld_Ejecucion__c',
  campaniaFrente: 'Velmo_fld_Frente__c',
  campaniaOPB: 'Velmo_fld_OPB__c',
  campaniaOPBPotencial: 'Velmo_fld_OPBPotencial__c',
  campaniaObjetivo: 'Velmo_fld_Objetivo__c',
  campaniaPerfil: 'Velmo_fld_Perfil__c',
  campaniaRoles: 'Velmo_fld_Roles__c',
  campaniaAmbito: 'Velmo_fld_AmbitoGeo__c',
};

/**
 * Returns the active campaigns for a point of sale: those for its own front, such as "KM", and those for
 * every front.
 */
export const getCampanias: ApexRoute = ({ org, body }) => {
  const { pdvId } = body as { pdvId: string };
  const [type] = rowsBy(org, 'RecordType', 'DeveloperName', 'Campa_aPadre');
  const [segmentation] = rowsBy(org, 'KX_obj_segmentacion__c', 'KX_fld_pdv__c', pdvId);
  const campanias = rowsBy(org, 'Velmo_obj_Campanias__c', 'RecordTypeId', type['Id'])
    .filter(({ Velmo_fld_Activo__c }) => Velmo_fld_Activo__c)
    .filter(
      ({ Velmo_fld_Frente__c: front }) => !front || front === segmentation?.['KX_fld_frente__c'],
    )
    .map((campaign) =>
      Object.fromEntries(
        Object.entries(fields).map(([name, field]) => [name, campaign[field] ?? '']),
      ),
    );
  return { campanias };
};
