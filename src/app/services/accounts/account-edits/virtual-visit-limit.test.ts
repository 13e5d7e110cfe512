import { virtualVisitObstacle } from './virtual-visit-limit';

const limit = {
  Velmo_fld_fechaInicio__c: '2024-05-06',
  Velmo_fld_fechaFin__c: '2024-05-10',
  Velmo_fld_numeroDePdv__c: 3,
};
const refused = 'Se ha superado el máximo de puntos de venta para realizar visitas virtuales: 3';

it.each([
  ['the last one within the limit', 3, '2024-05-07', limit, undefined],
  ['one more', 4, '2024-05-07', limit, refused],
  ['one more, the day before the first', 4, '2024-05-05', limit, undefined],
  ['one more, on the first day', 4, '2024-05-06', limit, refused],
  ['one more, on the last day', 4, '2024-05-10', limit, refused],
  ['one more, the day after the last', 4, '2024-05-11', limit, undefined],
  ['any without a limit', 400, '2024-05-07', undefined, undefined],
  ['any without a last day', 4, '2024-05-07', { ...limit, Velmo_fld_fechaFin__c: null }, undefined],
  [
    'the first where none may be',
    1,
    '2024-05-07',
    { ...limit, Velmo_fld_numeroDePdv__c: 0 },
    refused.replace('3', '0'),
  ],
])('a virtual visit for %s', (_, count, today, held, obstacle) =>
  expect(virtualVisitObstacle(count, today, held)).toBe(obstacle),
);
