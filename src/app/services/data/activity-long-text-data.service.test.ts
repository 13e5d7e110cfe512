import { TestBed } from '@angular/core/testing';
import { EventDataService } from './event-data.service';
import { ActivityLongTextDataService } from './activity-long-text-data.service';

it('takes a new text with its first change, and lists it under the subject of its visit', () => {
  TestBed.inject(EventDataService).setEvents([{ Id: 'v1', Subject: 'Despacho' }]);
  const store = TestBed.inject(ActivityLongTextDataService);
  const topics = Object.assign(store.createActivityLongTextObject(), { Name: 'v1' });
  expect(store.getActivityLongTextByEventId('v1')).toBeUndefined();

  for (const text of ['Ter', 'Terraza']) {
    topics.Otros_Temas_a_Tratar__c = text;
    store.modifyActivityLongText(topics);
  }
  expect(store.getActivityLongTextByEventId('v1')).toBe(topics);
  expect(store.getRecordsToSync()).toMatchObject([{ name: 'Despacho', operation: 'Crear' }]);
});
