/** Maximum number of points of sale with virtual visits. Valid from the first to the last day of a period. */
export interface VirtualVisitLimit {
  Velmo_fld_fechaInicio__c: string | null;
  Velmo_fld_fechaFin__c: string | null;
  Velmo_fld_numeroDePdv__c: number | null;
}

/**
 * Returns why another point of sale may not have virtual visits today, or undefined if it may. `count` is the
 * number of points of sale with virtual visits, including the new one. `today` has the format YYYY-MM-DD.
 */
export function virtualVisitObstacle(
  count: number,
  today: string,
  limit?: VirtualVisitLimit,
): string | undefined {
  const first = limit?.Velmo_fld_fechaInicio__c;
  const last = limit?.Velmo_fld_fechaFin__c;
  const maximum = limit?.Velmo_fld_numeroDePdv__c ?? Infinity;
  if (!first || !last || today < first || today > last || count <= maximum) return undefined;
  return `Se ha superado el máximo de puntos de venta para realizar visitas virtuales: ${maximum}`;
}
