import { Material } from '../../models/material';
import { Implementacion, Promocion } from '../../models/trade-marketing';
import { setQuota } from '../../services/trade/complements';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { checkSheet, obstacleOfRemoval } from './request-checks';

const materials = (amounts: string[] = []) =>
  amounts.map((CupoSeleccionado) => new Material({ CupoSeleccionado }));

/** Returns a sheet with an available quota of 5, and two bottles for each unit. */
function sheet(quota?: number | null, stickers?: string[], bottles?: string[], more = {}) {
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
  setQuota(item, quota, new Promocion({ Velmo_fld_maximoUnidSecundario__c: 2 }));
  return item;
}

const none = 'faltaCupo';
const over = 'superadoCupo';
const missing = 'siFaltanMateriales';
const unequal = 'Cupo no coincide con los complementos';

it.each<[string, ImplementacionFrostel, maximum: number, faults: string[], error: string]>([
  ['no quota yet', sheet(undefined, ['']), 4, [none], ''],
  ['a deleted quota', sheet(null), 4, [none], ''],
  ['a deleted quota with stickers', sheet(null, ['1']), 4, [none, missing], unequal],
  ['a quota of 0', sheet(0), 4, [none], ''],
  ['a negative quota', sheet(-2), 4, [none], 'Número incorrecto'],
  ['a quota with decimals', sheet(1.5, ['1']), 4, [none], 'Número incorrecto'],
  ['the maximum quota', sheet(4), 4, [], ''],
  ['a quota above the maximum', sheet(5), 4, [over], 'Superado máximo por PdV: 4'],
  ['the available quota', sheet(5), 9, [], ''],
  ['a quota above the available one', sheet(6, ['1']), 9, [over], 'Superado cupo disponible: 5'],
  ['a quota above both limits', sheet(9), 8, [over], 'Superado máximo por PdV: 8'],
  ['a sheet with a maximum of 0', sheet(1), 0, [over], 'Superado máximo por PdV: 0'],
  ['complements that add up', sheet(2, ['1', '1'], ['4', '']), 4, [], ''],
  ['too few stickers', sheet(2, ['1'], ['4']), 4, [missing], unequal],
  ['too many bottles', sheet(2, ['2'], ['5']), 4, [missing], unequal],
  ['complements that are still being downloaded', sheet(2, []), 4, [missing], ''],
])(
  'Implementation request: reports the correct errors for %s',
  (_, item, maximum, faults, error) => {
    expect(checkSheet(item, maximum)).toEqual({
      error,
      ...Object.fromEntries([none, over, missing].map((fault) => [fault, faults.includes(fault)])),
    });
  },
);

it('Implementation request: refuses to remove the last sheet, or a sheet that the only other one depends on', () => {
  const [bar, poster] = [sheet(1), sheet(1)];
  const conditioned = sheet(1, [], [], { implementacionCondicionada: true });
  expect(obstacleOfRemoval([bar], bar)).toContain('al menos una ficha');
  expect(obstacleOfRemoval([bar, conditioned], bar)).toContain('condicionado');
  expect(obstacleOfRemoval([bar, conditioned], conditioned)).toBe('');
  expect(obstacleOfRemoval([bar, conditioned, poster], bar)).toBe('');
});
