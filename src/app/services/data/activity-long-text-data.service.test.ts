import { TestBed } from '@angular/core/testing';
import { EventDataService } from './event-data.service';
import { ActivityLongTextDataService } from './activity-long-text-data.service';

it('Store of the visit text "Otros temas a tratar": finds the text of a visit, and shows the subject of the visit in the list of pending changes', () => {
  TestBed.inject(EventDataService).setEvents([{ Id: 'v1', Subject: 'Despacho' }]);
  const store = TestBed.inject(ActivityLongTextDataService);
  const topics = Object.assign(store.createActivityLongTextObject(), { Name: 'v1' });
  expect(store.getActivityLongTextByEventId('v1')).toBeUndefined();

  store.noteCreated(topics);
  store.noteUpdated(topics, { Otros_Temas_a_Tratar__c: 'Terraza' });
  expect(store.getActivityLongTextByEventId('v1')).toBe(topics);
  store.noteRefused(topics, 'update');
  expect(store.getRecordsToSync()).toMatchObject([{ name: 'Despacho', operation: 'Modificar' }]);
});
