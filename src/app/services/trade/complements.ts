import type { Material } from '../../models/material';
import type { Promocion } from '../../models/trade-marketing';
import { getTotalSum } from '../utils/numbers';
import type { ImplementacionFrostel } from './cooling-order';

/**
 * Sets the requested amount of a promotional sheet, and the number of bottles that the user has to select for
 * it.
 */
export function setQuota(
  item: ImplementacionFrostel,
  quota: number | null | undefined,
  sheet?: Promocion,
): void {
  item.implementacion.VELMO_fld_cupoSolicitado__c = quota;
  item.maxUnidadesSecundarios =
    Number(quota ?? 0) * (sheet?.Velmo_fld_maximoUnidSecundario__c ?? 0);
}

/**
 * Sets the secondary materials of a promotional sheet, in two lists: stickers, and all others, which count as
 * bottles.
 */
export function setMaterials(item: ImplementacionFrostel, materials: Material[]): void {
  const isSticker = ({ Velmo_fld_tipo__c }: Material) => Velmo_fld_tipo__c === 'Pegatina';
  item.pegatinas = materials.filter(isSticker);
  item.botellas = materials.filter((material) => !isSticker(material));
}

/** Converts a typed amount to whole units. Zero, negative and invalid amounts become an empty text. */
export function wholeAmount(input: string): string {
  const units = parseInt(input, 10);
  return units > 0 ? `${units}` : '';
}

/**
 * Whether the selected amounts add up to the required number of units. Also true if there are no materials to
 * select.
 */
export const areAmountsComplete = (materials: Material[], units: number) =>
  !materials.length || getTotalSum(materials, 'CupoSeleccionado') === units;
