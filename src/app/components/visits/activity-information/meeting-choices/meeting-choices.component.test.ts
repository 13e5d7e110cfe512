import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../../testing/org';
import { componentsIn, render } from '../../../../../testing/screen';
import { Event } from '../../../../models/event';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { SelectMultipleInputComponent } from '../../../basics/inputs/select-multiple-input.component';
import { MeetingChoicesComponent } from './meeting-choices.component';

describe('Objectives and results of a meeting', () => {
  useOrg();

  it.each([
    ['the type fields of the visit', 'Velmo_rt_visitaGenerica', ['O2;O3', 'R2']],
    ['the record type of the visit if its type fields are empty', '', ['O1;O2', 'R1;R2']],
  ])('can be chosen from lists that depend on %s', async (_, type, expected) => {
    await TestBed.inject(PicklistsService).download('Event');
    TestBed.inject(RecordTypeDataService).set([
      { Id: 't', DeveloperName: 'Velmo_rt_reunionComercialDistribuidor' },
    ]);
    const eventSF = new Event({
      RecordTypeId: 't',
      Velmo_fld_estado__c: '1',
      Velmo_fld_tipoDeVisita__c: type,
      Velmo_fld_tipoDeVisita2__c: type,
    });
    const card = render(MeetingChoicesComponent, { eventSF });
    const fields = componentsIn(card, SelectMultipleInputComponent);
    const values = fields.map((field) => field.values().map(({ value }) => value));
    expect(values.map((entries) => entries.join(';'))).toEqual(expected);
  });
});
