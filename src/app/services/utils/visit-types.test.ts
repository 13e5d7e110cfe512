import { ActivityColors } from '../../constants/codes';
import { getColorByEvent, isVisitNoEditableByGCA } from './visit-types';

it('The colour of a visit depends on its type and on whether it is still planned', () => {
  const { light, dark } = ActivityColors.Velmo_rt_visitaPdv;
  expect(getColorByEvent('Velmo_rt_visitaPdv', '1')).toBe(dark);
  expect(getColorByEvent('Velmo_rt_visitaPdv', '3')).toBe(light);
  expect(getColorByEvent('Velmo_rt_outlook', '1')).toBe(ActivityColors.Default);
  expect(getColorByEvent('', '1')).toBe(ActivityColors.Default);
});

it('Sales managers can’t edit meetings that their area manager leads', () => {
  expect(isVisitNoEditableByGCA('Velmo_rt_reunionDeEquipo', true)).toBe(true);
  expect(isVisitNoEditableByGCA('Velmo_rt_visitaPdv', true)).toBe(false);
  expect(isVisitNoEditableByGCA('Velmo_rt_reunionDeEquipo', false)).toBe(false);
});
