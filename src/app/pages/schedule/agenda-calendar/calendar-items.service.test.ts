import { TestBed } from '@angular/core/testing';
import { developerNames } from '../../../constants/codes';
import { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { CalendarItemsService } from './calendar-items.service';

describe('Visits in the calendar', () => {
  beforeEach(() => {
    TestBed.inject(RecordTypeDataService).set(
      Object.keys(developerNames.event).map((DeveloperName) => ({
        Id: DeveloperName,
        DeveloperName,
        Name: 'Tipo',
      })),
    );
    TestBed.inject(AccountDataService).set([
      { Id: 'sol', Name: 'Bar Sol' },
      { Id: 'tajo', Name: 'Tajo' },
    ]);
  });

  function itemOf(type: string, fields: object = {}, profile = 'GCA') {
    TestBed.inject(ProfileDataService).myProfile = profile;
    const event = new Event({
      RecordTypeId: `Velmo_rt_${type}`,
      Subject: 'Visita',
      StartDateTime: '2027-03-29T07:00:00.000+0000',
      EndDateTime: '2027-03-29T07:40:00.000+0000',
      Velmo_fld_estado__c: '1',
      Velmo_fld_cuenta__c: 'sol',
      Velmo_fld_distribuidor__c: 'tajo',
      Velmo_fld_nombrePdv__c: 'Quiosco',
      Velmo_fld_descActOtros__c: 'Feria',
      ...fields,
    });
    return TestBed.inject(CalendarItemsService).mapEventsToCalendar([event])[0];
  }

  it.each([
    ['visitaPdv', {}, 'Bar Sol Visita'],
    ['visitaTelematica', {}, 'Bar Sol Visita'],
    ['visitaPdv', { Velmo_fld_cuenta__c: 'unknown' }, 'Visita'],
    ['visitaDistribuidor', {}, 'Tajo Visita'],
    ['reunionCierreConDistribuidor', { Velmo_fld_distribuidor__c: '' }, 'Visita'],
    ['visitaGenerica', {}, 'Quiosco Visita'],
    ['visitaGenerica', { Velmo_fld_nombrePdv__c: '' }, ' Visita'],
    ['actividadGenerica', {}, 'Feria'],
    ['oficinaZOLK', {}, 'Visita'],
    ['visitaPdv', { Subject: null }, 'Bar Sol Tipo'],
    ['actividadGenerica', { Subject: null, Velmo_fld_descActOtros__c: null }, 'Tipo'],
  ])('have the correct title: type %s with the fields %o is called "%s"', (type, fields, title) =>
    expect(itemOf(type, fields).title).toBe(title),
  );

  it.each([
    ['visitaPdv', '1', 'GCA', true, 'rgb(2,79,23)', '#ffffff'],
    ['visitaPdv', '3', 'GCA', false, 'rgb(129,167,139)', '#222222'],
    ['visitaTelematica', '1', 'GCA', true, 'rgb(199,199,84)', '#222222'],
    ['reunionDeEquipo', '1', 'GCA', false, 'rgb(248,149,20)', '#222222'],
    ['reunionDeEquipo', '1', 'GCC', true, 'rgb(248,149,20)', '#222222'],
    ['outlook', '1', 'GCA', true, '#878787', '#000000'],
  ])(
    'have the colour of their type and state, and can be moved only if the user may change them: type %s, state %s, profile %s',
    (type, state, profile, editable, color, contrastColor) =>
      expect(itemOf(type, { Velmo_fld_estado__c: state }, profile)).toMatchObject({
        editable,
        color,
        contrastColor,
      }),
  );
});
