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
  const closed = closedMonth();
  const [current, ...before] = salesOf(org, account);
  const sales = productSalesOf(org, account);
  return JSON.stringify({
    respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
    mes: closed.getMonth() + 1,
    anio: closed.getFullYear(),
    anioAnterior: closed.getFullYear() - 1,
    numeroPorcentaje: compliance(sales),
    numeroPorcentajeAnterior: compliance(sales, 12),
    ...(current && {
      porcentajeActivadas: `${visibilityOf(org, account)}`,
      ...volumes(closed.getMonth(), current, ...before),
      ...brands(sales, before.length > 0),
    }),
  });
};

/** Returns the volumes by format. Unknown values are undefined, so that the response omits them. */
function volumes(
  closed: number,
  current: MonthSales[],
  before?: MonthSales[],
  earlier?: MonthSales[],
): object {
  const fields = formats.flatMap(([name, suffix, monthDifference, yearDifference], at) => {
    const sum = (months: MonthSales[]) => litres(months, at ? at - 1 : undefined);
    const difference = (now?: MonthSales[], then?: MonthSales[]) =>
      now && then && (sum(now) - sum(then)).toFixed(2);
    return Object.entries({
      [`acumuladoMes${name}`]: sum(current.slice(closed)),
      [monthDifference ?? `diferenciaMesActualYAnterior${name}`]: difference(
        current.slice(closed),
        before?.slice(closed, closed + 1),
      ),
      [`acumuladoAnio${name}`]: sum(current),
      [yearDifference ?? `diferencia${name}AnioActualYAnterior`]: difference(
        current,
        before?.slice(0, closed + 1),
      ),
      [`acumuladoAnioAnterior${name}`]: before && `${sum(before)}`,
      [`diferencia${name}AAA`]: difference(before, earlier),
      [`volumenesPorAnioYMes${suffix}`]: {
        anioActual: byMonth(current, sum),
        anioAnterior: before && byMonth(before, sum),
      },
    });
  });
  return Object.fromEntries(fields);
}

/** Returns litres by month number. Omits months without sales. */
const byMonth = (months: MonthSales[], sum: (months: MonthSales[]) => number) =>
  Object.fromEntries(months.flatMap((month, at) => (sum([month]) ? [[at + 1, sum([month])]] : [])));

/** Returns how many brands are bought, and the difference from the previous year. */
function brands(sales: ProductSales[], isYearBeforeKnown: boolean): object {
  const count = (from: number, months: number) =>
    new Set(
      sales
        .filter((sale) => litresIn(sale, from, months) > 0)
        .map(({ product }) => product['KX_fld_jmMarcaMarketing__c']),
    ).size;
  const [month, year] = [1, closedMonthCount()].map((months) => ({
    now: count(0, months),
    difference: isYearBeforeKnown ? count(0, months) - count(12, months) : undefined,
  }));
  return {
    marcasMesActual: month.now,
    diferenciaMarcasMesActualYAnterior: month.difference,
    marcasAnioActual: `${year.now}`,
    diferenciaMarcasAnioActualYAnterior: year.difference?.toString(),
  };
}
