import type { Material } from '../../models/material';
import type { Promocion } from '../../models/trade-marketing';
import { getTotalSum } from '../utils/numbers';
import type { ImplementacionFrostel } from './cooling-order';

/** With the quota of a sheet changes how many bottles go with it. */
export function setQuota(
  item: ImplementacionFrostel,
  quota: number | null | undefined,
  sheet?: Promocion,
): void {
  item.implementacion.VELMO_fld_cupoSolicitado__c = quota;
  item.maxUnidadesSecundarios =
    Number(quota ?? 0) * (sheet?.Velmo_fld_maximoUnidSecundario__c ?? 0);
}

/** Stickers count by themselves. */
export function setMaterials(item: ImplementacionFrostel, materials: Material[]): void {
  const isSticker = ({ Velmo_fld_tipo__c }: Material) => Velmo_fld_tipo__c === 'Pegatina';
  item.pegatinas = materials.filter(isSticker);
  item.botellas = materials.filter((material) => !isSticker(material));
}

/** A typed amount as it is kept: in whole units, and as an empty text where it is none, or less. */
export function wholeAmount(typed: string): string {
  const units = parseInt(typed, 10);
  return units > 0 ? `${units}` : '';
}

/** Whether the chosen amounts add up to so many units. Where there is nothing to choose, nothing is missing. */
export const isSharedOut = (materials: Material[], units: number) =>
  !materials.length || getTotalSum(materials, 'CupoSeleccionado') === units;
