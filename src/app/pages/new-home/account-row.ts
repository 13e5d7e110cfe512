import type { Account } from '../../models/account';
import type { Segmentacion } from '../../models/segmentation';
import { labelOf, type PicklistEntry } from '../../services/utils/picklists';

/** An account as the home page lists it. */
export interface AccountRow {
  id: string;
  name: string;
  idCRM: string;
  postal: string;
  city: string;
  /** Churn rate as it is shown, with a decimal comma. */
  tasaDeFuga: string;
  /** Code of the front; it chooses the colour of the card. */
  frente: string;
  frenteValue: string;
  ejecucionValue: string;
}

/** Labels of the codes that a segmentation holds. */
export interface SegmentationLabels {
  fronts: PicklistEntry[];
  executions: PicklistEntry[];
}

const spanish = new Intl.NumberFormat('es-ES');

export function accountRow(
  account: Account,
  segmentation: Segmentacion,
  labels: SegmentationLabels,
): AccountRow {
  return {
    id: account.Id,
    name: account.Name,
    idCRM: account.KX_fld_id__c,
    postal: account.BillingAddress.postalCode,
    city: account.BillingAddress.city,
    tasaDeFuga: spanish.format(account.KX_fld_tasadeFuga__c ?? 0),
    frente: segmentation.KX_fld_frente__c,
    frenteValue: labelOf(segmentation.KX_fld_frente__c, labels.fronts),
    // The label begins with "Ejecución", which the card says itself.
    ejecucionValue: labelOf(segmentation.KX_fld_ejecucion__c, labels.executions).slice(9).trim(),
  };
}
