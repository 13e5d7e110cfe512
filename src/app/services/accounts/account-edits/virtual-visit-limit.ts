/**
 * Maximum number of points of sale that can have virtual visits, and the first and last day of this limit.
 */
export interface VirtualVisitLimit {
  Velmo_fld_fechaInicio__c: string | null;
  Velmo_fld_fechaFin__c: string | null;
  Velmo_fld_numeroDePdv__c: number | null;
}

/**
 * Returns the reason why virtual visits can't be enabled for another point of sale today, or undefined if
 * they can. `count` is the number of points of sale with virtual visits, including the new one. `today` has
 * the format YYYY-MM-DD.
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
