import { pictures } from '../data/brand-pictures';
import { compliance, groups, groupsBought, limits, litresOfPack } from './assortment';
import { productSalesOf, closedMonthCount } from './product-sales';
import type { ApexRoute } from './route';
import { isOutlet, rowOf } from './rows';

/**
 * Returns the product groups of the recommended assortment, divided into those that a point of sale buys and
 * those that it doesn't buy. Rejects distributors, because they have no assortment.
 */
export const getSurtidoPdv: ApexRoute = ({ org, path: [id] }) => {
  const account = rowOf(org, 'Account', id);
  if (!account || !isOutlet(org, account))
    return { resp: { codigoRespuesta: '404', mensajeRespuesta: 'La cuenta no tiene surtido' } };

  const sales = productSalesOf(org, account);
  const boughtGroups = groupsBought(sales);
  const month = closedMonthCount();
  const monthsAgo = (months: number) => ((month - months + 11) % 12) + 1;

  const lists: Record<'sold' | 'missing', Record<string, object[]>> = { sold: {}, missing: {} };
  groups.forEach((group, index) => {
    const { segment, brands, pack } = group;
    const etiqueta = `${segment}, ${pack}`;
    lists[boughtGroups.includes(group) ? 'sold' : 'missing'][etiqueta] = brands.map(
      (brand, rank) => ({
        prioridad: `${rank + 1}`,
        etiqueta,
        segmentoCervecero: segment,
        indicador: index % 8 ? '' : 'ESTRELLA',
        imagen: pictures[`${brand}, ${pack}`],
        volumenAcumulado: litresOfPack(sales, brand, pack, 0, month),
        volumenMes: litresOfPack(sales, brand, pack, 0, 2),
        ordenSeg: index + 1,
      }),
    );
  });

  return {
    resp: { codigoRespuesta: '200', mensajeRespuesta: '' },
    cumplimiento: `${boughtGroups.length}/${groups.length}`,
    porcentajeBIM: compliance(sales),
    porcentajeBIMAA: compliance(sales, 12),
    porcentajeTAM: compliance(sales, 0, 12),
    porcentaje: compliance(sales, 0, 1),
    mesBimestre: month,
    porcentajeMAAAA: compliance(sales, 4),
    porcentajeMAAA: compliance(sales, 2),
    porcentajeMAA: compliance(sales),
    numberMAAAA: monthsAgo(5),
    numberMAAA: monthsAgo(3),
    numberMAA: monthsAgo(1),
    semaforo: limits,
    listaSurtidoPdvSinVolumen: lists.missing,
    listaSurtidoPdvConVolumen: lists.sold,
  };
};
