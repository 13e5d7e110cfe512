import { Material } from '../../models/material';
import { Implementacion, Promocion } from '../../models/trade-marketing';
import { setQuota } from '../../services/trade/complements';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { checkSheet, obstacleOfRemoval } from './request-checks';

const materials = (amounts: string[] = []) =>
  amounts.map((CupoSeleccionado) => new Material({ CupoSeleccionado }));

/** 5 are left of it, and two bottles go with each. */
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
  ['less than nothing', sheet(-2), 4, [none], 'Número incorrecto'],
  ['half a unit', sheet(1.5, ['1']), 4, [none], 'Número incorrecto'],
  ['as many as one place may get', sheet(4), 4, [], ''],
  ['one more', sheet(5), 4, [over], 'Superado máximo por PdV: 4'],
  ['as many as are left', sheet(5), 9, [], ''],
  ['more than are left', sheet(6, ['1']), 9, [over], 'Superado cupo disponible: 5'],
  ['more than both', sheet(9), 8, [over], 'Superado máximo por PdV: 8'],
  ['a sheet that nobody may get', sheet(1), 0, [over], 'Superado máximo por PdV: 0'],
  ['complements that add up', sheet(2, ['1', '1'], ['4', '']), 4, [], ''],
  ['too few stickers', sheet(2, ['1'], ['4']), 4, [missing], unequal],
  ['too many bottles', sheet(2, ['2'], ['5']), 4, [missing], unequal],
  ['complements on their way', sheet(2, []), 4, [missing], ''],
])('%s', (_, item, maximum, faults, error) => {
  expect(checkSheet(item, maximum)).toEqual({
    error,
    ...Object.fromEntries([none, over, missing].map((fault) => [fault, faults.includes(fault)])),
  });
});

it('keeps the last sheet, and the one without which another cannot be sent', () => {
  const [bar, poster] = [sheet(1), sheet(1)];
  const conditioned = sheet(1, [], [], { implementacionCondicionada: true });
  expect(obstacleOfRemoval([bar], bar)).toContain('al menos una ficha');
  expect(obstacleOfRemoval([bar, conditioned], bar)).toContain('condicionado');
  expect(obstacleOfRemoval([bar, conditioned], conditioned)).toBe('');
  expect(obstacleOfRemoval([bar, conditioned, poster], bar)).toBe('');
});
