import { virtualVisitObstacle } from './virtual-visit-limit';

const limit = {
  Velmo_fld_fechaInicio__c: '2024-05-06',
  Velmo_fld_fechaFin__c: '2024-05-10',
  Velmo_fld_numeroDePdv__c: 3,
};
const obstacleMessage =
  'Se ha superado el máximo de puntos de venta para realizar visitas virtuales: 3';

it.each([
  ['allows the last point of sale within the limit', 3, '2024-05-07', limit, undefined],
  ['rejects one more', 4, '2024-05-07', limit, obstacleMessage],
  ['allows one more on the day before the period', 4, '2024-05-05', limit, undefined],
  ['rejects one more on the first day of the period', 4, '2024-05-06', limit, obstacleMessage],
  ['rejects one more on the last day of the period', 4, '2024-05-10', limit, obstacleMessage],
  ['allows one more on the day after the period', 4, '2024-05-11', limit, undefined],
  ['allows any number if the org has no limit', 400, '2024-05-07', undefined, undefined],
  [
    'allows any number if the period has no last day',
    4,
    '2024-05-07',
    { ...limit, Velmo_fld_fechaFin__c: null },
    undefined,
  ],
  [
    'rejects the first if the limit is 0',
    1,
    '2024-05-07',
    { ...limit, Velmo_fld_numeroDePdv__c: 0 },
    obstacleMessage.replace('3', '0'),
  ],
])('Virtual visit limit: %s', (_, count, today, orgLimit, obstacle) =>
  expect(virtualVisitObstacle(count, today, orgLimit)).toBe(obstacle),
);
