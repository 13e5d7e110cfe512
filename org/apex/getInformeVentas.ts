import { litresIn, productSalesOf } from './product-sales';
import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/**
 * Returns how many hectolitres of each product a point of sale has bought in the last twelve months. The
 * response is encoded as JSON twice.
 */
export const getInformeVentas: ApexRoute = ({ org, path: [code] }) => {
  const [account] = rowsBy(org, 'Account', 'KX_fld_id__c', code);
  const sales = account ? productSalesOf(org, account) : [];
  const lines = sales.map((sale) => ({
    KX_fld_acVolumenVenta__c: litresIn(sale, 0, 12) / 100,
    KX_fld_material__r: {
      KX_fld_jmDescripcionMarca__r: { Id: sale.product['KX_fld_jmDescripcionMarca__c'] },
    },
  }));
  // Add the sales of a drink that isn't beer. The org's tree of products has only beers, so this drink has no
  // product there.
  const otherDrinks = { KX_fld_acVolumenVenta__c: 0.24, KX_fld_material__r: null };
  return JSON.stringify(lines.length ? [...lines, otherDrinks] : lines);
};
