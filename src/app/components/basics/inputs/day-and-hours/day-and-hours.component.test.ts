import type { ComponentFixture } from '@angular/core/testing';
import { componentsIn, render, texts } from '../../../../../testing/screen';
import { DateInputComponent } from '../date-input/date-input.component';
import { DayAndHoursComponent } from './day-and-hours.component';

describe('Day and hours of a visit', () => {
  let fixture: ComponentFixture<DayAndHoursComponent>;

  /** Visit on a Friday from 10:00 to 10:40 in Madrid, where the time is one hour ahead of UTC. */
  const visit = {
    StartDateTime: '2027-01-08T09:00:00.000+0000',
    EndDateTime: '2027-01-08T09:40:00.000+0000',
  };

  beforeEach(() => void vi.stubEnv('TZ', 'Europe/Madrid'));
  afterEach(() => void vi.unstubAllEnvs());

  function open(inputs: Record<string, unknown> = {}): void {
    fixture = render(DayAndHoursComponent, { data: visit, ...inputs });
  }
  const fields = () => componentsIn(fixture, DateInputComponent);
  const shownValues = () => fields().map((field) => field.data());
  const warnings = () => texts(fixture, 'em');
  function pick(index: number, value: string): void {
    fields()[index].data.set(value);
    fixture.detectChanges();
  }
  const hours = () => Object.values(fixture.componentInstance.data());

  it('changes the day, the start and the end independently, and warns if they are invalid', () => {
    open();
    expect(shownValues()).toEqual(['2027-01-08', '10:00', '10:40']);
    pick(1, '11:05');
    expect(shownValues()).toEqual(['2027-01-08', '11:05', '10:40']);
    expect(warnings()).toEqual(['Hora de fin anterior a hora de inicio']);
    expect(fields()[2].min()).toBe('11:05');
    pick(2, '11:05');
    expect(warnings()).toEqual([]);
    pick(0, '2027-01-09');
    expect(warnings()).toEqual(['Fuera de horario comercial']);
    pick(0, '2027-07-09');
    expect(hours()).toEqual(['2027-07-09T09:05:00.000Z', '2027-07-09T09:05:00.000Z']);

    // If the org rejects a save, the screen passes the original hours to the component again.
    fixture.componentRef.setInput('data', { ...visit });
    fixture.detectChanges();
    expect(shownValues()).toEqual(['2027-01-08', '10:00', '10:40']);
  });

  it('sets the end to 40 minutes after the start when the user changes the start, and offers no earlier time for the end', () => {
    open({ length: 40 });
    expect(fields()[2].min()).toBe('00:00');
    pick(1, '09:00');
    pick(2, '10:30');
    pick(0, '2027-01-11');
    expect(shownValues()).toEqual(['2027-01-11', '09:00', '10:30']);
    expect(fields()[2].min()).toBe('09:40');
    pick(1, '23:20');
    expect(shownValues()[2]).toBe('00:00');
    expect(warnings()).toEqual(['Hora de fin anterior a hora de inicio']);
  });

  it('lets the user select the start before the day, and then keeps the start', () => {
    open({ data: { StartDateTime: '', EndDateTime: '' }, length: 20 });
    expect(warnings()).toEqual([]);
    fixture.componentRef.setInput('showsMissing', true);
    fixture.detectChanges();
    expect(warnings()).toEqual(Array(3).fill('Campo obligatorio'));
    pick(1, '09:00');
    expect(shownValues()).toEqual(['', '09:00', '09:20']);
    expect(hours()).toEqual(['', '']);
    pick(0, '2027-01-11');
    expect(hours()).toEqual(['2027-01-11T08:00:00.000Z', '2027-01-11T08:20:00.000Z']);
  });

  it('keeps the selected values if the screen passes the same hours in a new object', () => {
    open({ data: { StartDateTime: '', EndDateTime: '' } });
    const { data } = fixture.componentInstance;
    data.subscribe((hours) => fixture.componentRef.setInput('data', { ...hours }));
    ['2027-01-08', '10:00', '11:00'].forEach((value, index) => pick(index, value));
    expect(shownValues()).toEqual(['2027-01-08', '10:00', '11:00']);
    expect(hours()).toEqual(['2027-01-08T09:00:00.000Z', '2027-01-08T10:00:00.000Z']);
  });
});
