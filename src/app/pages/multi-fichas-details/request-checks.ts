import { areAmountsComplete } from '../../services/trade/complements';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { obstacleOfSheets } from '../../services/trade/request-obstacles';

export interface SheetCheck {
  /** Message for the user below the quota. */
  error: string;
  faltaCupo: boolean;
  superadoCupo: boolean;
  siFaltanMateriales: boolean;
}

/** Checks whether a selected sheet can be sent. `maximum` is the limit for one point of sale. */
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
  // The complements can't be wrong before the user has typed a quota.
  const isMatching =
    cupo === undefined ||
    (areAmountsComplete(item.pegatinas, quota) &&
      areAmountsComplete(item.botellas, item.maxUnidadesSecundarios));
  return isMatching
    ? check
    : { ...check, siFaltanMateriales: true, error: 'Cupo no coincide con los complementos' };
}

/**
 * Returns the reason why a sheet can't be removed from the request. With three or more sheets, any can be
 * removed.
 */
export function removalErrorOf(
  selectedItems: ImplementacionFrostel[],
  item: ImplementacionFrostel,
): string {
  return selectedItems.length > 2
    ? ''
    : obstacleOfSheets(selectedItems.filter((other) => other !== item));
}
