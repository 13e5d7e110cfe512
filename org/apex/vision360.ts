import type { ApexRoute } from './route';
import { rowOf } from './rows';
import { closedMonth, litres, salesOf, type MonthSales } from './sales';

/**
 * All formats together, then each of them: how the names of its fields end. The differences of all together have
 * names of their own.
 */
const formats = [
  ['Total', '', 'diferenciaAcumuladoMes', 'diferenciaAcumuladoAnio'],
  ['Barril', 'Barril'],
  ['BH', 'BH'],
  ['OtrasBotellas', 'OtrasBotellas'],
] as const;

/**
 * How much a point of sale buys, and how much of its assortment it has. Its id stands in the path or is the
 * whole query. Distributors have neither. The answer comes inside a text, and so do some of its numbers.
 */
export const vision360: ApexRoute = ({ org, path, queryText }) => {
  const account = rowOf(org, 'Account', path[0] || queryText);
  if (!account) {
    const respuesta = { codigoRespuesta: '404', mensajeRespuesta: 'No hay datos para la cuenta' };
    return JSON.stringify({ respuesta });
  }
  const percentage = Number(account['VELMO_fld_CumplimientoPorcentaje__c'] ?? 0);
  const code = Number(account['KX_fld_id__c']);
  const closed = closedMonth();
  const [current, ...before] = salesOf(account);
  return JSON.stringify({
    respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
    mes: closed.getMonth() + 1,
    anio: closed.getFullYear(),
    anioAnterior: closed.getFullYear() - 1,
    numeroPorcentaje: percentage,
    numeroPorcentajeAnterior: percentage && (3 * percentage + (code % 100)) / 4,
    ...(current && {
      porcentajeActivadas: `${(code * 37) % 101}`,
      ...volumes(closed.getMonth(), current, ...before),
      ...brands(current, code),
    }),
  });
};

/** What is not known is not in the answer. */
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

/** Without the months in which nothing was bought. */
const byMonth = (months: MonthSales[], sum: (months: MonthSales[]) => number) =>
  Object.fromEntries(months.flatMap((month, at) => (sum([month]) ? [[at + 1, sum([month])]] : [])));

function brands(current: MonthSales[], code: number): object {
  const [year, month] = litres(current) ? [4 + (code % 9), 2 + (code % 3)] : [0, 0];
  return {
    marcasMesActual: month,
    diferenciaMarcasMesActualYAnterior: year && (code % 4) - 2,
    marcasAnioActual: `${year}`,
    diferenciaMarcasAnioActualYAnterior: `${year && (code % 6) - 2}`,
  };
}
