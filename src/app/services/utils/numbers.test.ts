import {
  decimalAdjust0,
  decimalAdjust1,
  decimalAdjust2,
  fixNumber,
  fixNumberNumber,
  frenchNumber2,
  germanNumber2,
  germanNumber3,
  germanWhole,
  getTotalSum,
  isValidNumber,
  spanishNumber,
} from './numbers';

it.each([
  [decimalAdjust2, 1234.5, '1.234,50'],
  [decimalAdjust2, -1234.5, '-1.234,50'],
  [decimalAdjust2, '12345.678', '12.345,68'],
  [decimalAdjust2, 0.05, '0,05'],
  [decimalAdjust2, 7.001, '7'],
  [decimalAdjust2, null, '0'],
  [decimalAdjust2, 'barril', '0'],
  [decimalAdjust2, undefined, undefined],
  [decimalAdjust1, 1234.56, '1.234,6'],
  [decimalAdjust0, 1234.5, '1.235'],
  [decimalAdjust0, -1234.5, '-1.234'],
  [decimalAdjust0, -0.4, '0'],
  [fixNumber, 1234.5, '1234,5'],
  [fixNumber, 12345.5, '12.345,5'],
  [fixNumber, undefined, '0'],
  [spanishNumber, 1234.5678, '1234,568'],
  [spanishNumber, '12345.5', '12.345,5'],
  [spanishNumber, -0.0004, '0'],
  [spanishNumber, null, '0'],
  [germanNumber2, 1234.5, '1.234,5'],
  [germanNumber2, 1000, '1.000'],
  [germanNumber2, -0.456, '-0,46'],
  [germanNumber3, 1234.5678, '1.234,568'],
  [germanWhole, 1234.99, '1.234'],
  [germanWhole, 1234.999, '1.235'],
  [germanWhole, -1234.5, '-1.234'],
  [germanWhole, null, '0'],
  [frenchNumber2, 1234.5, '1\u202f234,50'],
  [frenchNumber2, '18.405', '18,41'],
  [frenchNumber2, 0, '0,00'],
  [frenchNumber2, '', ''],
  [fixNumberNumber, 2.999, 3],
  [fixNumberNumber, '2.994', 2],
  [fixNumberNumber, -1234.5, -1234],
  [fixNumberNumber, '', 0],
  [isValidNumber, '0', true],
  [isValidNumber, '12.5', true],
  [isValidNumber, 0, false],
  [isValidNumber, ' ', false],
  [isValidNumber, '12 cajas', false],
])('%o turns %o into %o', (rule: (value: string) => unknown, value, result) => {
  expect(rule(value as string)).toBe(result);
});

it('a row without a figure adds nothing to the sum', () => {
  const rows = [{ amount: 12.5 }, { amount: null }, {}, { amount: '1' }];
  expect(getTotalSum(rows, 'amount')).toBe(13.5);
});
