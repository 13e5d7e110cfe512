import { offeredModules, type ModuloPromocional, type ModuloSKU } from './modules';

const module = (Id: string, code: string, start: string) =>
  ({ Id, Lum_fld_ZolkCode__c: code, Lum_fld_FechaInicio__c: start }) as ModuloPromocional;
const sku = (Id: string, moduleId: string, Name: string) =>
  ({ Id, Lum_fld_ModuloPromocional__c: moduleId, RecordType: { Name } }) as ModuloSKU;

it('Promotional modules (packages of products with a discount) are sorted by code and start date, and list their free products separately', () => {
  const sortedModules = offeredModules(
    [
      module('late', 'M-2', '2026-05-01'),
      module('early', 'M-2', '2026-03-01'),
      module('unfinished', 'M-1', '2026-01-01'),
      module('first', 'M-1', '2026-06-01'),
    ],
    [
      sku('a', 'early', 'Vendes'),
      sku('b', 'early', 'Regalas'),
      sku('c', 'late', 'Vendes'),
      sku('d', 'first', 'Vendes'),
      sku('e', 'early', 'Vendes'),
    ],
  );
  expect(sortedModules.map(({ module: { Id } }) => Id)).toEqual(['first', 'early', 'late']);
  expect(sortedModules[1].lists.map(({ skus }) => skus.map(({ Id }) => Id).join())).toEqual([
    'a,b,e',
    'b',
  ]);
});
