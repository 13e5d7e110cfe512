import { noFiltros } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { filtrarUnidades } from './unidades';

const row = (name: string, codigoPdv: string, envaseProducto: string, mesLiquidacion: string) => ({
  name,
  codigoPdv,
  envaseProducto,
  mesLiquidacion,
});
const rows = [
  row('a', '1', 'Barril', '03'),
  row('b', '10', 'Latas', '01'),
  row('c', '1', 'Latas', '12'),
  row('d', '1', 'Barril', '01'),
  row('e', '10', 'Barril', '03'),
];

it.each([
  [{}, 'abcde'],
  [{ pdv: '1' }, 'acd'],
  [{ envase: 'Latas' }, 'bc'],
  [{ meses: ['03', '01'] }, 'bdae'],
  [{ meses: ['12', '03'], pdv: '1', envase: 'Barril' }, 'a'],
  [{ meses: ['02'] }, ''],
])('%o leaves the rows "%s"', (filtros, names) => {
  const found = filtrarUnidades(rows, { ...noFiltros, ...filtros });
  expect(found.map(({ name }) => name).join('')).toBe(names);
});
