import { compliance } from './assortment';
import { litresIn, productSalesOf, closedMonthCount, type ProductSales } from './product-sales';
import type { ApexRoute } from './route';
import { rowOf } from './rows';
import { closedMonth, litres, salesOf, type MonthSales } from './sales';
import { visibilityOf } from './visibility';

/**
 * Endings of the field names for each format, starting with the total of all formats. The differences of the
 * total have irregular names.
 */
const formats = [
  ['Total', '', 'diferenciaAcumuladoMes', 'diferenciaAcumuladoAnio'],
  ['Barril', 'Barril'],
  ['BH', 'BH'],
  ['OtrasBotellas', 'OtrasBotellas'],
] as const;

/**
 * Returns sales and assortment compliance of a point of sale. Distributors have neither. The ID of the
 * account is in the path or is the whole query string. The response is encoded as JSON twice, and some
 * numbers in it are strings.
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

/** Returns the volumes by format. Unknown values are undefined, so that the response omits them. */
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

/** Returns litres by month number. Omits months without sales. */
const byMonth = (months: MonthSales[], sum: (months: MonthSales[]) => number) =>
  Object.fromEntries(
    months.flatMap((month, index) => (sum([month]) ? [[index + 1, sum([month])]] : [])),
  );

/** Returns how many brands are bought, and the difference from the previous year. */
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
