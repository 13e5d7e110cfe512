import { notFound } from '../errors';
import type { Org } from '../org';
import type { Row } from '../records';
import { litresIn, productSalesOf, closedMonthCount, type ProductSales } from './product-sales';
import type { ApexRoute } from './route';
import { rowsBy } from './rows';
import { pricePerLitre, sumOf } from './sales';

/**
 * Functions that create the responses, by the last segment of the path. The segment before it is the customer
 * code, as in `volumenes/CODE/general` and `volumenes/BRAND/PACK/CODE/pormes`.
 */
const services: Record<string, (org: Org, account: Row, names: string[]) => unknown> = {
  general: (org, account) => general(account, productSalesOf(org, account)),
  marca: (org, account) =>
    productSalesOf(org, account).map((sale) => ({ ...namesOf(sale), ...volumesOf(sale) })),
  pormes: (org, account, [brand, pack]) =>
    byMonth(
      productSalesOf(org, account).filter(
        ({ product }) =>
          product['KX_fld_jmMarcaMarketing__c'] === brand && product['KX_fld_jmEnvase__c'] === pack,
      ),
    ),
};

/**
 * Returns which volumes a point of sale has bought: by product, by brand or by month. The response is encoded
 * as JSON twice.
 */
export const volumenes: ApexRoute = ({ org, path }) => {
  const service = path.at(-1) ?? '';
  if (!Object.hasOwn(services, service)) throw notFound();
  const [account] = rowsBy(org, 'Account', 'KX_fld_id__c', path.at(-2) ?? null);
  const answer = account
    ? services[service](org, account, path.slice(0, -2))
    : service === 'general'
      ? { codigoRespuesta: '404', mensajeRespuesta: 'El PdV no tiene volúmenes' }
      : [];
  return JSON.stringify(answer);
};

function general(account: Row, sales: ProductSales[]): object {
  const code = Number(account['KX_fld_id__c']);
  const discount = (sale: ProductSales, months: number) =>
    3 + ((Number(sale.product['KX_fld_materialCodNum__c']) + code + months) % 60) / 10;
  /** Returns a discount twice: in percent and in euros per litre. */
  const discounts = (percent: number) => [percent, Math.round(percent * pricePerLitre) / 100];
  const units = (sale: ProductSales, litres: number) =>
    sale.litresPerUnit ? Math.round((100 * litres) / sale.litresPerUnit) / 100 : null;
  return {
    codigoRespuesta: '200',
    mensajeRespuesta: '',
    listaWrappers: sales.map((sale) => {
      const { volLMonth, volLMonthAa, porVarMes, volLAno, volLAnoAa, porVarAc } = volumesOf(sale);
      const [dto, eurLGastoCom] = discounts(discount(sale, 1));
      const [dtoAc, eurLGastoComAc] = discounts(discount(sale, closedMonthCount()));
      return {
        codMat: sale.product['KX_fld_materialCodNum__c'],
        ...namesOf(sale),
        ...{ uds: units(sale, volLMonth), volLMonth, volLMonthAa, varLTS: porVarMes },
        ...{ dto, eurLGastoCom, dtoAc, eurLGastoComAc },
        ...{ acUds: units(sale, volLAno), volLAno, volLAnoAa, varLTSAc: porVarAc },
      };
    }),
    listaWrappersTAM: sales.map((sale) => {
      const volLMonth = litresIn(sale, 0, 12);
      const [dto, eurLGastoCom] = discounts(discount(sale, 12));
      return {
        codMat: sale.product['KX_fld_materialCodNum__c'],
        ...namesOf(sale),
        ...{ uds: units(sale, volLMonth), volLMonth, dto, eurLGastoCom },
      };
    }),
  };
}

const namesOf = ({ product }: ProductSales) => ({
  marcaMarketing: product['KX_fld_jmMarcaMarketing__c'],
  tipoEnvase: product['KX_fld_jmEnvase__c'],
  descr: product['Name'],
});

function volumesOf(sale: ProductSales) {
  const [volLMonth, volLMonthAa] = [litresIn(sale, 0, 1), litresIn(sale, 12, 1)];
  const [volLAno, volLAnoAa] = [
    litresIn(sale, 0, closedMonthCount()),
    litresIn(sale, 12, closedMonthCount()),
  ];
  return {
    volLMonth,
    volLMonthAa,
    difMes: volLMonth - volLMonthAa,
    porVarMes: variation(volLMonth, volLMonthAa),
    volLAno,
    volLAnoAa,
    difAcumulado: volLAno - volLAnoAa,
    porVarAc: variation(volLAno, volLAnoAa),
  };
}

/** Returns the litres bought in each closed month of this year, and in the same month of last year. */
function byMonth(sales: ProductSales[]): object[] {
  if (!sales.length) return [];
  return Array.from({ length: closedMonthCount() }, (_, index) => {
    const [current, previous] = [0, 12].map((offset) =>
      sumOf(sales.map((sale) => litresIn(sale, offset + closedMonthCount() - 1 - index, 1))),
    );
    return {
      mes: index + 1,
      volLMonth: current,
      volLMonthAa: previous,
      difPorLTyVsLy: current - previous,
      porVarAc: variation(current, previous),
    };
  });
}

const variation = (current: number, previous: number) =>
  previous ? Math.round((10000 * (current - previous)) / previous) / 100 : 0;
