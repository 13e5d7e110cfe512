/*
 * Checks the duplicate rule and the totals of potential volumes against one shared list of lines.
 */
import { existCategory, getTipo, getTotalCompetencia } from './potential-lines';

const line = (tipo: string, jm: string, jm2 = '', litres: number | '' = 0) => ({
  KX_fld_tipo__c: tipo,
  KX_fld_jm__c: jm,
  KX_fld_jm2__c: jm2,
  KX_fld_volumen__c: litres,
});
/**
 * The last line has empty litres, which count as 0. The own total is therefore 10.5 + 0.25 + 0 =
 * 10.75, and the total of competitors is 7 + 1 = 8.
 */
const lines = [
  line('1', 'keg', '', 10.5),
  line('2', 'can', '', 0.25),
  line('3', 'ribera', '30 l', 7),
  line('9', 'montaraz', '50 l', 1),
  line('2', 'bottle', '', ''),
];

// The first two rows swap the types of the stored keg and can: for own products, a different type
// is still a duplicate.
it.each([
  ['2', 'keg', '', true],
  ['1', 'can', '', true],
  ['1', 'cask', '', false],
  ['3', 'ribera', '30 l', true],
  ['3', 'ribera', '50 l', false],
  ['3', 'montaraz', '30 l', false],
])(
  'Potential volumes: a volume of type "%s" for the product "%s %s" already exists: %s',
  (tipo, jm, jm2, exists) => {
    expect(existCategory(line(tipo, jm, jm2), lines)).toBe(exists);
  },
);

it('Potential volumes: products of the brewer and of competitors are added up separately', () => {
  expect(getTotalCompetencia(lines)).toEqual({ propios: 10.75, competencia: 8 });
  expect(['1', '2', '3', '9'].map(getTipo)).toEqual([
    'Paralelo',
    'Facturado por Distribuidor',
    'Competencia',
    'Competencia',
  ]);
});
