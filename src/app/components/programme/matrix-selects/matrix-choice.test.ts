import { MatrizDescuento } from '../../../models/discount';
import { matchingRows, optionsOfMatrix } from './matrix-choice';

/**
 * Rows of the discount matrix, which has the maximum discounts on each product. Each row is written as "pack
 * brand productId:productName".
 */
const rows = [
  'Barril Lumbre 1:30L',
  'Latas Lumbre 2:33cl',
  'Barril Vedra 3:30L',
  'Barril Lumbre 4:50L',
  // The first of the following rows is for the same product as the first row above, but from another
  // distributor. The second one is for a new product, whose name "50L" another product already has.
  'Barril Lumbre 1:30L',
  'Barril Lumbre 5:50L',
].map((row) => {
  const [pack, brand, product] = row.split(' ');
  const [id, Name] = product.split(':');
  return new MatrizDescuento({
    Lum_fld_tipodeenvase__c: pack,
    Lum_fld_marcamarketing__c: brand,
    Lum_fld_producto__c: id,
    Lum_fld_producto__r: { Name },
  });
});

it.each([
  [[], '1 2 3 4 1 5', ['Barril Latas', '', '']],
  [['Barril'], '1 3 4 1 5', ['Barril Latas', 'Lumbre Vedra', '']],
  [['Barril', 'Lumbre'], '1 4 1 5', ['Barril Latas', 'Lumbre Vedra', '30L 50L']],
  [['Barril', 'Lumbre', '1'], '1 1', ['Barril Latas', 'Lumbre Vedra', '30L 50L']],
  [['Latas'], '2', ['Barril Latas', 'Lumbre', '']],
])(
  'Discount matrix: after the user has selected %j, the products %s remain',
  (choice, products, options) => {
    expect(matchingRows(rows, choice).map((row) => row.Lum_fld_producto__c)).toEqual(
      products.split(' '),
    );
    const selects = optionsOfMatrix(rows, choice, (row) => row.Lum_fld_producto__r.Name);
    expect(selects.map((select) => select.map(({ label }) => label).join(' '))).toEqual(options);
  },
);
