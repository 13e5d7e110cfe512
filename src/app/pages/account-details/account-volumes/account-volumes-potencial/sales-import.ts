import type { InformeVentas, VolumenPotencial } from '../../../../models/potential-volume';

type Line = Pick<VolumenPotencial, 'KX_fld_jm__c' | 'KX_fld_volumen__c'>;

/** Returns the ID of the product in a line of the sales report, or an empty text. */
export const materialOf = ({ KX_fld_material__r }: InformeVentas) =>
  KX_fld_material__r?.KX_fld_jmDescripcionMarca__r?.Id ?? '';

export const litresOf = ({ KX_fld_acVolumenVenta__c }: InformeVentas) =>
  (KX_fld_acVolumenVenta__c ?? 0) * 100;

/**
 * Compares the sales report with the potential volumes. Returns which volumes to change and which to create,
 * so that they match the report. The volume of a pack format, such as "keg of 30 litres", is the sum of the
 * sales of its products. `formatOf` returns the pack format of a product, or an empty text.
 */
export function importPlan<T extends Line>(
  report: InformeVentas[],
  lines: T[],
  formatOf: (material: string) => string,
): { changes: { line: T; litres: number }[]; additions: { format: string; litres: number }[] } {
  const litresByFormat = new Map<string, number>();
  for (const line of report) {
    const format = formatOf(materialOf(line));
    const litres = litresOf(line);
    if (format && litres > 0)
      litresByFormat.set(format, (litresByFormat.get(format) ?? 0) + litres);
  }
  const existingFormats = new Set(lines.map(({ KX_fld_jm__c }) => KX_fld_jm__c));
  return {
    changes: lines
      .map((line) => ({ line, litres: litresByFormat.get(line.KX_fld_jm__c) ?? 0 }))
      .filter(({ line, litres }) => litres && litres !== Number(line.KX_fld_volumen__c)),
    additions: [...litresByFormat]
      .filter(([format]) => !existingFormats.has(format))
      .map(([format, litres]) => ({ format, litres })),
  };
}
