import type { Account } from '../../models/account';
import { accountFacts } from '../../models/account-facts';
import type { homeAccount } from '../../models/home-account';
import type { PicklistEntry } from '../../models/picklist';
import type { Segmentacion } from '../../models/segmentation';
import { getLabelByPicklistValue } from '../../services/utils/picklists';

/** Picklist entries with the labels for the codes of a segmentation. */
interface SegmentationLabels {
  fronts: PicklistEntry[];
  executions: PicklistEntry[];
}

/**
 * Spanish number format: a decimal comma, at most three decimals, and points between thousands from 10.000
 * on.
 */
const spanishNumberFormat = new Intl.NumberFormat('es-ES');

/** Returns a figure with its unit, or "–" if it is unknown. */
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
    // Remove the word "Ejecución" from the label, because the card already has it as a caption.
    ejecucionValue: getLabelByPicklistValue(segmentation.KX_fld_ejecucion__c, labels.executions)
      .slice(9)
      .trim(),
    diferenciaAcVentaActualYAnterior: null,
    acumuladoAcVentaAnioActual: null,
    cumplimientoPicos: null,
    value: false,
  });
}
