import type { InformeVentas } from '../../../../models/potential-volume';
import { importPlan, litresOf } from './sales-import';

const soldLine = (Id: string, volume: number | null): InformeVentas => ({
  KX_fld_acVolumenVenta__c: volume,
  KX_fld_material__r: { KX_fld_jmDescripcionMarca__r: { Id } },
});
/**
 * Returns the pack format of a product in these tests: "keg" for the product "keg a", and an empty text for
 * "unknown".
 */
const formatOf = (material: string) => (material === 'unknown' ? '' : material.split(' ')[0]);

// Each row holds the report, the stored volumes, and the expected changes and additions. For
// example, "keg a" with 2 hl and "keg b" with 0.5 hl add up to 250 litres for the format "keg".
// The first case writes 18.4 * 100 as a product, so that it is rounded exactly like the
// calculation in `litresOf`.
it.each<[string, InformeVentas[], held: [string, number | ''][], changes: object, added: object]>([
  [
    'creates a potential volume for a pack format that has none',
    [soldLine('keg a', 18.4)],
    [],
    {},
    { keg: 18.4 * 100 },
  ],
  [
    'adds up the sales of each pack format',
    [soldLine('keg a', 2), soldLine('can a', 1), soldLine('keg b', 0.5)],
    [['can', 50]],
    { can: 100 },
    { keg: 250 },
  ],
  [
    'changes every potential volume of a pack format',
    [soldLine('keg a', 2)],
    [
      ['keg', ''],
      ['keg', 1],
    ],
    { keg: 200 },
    {},
  ],
  [
    'does not write a volume that is already correct',
    [soldLine('keg a', 1), soldLine('keg b', 1)],
    [['keg', 200]],
    {},
    {},
  ],
  [
    'ignores products without sales or without a pack format',
    [
      soldLine('keg a', 0),
      soldLine('can a', -1),
      soldLine('bottle a', null),
      soldLine('unknown', 3),
      { KX_fld_acVolumenVenta__c: 3, KX_fld_material__r: null },
      { KX_fld_acVolumenVenta__c: 3, KX_fld_material__r: {} },
    ],
    [['keg', 7]],
    {},
    {},
  ],
])(
  'Importing the sales report into the potential volumes %s',
  (_, report, storedLines, changes, added) => {
    const lines = storedLines.map(([KX_fld_jm__c, KX_fld_volumen__c]) => ({
      KX_fld_jm__c,
      KX_fld_volumen__c,
    }));
    const plan = importPlan(report, lines, formatOf);
    // Changes to two volumes of the same format share one key here, so the two stored kegs appear
    // as a single `keg: 200`.
    expect(
      Object.fromEntries(plan.changes.map(({ line, litres }) => [line.KX_fld_jm__c, litres])),
    ).toEqual(changes);
    expect(
      Object.fromEntries(plan.additions.map(({ format, litres }) => [format, litres])),
    ).toEqual(added);
    // A format that was added twice would disappear in the object above, because its key is the
    // same. The length reveals it.
    expect(plan.additions).toHaveLength(Object.keys(added).length);
  },
);

it.each([
  [{ KX_fld_acVolumenVenta__c: 18.5 }, 1850],
  [{ KX_fld_acVolumenVenta__c: null }, 0],
  [{}, 0],
])(
  'Sales report import converts hectolitres into litres (line of the report: %j, litres: %i)',
  (line, litres) => expect(litresOf(line)).toBe(litres),
);
