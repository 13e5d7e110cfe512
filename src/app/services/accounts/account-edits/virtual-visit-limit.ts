/** How many points of sale may have virtual visits between two days, which both count. */
export interface VirtualVisitLimit {
  Velmo_fld_fechaInicio__c: string | null;
  Velmo_fld_fechaFin__c: string | null;
  Velmo_fld_numeroDePdv__c: number | null;
}

/**
 * Why one more point of sale may not have virtual visits today, if so. It counts among those that have
 * them. Days are YYYY-MM-DD.
 */
export function virtualVisitObstacle(
  count: number,
  today: string,
  limit?: VirtualVisitLimit,
): string | undefined {
  const first = limit?.Velmo_fld_fechaInicio__c;
  const last = limit?.Velmo_fld_fechaFin__c;
  const most = limit?.Velmo_fld_numeroDePdv__c ?? Infinity;
  if (!first || !last || today < first || today > last || count <= most) return undefined;
  return `Se ha superado el máximo de puntos de venta para realizar visitas virtuales: ${most}`;
}
