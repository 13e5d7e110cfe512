import type { Account } from '../../models/account';
import { accountFacts } from '../../models/account-facts';
import type { homeAccount } from '../../models/home-account';
import type { PicklistEntry } from '../../models/picklist';
import type { Segmentacion } from '../../models/segmentation';
import { getLabelByPicklistValue } from '../../services/utils/picklists';

/** Labels of the codes that a segmentation holds. */
interface SegmentationLabels {
  fronts: PicklistEntry[];
  executions: PicklistEntry[];
}

/** A decimal comma, three decimals at most, and points from ten thousand on. */
const spanish = new Intl.NumberFormat('es-ES');

/** What is not known is "–". */
export const figureOf = (value: number | null, unit = '') =>
  value === null ? '–' : spanish.format(value) + unit;

export function homeAccountOf(
  account: Account,
  segmentation: Segmentacion,
  labels: SegmentationLabels,
): homeAccount {
  return Object.assign(accountFacts(account, segmentation), {
    fecha: account.KX_fld_fechaAlta__c ?? '',
    tasaDeFuga: account.KX_fld_tasadeFuga__c ?? null,
    frenteValue: getLabelByPicklistValue(segmentation.KX_fld_frente__c, labels.fronts),
    // The label begins with "Ejecución", which the card says itself.
    ejecucionValue: getLabelByPicklistValue(segmentation.KX_fld_ejecucion__c, labels.executions)
      .slice(9)
      .trim(),
    diferenciaAcVentaActualYAnterior: null,
    acumuladoAcVentaAnioActual: null,
    cumplimientoPicos: null,
    value: false,
  });
}
