import { areAmountsComplete } from '../../services/trade/complements';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { obstacleOfSheets } from '../../services/trade/request-obstacles';

export interface SheetCheck {
  /** Error message that appears below the requested amount of the promotional sheet. */
  error: string;
  faltaCupo: boolean;
  superadoCupo: boolean;
  siFaltanMateriales: boolean;
}

/**
 * Checks the user's input for a selected promotional sheet. `maximum` is the highest amount that can be
 * requested for one point of sale.
 */
export function checkSheet(item: ImplementacionFrostel, maximum: number): SheetCheck {
  const { VELMO_fld_cupoSolicitado__c: cupo, VELMO_fld_cupoDisponible__c } = item.implementacion;
  const quota = cupo ?? 0;
  const available = VELMO_fld_cupoDisponible__c ?? 0;
  const faltaCupo = !Number.isInteger(quota) || quota < 1;
  const check = { error: '', faltaCupo, superadoCupo: false, siFaltanMateriales: false };

  if (quota > maximum)
    return { ...check, superadoCupo: true, error: `Superado máximo por PdV: ${maximum}` };
  if (quota > available)
    return { ...check, superadoCupo: true, error: `Superado cupo disponible: ${available}` };
  if (faltaCupo && quota) return { ...check, error: 'Número incorrecto' };
  if (!item.pegatinas.length && !item.botellas.length)
    return { ...check, siFaltanMateriales: item.tieneMaterialSecundario };
  // As long as the user hasn't typed the amount of the promotional sheet, don't compare it with the amounts
  // of stickers and bottles.
  const isMatching =
    cupo === undefined ||
    (areAmountsComplete(item.pegatinas, quota) &&
      areAmountsComplete(item.botellas, item.maxUnidadesSecundarios));
  return isMatching
    ? check
    : { ...check, siFaltanMateriales: true, error: 'Cupo no coincide con los complementos' };
}

/**
 * Returns why a promotional sheet can't be removed from the request for promotional material, or an empty
 * text if it can be removed. If three or more sheets are selected, every one of them can be removed.
 */
export function removalErrorOf(
  selectedItems: ImplementacionFrostel[],
  item: ImplementacionFrostel,
): string {
  return selectedItems.length > 2
    ? ''
    : obstacleOfSheets(selectedItems.filter((other) => other !== item));
}
