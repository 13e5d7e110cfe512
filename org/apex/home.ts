import { compliance } from './assortment';
import { productSalesOf } from './product-sales';
import type { ApexRoute } from './route';
import { litres, salesOf } from './sales';

/**
 * Returns the sales of points of sale, and their compliance with the recommended assortment, for the cards on
 * the home page. Omits distributors, because they have neither.
 */
export const home: ApexRoute = ({ org, body }) => {
  const accounts = org.records.rows(org.records.typeOrThrow('Account'));
  const requestedIds = new Set(body as string[]);
  return Object.fromEntries(
    accounts
      .filter((account) => requestedIds.has(account['Id'] as string))
      .flatMap((account) => {
        const [currentYear, previousYear] = salesOf(org, account);
        if (!currentYear) return [];
        const sold = litres(currentYear);
        const difference = previousYear && sold - litres(previousYear.slice(0, currentYear.length));
        const figures = {
          acumuladoAcVentaAnioActual: sold,
          diferenciaAcVentaActualYAnterior: Number(difference?.toFixed(2) ?? 0),
          cumplimientoPicos: compliance(productSalesOf(org, account)),
        };
        return [[account['Id'], figures]];
      }),
  );
};
