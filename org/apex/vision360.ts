import { compliance } from './assortment';
import { litresIn, productSalesOf, closedMonthCount, type ProductSales } from './product-sales';
import type { ApexRoute } from './route';
import { rowOf } from './rows';
import { closedMonth, litres, salesOf, type MonthSales } from './sales';
import { visibilityOf } from './visibility';

/**
 * Parts of the names of the response's fields, such as "Barril" in `acumuladoMesBarril`. The first row is for
 * the sales of all packs, the others are for one pack format each. Two fields of the first row don't follow
 * the pattern, so their whole names are given.
 */
const formats = [
  ['Total', '', 'diferenciaAcumuladoMes', 'diferenciaAcumuladoAnio'],
  ['Barril', 'Barril'],
  ['BH', 'BH'],
  ['OtrasBotellas', 'OtrasBotellas'],
] as const;

/**
 * Returns the sales of a point of sale and its compliance with the recommended assortment. Distributors have
 * neither. The account's ID is in the path, or it is the whole query string. The response is encoded as JSON
 * twice, and some of its numbers are strings.
 */
export const vision360: ApexRoute = ({ org, path, queryText }) => {
  const account = rowOf(org, 'Account', path[0] || queryText);
  if (!account) {
    const respuesta = { codigoRespuesta: '404', mensajeRespuesta: 'No hay datos para la cuenta' };
    return JSON.stringify({ respuesta });
  }
  const closedDate = closedMonth();
  const [currentYear, ...previousYears] = salesOf(org, account);
  const sales = productSalesOf(org, account);
  return JSON.stringify({
    respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
    mes: closedDate.getMonth() + 1,
    anio: closedDate.getFullYear(),
    anioAnterior: closedDate.getFullYear() - 1,
    numeroPorcentaje: compliance(sales),
    numeroPorcentajeAnterior: compliance(sales, 12),
    ...(currentYear && {
      porcentajeActivadas: `${visibilityOf(org, account)}`,
      ...volumes(closedDate.getMonth(), currentYear, ...previousYears),
      ...brands(sales, previousYears.length > 0),
    }),
  });
};

/**
 * Returns the volumes that a point of sale has bought in each pack format. Values of years without data are
 * undefined, so that the response omits them.
 */
function volumes(
  closedIndex: number,
  currentYear: MonthSales[],
  previousYear?: MonthSales[],
  yearBeforeLast?: MonthSales[],
): object {
  const fields = formats.flatMap(([name, suffix, monthDifference, yearDifference], index) => {
    const sum = (months: MonthSales[]) => litres(months, index ? index - 1 : undefined);
    const difference = (now?: MonthSales[], then?: MonthSales[]) =>
      now && then && (sum(now) - sum(then)).toFixed(2);
    return Object.entries({
      [`acumuladoMes${name}`]: sum(currentYear.slice(closedIndex)),
      [monthDifference ?? `diferenciaMesActualYAnterior${name}`]: difference(
        currentYear.slice(closedIndex),
        previousYear?.slice(closedIndex, closedIndex + 1),
      ),
      [`acumuladoAnio${name}`]: sum(currentYear),
      [yearDifference ?? `diferencia${name}AnioActualYAnterior`]: difference(
        currentYear,
        previousYear?.slice(0, closedIndex + 1),
      ),
      [`acumuladoAnioAnterior${name}`]: previousYear && `${sum(previousYear)}`,
      [`diferencia${name}AAA`]: difference(previousYear, yearBeforeLast),
      [`volumenesPorAnioYMes${suffix}`]: {
        anioActual: byMonth(currentYear, sum),
        anioAnterior: previousYear && byMonth(previousYear, sum),
      },
    });
  });
  return Object.fromEntries(fields);
}

/** Returns the litres sold in each month, by the number of the month. Omits months without sales. */
const byMonth = (months: MonthSales[], sum: (months: MonthSales[]) => number) =>
  Object.fromEntries(
    months.flatMap((month, index) => (sum([month]) ? [[index + 1, sum([month])]] : [])),
  );

/**
 * Returns how many brands a point of sale has bought in the latest closed month and in this year, each with
 * the difference from the previous year.
 */
function brands(sales: ProductSales[], hasPreviousYear: boolean): object {
  const count = (from: number, months: number) =>
    new Set(
      sales
        .filter((sale) => litresIn(sale, from, months) > 0)
        .map(({ product }) => product['KX_fld_jmMarcaMarketing__c']),
    ).size;
  const [month, year] = [1, closedMonthCount()].map((months) => ({
    now: count(0, months),
    difference: hasPreviousYear ? count(0, months) - count(12, months) : undefined,
  }));
  return {
    marcasMesActual: month.now,
    diferenciaMarcasMesActualYAnterior: month.difference,
    marcasAnioActual: `${year.now}`,
    diferenciaMarcasAnioActualYAnterior: year.difference?.toString(),
  };
}
