/*
 * Checks virtualVisitObstacle against one limit of 3 points of sale over a five-day period. The
 * expected result of a row is either undefined or the exact message for the user.
 */
import { virtualVisitObstacle } from './virtual-visit-limit';

const limit = {
  Velmo_fld_fechaInicio__c: '2024-05-06',
  Velmo_fld_fechaFin__c: '2024-05-10',
  Velmo_fld_numeroDePdv__c: 3,
};
/**
 * The text ends with the maximum, its only digit, so the row for a limit of 0 can derive its
 * message by replacing 3 with 0.
 */
const obstacleMessage =
  'Se ha superado el máximo de puntos de venta para realizar visitas virtuales: 3';

// Both end days count as inside the period. The row with limit 0 tells a real 0 from a missing
// limit: if 0 were treated as missing, the maximum would be Infinity and 1 would be allowed.
it.each([
  ['allows as many points of sale as the limit says', 3, '2024-05-07', limit, undefined],
  ['rejects one point of sale above the limit', 4, '2024-05-07', limit, obstacleMessage],
  ['allows any number on the day before the period', 4, '2024-05-05', limit, undefined],
  ['applies on the first day of the period', 4, '2024-05-06', limit, obstacleMessage],
  ['applies on the last day of the period', 4, '2024-05-10', limit, obstacleMessage],
  ['allows any number on the day after the period', 4, '2024-05-11', limit, undefined],
  ['allows any number if the org has no limit', 400, '2024-05-07', undefined, undefined],
  [
    'allows any number if the period has no last day',
    4,
    '2024-05-07',
    { ...limit, Velmo_fld_fechaFin__c: null },
    undefined,
  ],
  [
    'rejects the first point of sale if the limit is 0',
    1,
    '2024-05-07',
    { ...limit, Velmo_fld_numeroDePdv__c: 0 },
    obstacleMessage.replace('3', '0'),
  ],
])(
  'The limit on the number of points of sale with virtual visits %s',
  (_, count, today, orgLimit, obstacle) =>
    expect(virtualVisitObstacle(count, today, orgLimit)).toBe(obstacle),
);
