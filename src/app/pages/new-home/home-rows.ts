import type { Account } from '../../models/account';
import { accountFacts } from '../../models/account-facts';
import type { homeAccount } from '../../models/home-account';
import type { PicklistEntry } from '../../models/picklist';
import type { Segmentacion } from '../../models/segmentation';
import { getLabelByPicklistValue } from '../../services/utils/picklists';

/**
 * Picklists of the org with the labels of the fronts and executions. Both are parts of the segmentation of a
 * point of sale.
 */
interface SegmentationLabels {
  fronts: PicklistEntry[];
  executions: PicklistEntry[];
}

/** Spanish number format, such as "12.345,678". Numbers below 10.000 have no point. */
const spanishNumberFormat = new Intl.NumberFormat('es-ES');

/** Returns a figure with its unit, such as "12,5%", or "–" if the figure is unknown. */
export const figureOf = (value: number | null, unit = '') =>
  value === null ? '–' : spanishNumberFormat.format(value) + unit;

export function homeAccountOf(
  account: Account,
  segmentation: Segmentacion,
  labels: SegmentationLabels,
): homeAccount {
  return Object.assign(accountFacts(account, segmentation), {
    fecha: account.KX_fld_fechaAlta__c ?? '',
    tasaDeFuga: account.KX_fld_tasadeFuga__c ?? null,
    frenteValue: getLabelByPicklistValue(segmentation.KX_fld_frente__c, labels.fronts),
    // Remove the word "Ejecución" from the label, because the account card already shows it in front of the
    // label.
    ejecucionValue: getLabelByPicklistValue(segmentation.KX_fld_ejecucion__c, labels.executions)
      .slice(9)
      .trim(),
    diferenciaAcVentaActualYAnterior: null,
    acumuladoAcVentaAnioActual: null,
    cumplimientoPicos: null,
    value: false,
  });
}
