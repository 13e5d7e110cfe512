import { soqlText } from '../../../services/utils/soql-text';

/** Filters for the accounts outside the user's perimeter. An empty text means that the filter isn't set. */
export interface PerimeterFilters {
  codigoPostal: string;
  /** ID of a sales manager. The filter keeps only the accounts that this manager owns. */
  gca: string;
  /** ID of a distributor. The filter keeps only the accounts that this distributor serves. */
  dis: string;
  frente: string;
}

const otherFronts = "KX_fld_frente__c NOT IN ('KM','CB')";
const outletsOfOtherFronts = `(Select KX_fld_pdv__c from KX_obj_segmentacion__c where ${otherFronts})`;

/**
 * Query conditions for accounts outside the user's perimeter: `accounts` finds these accounts, and
 * `relations` finds their distributors. Promoters look after points of sale with the mark "Desarrollo de
 * botella", and GCC users after those with the fronts KM and CB. All others are outside.
 */
const conditionsByProfile = {
  pro: {
    accounts: "RecordType.DeveloperName = 'KX_rt_pdv' AND KX_fld_desarrollo__c = false",
    relations: 'KX_fld_pdv__r.KX_fld_desarrollo__c = false',
  },
  gcc: {
    accounts: `Id IN ${outletsOfOtherFronts}`,
    relations: `KX_fld_pdv__c IN ${outletsOfOtherFronts}`,
  },
};

export function perimeterQueries(isPro: boolean) {
  const { accounts, relations } = isPro ? conditionsByProfile.pro : conditionsByProfile.gcc;
  const distributor = 'KX_fld_distribuidor__r.Name, KX_fld_distribuidor__r.Id';
  return {
    count: `SELECT count(Id) FROM Account WHERE (${accounts})`,
    owners: `SELECT Owner.Name, OwnerId FROM Account WHERE (${accounts}) GROUP BY Owner.Name, OwnerId`,
    distributors: `Select ${distributor} from KX_obj_relPdvDis__c where ${relations} and KX_fld_distribuidor__r.Id != '' group by ${distributor}`,
    accounts: (filters: PerimeterFilters) =>
      'SELECT KX_fld_fechaAlta__c, KX_fld_desarrollo__c, Id, KX_fld_bloqueado__c, BillingAddress, Name, RecordTypeId, KX_fld_id__c, KX_fld_dirProvincia__c, KX_fld_dirTelefono__c ' +
      `FROM Account WHERE (${[accounts, ...conditions(filters)].join(' AND ')})`,
    segmentations: `select Id, KX_fld_pdv__c, KX_fld_ejecucion__c, KX_fld_canal__c, KX_fld_opb__c, KX_fld_perfil__c, KX_fld_frente__c from KX_obj_segmentacion__c where (${otherFronts})`,
  };
}

const conditions = ({ gca, codigoPostal, dis, frente }: PerimeterFilters) =>
  [
    gca && `OwnerId = ${soqlText(gca)}`,
    codigoPostal && `BillingPostalCode = ${soqlText(codigoPostal)}`,
    dis &&
      `Id IN (Select KX_fld_pdv__c from KX_obj_relPdvDis__c where KX_fld_distribuidor__r.Id = ${soqlText(dis)})`,
    frente &&
      `Id IN (Select KX_fld_pdv__c from KX_obj_segmentacion__c where KX_fld_frente__c = ${soqlText(frente)})`,
  ].filter(Boolean);
