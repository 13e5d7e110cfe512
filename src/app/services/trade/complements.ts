import type { Material } from '../../models/material';
import type { Promocion } from '../../models/trade-marketing';
import type { ImplementacionFrostel } from './cooling-order';

/**
 * Sets how much material of a promotional sheet is requested, and how many bottles the user has to select to
 * go with it.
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
 * Sets the secondary materials of a promotional sheet, in two lists: stickers, and everything else, such as
 * bottles and glasses.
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
 * Whether the amounts of bottles or stickers that the user has selected add up to `units`. Also true if there
 * are none to select.
 */
export function areAmountsComplete(materials: Material[], units: number): boolean {
  const total = materials.reduce(
    (sum, { CupoSeleccionado }) => sum + Number(wholeAmount(CupoSeleccionado)),
    0,
  );
  return !materials.length || total === units;
}
