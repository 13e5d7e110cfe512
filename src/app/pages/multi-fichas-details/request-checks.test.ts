/*
 * Runs `checkSheet` and `removalErrorOf` on promotional sheets built in memory, without a page or
 * services. The `sheet` helper fills an item and passes it through `setQuota`, so the checks see
 * amounts that were set the same way as on the page. A table then pairs each input with its
 * expected flags and message, and a last test covers which sheets may be removed from a selection.
 */
import { Material } from '../../models/material';
import { Implementacion, Promocion } from '../../models/trade-marketing';
import { setQuota } from '../../services/trade/complements';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { checkSheet, removalErrorOf } from './request-checks';

const materials = (amounts: string[] = []) =>
  amounts.map((CupoSeleccionado) => new Material({ CupoSeleccionado }));

/** Returns a promotional sheet. Five units are available, and two bottles come with each unit. */
function sheet(quota?: number | null, stickers?: string[], bottles?: string[], more = {}) {
  // An empty list still makes `tieneMaterialSecundario` true, because `??` only skips null and
  // undefined. This is how `sheet(2, [])` stands for materials that are expected but not loaded
  // yet.
  const item: ImplementacionFrostel = {
    implementacion: new Implementacion({ Velmo_fld_cupoDisponible__c: 5 }),
    seleccionado: true,
    requiereImplementacion: true,
    implementacionCondicionada: false,
    tieneMaterialSecundario: !!(stickers ?? bottles),
    pegatinas: materials(stickers),
    botellas: materials(bottles),
    maxUnidadesSecundarios: 0,
    ...more,
  };
  // Has to run before the check, which compares the bottles with `maxUnidadesSecundarios`, 0 until
  // here. For 2 units with 2 bottles each, the bottles must add up to 4.
  setQuota(item, quota, new Promocion({ Velmo_fld_maximoUnidSecundario__c: 2 }));
  return item;
}

const quotaMissing = 'faltaCupo';
const quotaExceeded = 'superadoCupo';
const materialsMissing = 'siFaltanMateriales';
const unequalMessage = 'Cupo no coincide con los complementos';

// Limits are checked first, the point of sale's before the available amount: 9 exceeds both 8 and
// 5, but the message names 8. An amount of null is compared with the stickers as 0, whereas
// undefined skips that comparison.
it.each<[string, ImplementacionFrostel, maximum: number, faults: string[], error: string]>([
  ['a missing amount', sheet(undefined, ['']), 4, [quotaMissing], ''],
  ['a deleted amount', sheet(null), 4, [quotaMissing], ''],
  [
    'a deleted amount with stickers',
    sheet(null, ['1']),
    4,
    [quotaMissing, materialsMissing],
    unequalMessage,
  ],
  ['an amount of 0', sheet(0), 4, [quotaMissing], ''],
  ['a negative amount', sheet(-2), 4, [quotaMissing], 'Número incorrecto'],
  ['an amount with decimals', sheet(1.5, ['1']), 4, [quotaMissing], 'Número incorrecto'],
  ['the maximum amount for a point of sale', sheet(4), 4, [], ''],
  [
    'an amount above the maximum for a point of sale',
    sheet(5),
    4,
    [quotaExceeded],
    'Superado máximo por PdV: 4',
  ],
  ['the whole available amount', sheet(5), 9, [], ''],
  [
    'an amount above the available one',
    sheet(6, ['1']),
    9,
    [quotaExceeded],
    'Superado cupo disponible: 5',
  ],
  ['an amount above both limits', sheet(9), 8, [quotaExceeded], 'Superado máximo por PdV: 8'],
  [
    'a promotional sheet with a maximum of 0',
    sheet(1),
    0,
    [quotaExceeded],
    'Superado máximo por PdV: 0',
  ],
  ['the required numbers of stickers and bottles', sheet(2, ['1', '1'], ['4', '']), 4, [], ''],
  ['too few stickers', sheet(2, ['1'], ['4']), 4, [materialsMissing], unequalMessage],
  ['too many bottles', sheet(2, ['2'], ['5']), 4, [materialsMissing], unequalMessage],
  ['stickers and bottles that are still being downloaded', sheet(2, []), 4, [materialsMissing], ''],
])(
  'Request for promotional material: reports the correct errors for %s',
  (_, item, maximum, faults, error) => {
    // All three flags are spelled out, so a fault that the row doesn't list must be false.
    expect(checkSheet(item, maximum)).toEqual({
      error,
      ...Object.fromEntries(
        [quotaMissing, quotaExceeded, materialsMissing].map((fault) => [
          fault,
          faults.includes(fault),
        ]),
      ),
    });
  },
);

it("Request for promotional material: a promotional sheet can't be removed if no sheet would remain, or only one that can't be sent alone", () => {
  // Both have equal contents but are separate objects, which matters because the sheet to remove
  // is found by identity.
  const [bar, poster] = [sheet(1), sheet(1)];
  const conditioned = sheet(1, [], [], { implementacionCondicionada: true });
  expect(removalErrorOf([bar], bar)).toContain('al menos una ficha');
  expect(removalErrorOf([bar, conditioned], bar)).toContain('condicionado');
  expect(removalErrorOf([bar, conditioned], conditioned)).toBe('');
  // With three selected sheets, the remaining ones aren't examined at all.
  expect(removalErrorOf([bar, conditioned, poster], bar)).toBe('');
});
