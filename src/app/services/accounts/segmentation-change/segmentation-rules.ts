import { TipoEjecucion } from '../../../constants/codes';
import type { PicklistEntry } from '../../../models/picklist';
import type { Segmentacion } from '../../../models/segmentation';

const frontNames: Record<string, string> = {
  CB: 'Campo Base',
  KM: 'Km Cero',
  CR: 'Cliente Ruta',
  CC: 'Cliente Cima',
};
/** The four fronts form two pairs. Most points of sale can only change to the other front of their pair. */
const clientFronts = ['CC', 'CR'];
const baseFronts = ['CB', 'KM'];

/**
 * Returns the fronts that the user can select in the header of the account page. Seasonal points of sale can
 * have any front.
 */
export function frontsInHeader(
  fronts: PicklistEntry[],
  current: string,
  isSeasonal: boolean,
): PicklistEntry[] {
  const pair = clientFronts.includes(current) ? clientFronts : baseFronts;
  const allowed = isSeasonal ? Object.keys(frontNames) : pair;
  return fronts.filter(({ value }) => allowed.includes(value));
}

/**
 * Returns the fronts that the user can select on the tab "Segmentación". The fronts form pairs, such as
 * "Campo Base" and "Km Cero", and a point of sale can only have the fronts of its current pair. If its
 * current front is missing or unknown, it can have any front. Marks fronts that the org has deactivated.
 */
export function getAvailableFrentes(
  picklist: PicklistEntry[],
  current: string,
): Pick<PicklistEntry, 'value' | 'label' | 'active'>[] {
  const pair = [clientFronts, baseFronts].find((fronts) => fronts.includes(current));
  return (pair ?? Object.keys(frontNames)).map((value) => ({
    value,
    label: frontNames[value],
    active: picklist.find((entry) => entry.value === value)?.active,
  }));
}

/**
 * Returns whether the user can open the channel segmenter: never, always, or only in the period that is set
 * in the org. Promoters can only open it for points of sale that they look after, and share with nobody. On the
 * tab "Segmentación", however, they can also open it for other points of sale for which no manager has selected a
 * channel yet.
 */
export function segmenterAccess(
  from: 'header' | 'tab',
  isPromoter: boolean,
  isDeveloped: boolean,
  { KX_fld_ejecucion__c, KX_fld_canal__c, Velmo_fld_canalSegunGestor__c }: Segmentacion,
): 'never' | 'always' | 'in period' {
  const isLookedAfter = isDeveloped && KX_fld_ejecucion__c === TipoEjecucion.ED;
  const isShared = isDeveloped && KX_fld_ejecucion__c === TipoEjecucion.EC;
  // Without a channel, promoters can't finish their visits to shared points of sale.
  if (isPromoter && isShared && !KX_fld_canal__c) return 'always';
  const isHeader = from === 'header';
  if (isPromoter && !isLookedAfter && (isHeader || Velmo_fld_canalSegunGestor__c)) return 'never';
  return isHeader && !KX_fld_canal__c ? 'always' : 'in period';
}

/**
 * Segmentation fields for which the org stores the date of the latest change, each with the field for that
 * date.
 */
const dateFields = {
  KX_fld_frente__c: 'Velmo_fld_fechaModificacionFrente__c',
  KX_fld_ejecucion__c: 'Velmo_fld_fechaModificacionEjecucion__c',
  Velmo_fld_canalSegunGestor__c: 'Velmo_fld_fechaModificacionCanal__c',
  KX_fld_perfil__c: 'Velmo_fld_fechaModificacionPerfil__c',
} as const;

/** Segmentation fields that the user can change. */
export type SegmentationChanges = Partial<
  Pick<Segmentacion, keyof typeof dateFields | 'Velmo_fld_subsegmento__c'>
>;

/**
 * Returns a copy of the segmentation with the user's changes. Also sets the date of each change and, for a
 * new channel, the user who has selected it.
 */
export function changedSegmentation(
  segmentation: Segmentacion,
  changes: SegmentationChanges,
  now: string,
  user: string,
): Segmentacion {
  const changed = { ...segmentation, ...changes };
  for (const field of Object.keys(dateFields) as (keyof typeof dateFields)[])
    if (field in changes) changed[dateFields[field]] = now;
  if (changes.Velmo_fld_canalSegunGestor__c) {
    changed.Velmo_fld_canalModificadoPor__c = user;
    // Keep an existing channel: the one that the manager selects only becomes the channel of the point of
    // sale if there was none before.
    changed.KX_fld_canal__c ||= changes.Velmo_fld_canalSegunGestor__c;
  }
  return changed;
}
