import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { componentsIn, field } from '../../../../testing/screen';
import { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { TodayService } from '../../../services/screen/today.service';
import { DateInputComponent } from '../../basics/inputs/date-input/date-input.component';
import { ActivityGeneralInfoComponent } from './activity-general-info.component';

describe('Information card of an activity', () => {
  let fixture: ComponentFixture<ActivityGeneralInfoComponent>;
  const saved: Partial<Event>[] = [];

  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.useFakeTimers({ now: new Date('2027-03-17T12:00'), toFake: ['Date'] });
    saved.length = 0;
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  function open(type = 'Velmo_rt_oficinaZOLK', changes: Partial<Event> = {}): void {
    TestBed.inject(RecordTypeDataService).set([{ Id: 't', DeveloperName: type, Name: type }]);
    const eventSF = new Event({
      RecordTypeId: 't',
      Velmo_fld_estado__c: '1',
      StartDateTime: '2027-03-17T08:00:00.000+0000',
      EndDateTime: '2027-03-17T09:00:00.000+0000',
      ...changes,
    });
    fixture = TestBed.createComponent(ActivityGeneralInfoComponent);
    fixture.componentInstance.onSaveEmit.subscribe((picked) => saved.push(picked));
    fixture.componentRef.setInput('eventSF', eventSF);
    fixture.detectChanges();
  }
  const fields = () => componentsIn(fixture, DateInputComponent);
  function pick(index: number, value: string): void {
    fields()[index].data.set(value);
    fixture.detectChanges();
  }

  const meeting = 'Velmo_rt_reunionDeEquipo';
  it.each([
    ['an activity earlier today', 'GCA', undefined, {}, false],
    ["yesterday's activity", 'GCA', undefined, { StartDateTime: '2027-03-16T22:59:00.000Z' }, true],
    ['a closed activity', 'GCA', undefined, { Velmo_fld_estado__c: '3' }, true],
    ['a team meeting', 'GCA', meeting, {}, true],
    ['a team meeting', 'AM', meeting, {}, false],
    ['an Outlook event', 'AM', 'Velmo_rt_outlook', {}, true],
  ])(
    'makes the day and hours of %s read-only for the profile %s: $4',
    (_, profile, type, changes, isReadOnly) => {
      TestBed.inject(ProfileDataService).myProfile = profile;
      open(type, changes);
      expect(fields().map((field) => field.disabled())).toEqual(Array(3).fill(isReadOnly));
    },
  );

  it('makes the day and hours read-only on the next day if the page stays open overnight', () => {
    open('Velmo_rt_reunionComercialDistribuidor');
    vi.setSystemTime('2027-03-18T08:00:00+01:00');
    TestBed.inject(TodayService).refresh();
    fixture.detectChanges();
    expect(fields().map((field) => field.disabled())).toEqual([true, true, true]);
  });

  it('lets the user correct invalid hours on the next day', () => {
    open();
    pick(1, '10:30');
    vi.setSystemTime('2027-03-18T08:00:00+01:00');
    TestBed.inject(TodayService).refresh();
    fixture.detectChanges();
    expect(fields().map((field) => field.disabled())).toEqual([false, false, false]);
    pick(2, '11:00');
    expect(saved).toHaveLength(1);
    expect(fields().map((field) => field.disabled())).toEqual([true, true, true]);
  });

  it.each([
    [meeting, { 'Participantes añadidos a la reunión': 'Luis; Marta; ' }],
    ['Velmo_rt_despachoAMGCA', { Responsable: 'Ana', 'Gestor Comercial': 'Luis' }],
    ['Velmo_rt_salidaDeAcompanamientoAMGCA', { Responsable: 'Ana', 'Gestor Comercial': 'Luis' }],
    ['Velmo_rt_reunionCierreConDistribuidor', { Distribuidor: 'Tajo' }],
    ['Velmo_rt_reunionComercialDistribuidor', { Distribuidor: 'Tajo' }],
    ['Velmo_rt_visitaDistribuidor', { Distribuidor: 'Tajo' }],
    ['Velmo_rt_outlook', { Asunto: 'Comida' }],
  ])(
    'shows the people, the distributor or the subject of an activity of type %s',
    (type, values) => {
      const users = TestBed.inject(UserDataService);
      users.set(['Ana', 'Luis', 'Marta'].map((Name) => ({ Id: Name, Name, FirstName: Name })));
      users.userId = 'Ana';
      TestBed.inject(AccountDataService).set([{ Id: 'tajo', Name: 'Tajo' }]);
      open(type, {
        Subject: 'Comida',
        Velmo_fld_cuenta__c: 'tajo',
        Velmo_fld_gestorComercial__c: 'Luis',
        Velmo_fld_participantes__c: 'Luis;Marta',
      });
      const captions = Object.keys(values);
      const shownValues = captions.map((caption) => [caption, field(fixture, caption)?.value]);
      expect(Object.fromEntries(shownValues)).toEqual(values);
    },
  );

  it('keeps the hours if the user picks another day, and rejects weekends', () => {
    open();
    pick(0, '2027-03-20');
    expect(saved).toEqual([]);
    expect(fixture.nativeElement.textContent).toContain('Fuera de horario comercial');
    // On 29 March, daylight saving time has started, so the same local hours are an hour earlier in UTC.
    pick(0, '2027-03-29');
    expect(saved).toEqual([
      { StartDateTime: '2027-03-29T07:00:00.000Z', EndDateTime: '2027-03-29T08:00:00.000Z' },
    ]);
  });

  it('saves the hours only if the end is after the start', () => {
    open();
    pick(1, '10:30');
    expect(saved).toEqual([]);
    pick(2, '11:00');
    expect(saved).toEqual([
      { StartDateTime: '2027-03-17T09:30:00.000Z', EndDateTime: '2027-03-17T10:00:00.000Z' },
    ]);
  });
});
