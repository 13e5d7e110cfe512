import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { addHours } from 'date-fns';
import { pending } from '../../../testing/pending';
import type { Event } from '../../models/event';
import { EventDataService } from '../data/event-data.service';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { Stores } from '../screen/stores';
import { VisitEditsService } from './visit-edits.service';

describe('Saving changes to a visit', () => {
  const org = useOrg();
  let edits: VisitEditsService;
  let visit: Event;

  beforeEach(async () => {
    await org.download();
    edits = TestBed.inject(VisitEditsService);
    visit = TestBed.inject(EventDataService)
      .getEvents()
      .find(({ Velmo_fld_estado__c }) => Velmo_fld_estado__c === '1')!;
  });

  const readVisit = async () => (await org.record('Event', visit.Id))!;
  const editedVisit = () => edits.visit(visit.Id)!;

  it("sends only fields that the user has changed, and keeps a colleague's changes to other fields", async () => {
    await org.client.steer({ changes: { Event: { Subject: 'Despacho' } } });
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo' });
    expect([editedVisit().Description, visit.Description]).toEqual(['Bar nuevo', '']);
    expect(await edits.save(visit.Id)).toBe(true);
    expect(await edits.save(visit.Id, { Velmo_fld_preventa__c: 'p1' })).toBe(true);
    const bodies = (await org.writes('PATCH')).map(({ body }) => body);
    expect(bodies).toEqual([{ Description: 'Bar nuevo' }, { Velmo_fld_preventa__c: 'p1' }]);
    expect(await readVisit()).toMatchObject({ Subject: 'Despacho' });
    expect(visit.Description).toBe('Bar nuevo');

    const { StartDateTime, EndDateTime } = visit;
    await edits.save(visit.Id);
    await edits.save(visit.Id, { StartDateTime, EndDateTime });
    expect(await org.writes('PATCH')).toHaveLength(2);
  });

  it("does not reschedule a visit that a colleague has finished, and shows the colleague's values instead", async () => {
    const colleagueChanges = {
      Velmo_fld_estado__c: '3',
      Velmo_fld_fechaHoraCierre__c: '2027-03-01',
      StartDateTime: '2027-03-01T08:00:00.000+0000',
      EndDateTime: '2027-03-01T08:40:00.000+0000',
    };
    await org.client.steer({ changes: { Event: colleagueChanges } });
    const EndDateTime = addHours(visit.EndDateTime, 1).toISOString();
    expect(await edits.save(visit.Id, { EndDateTime })).toBe(false);
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Esta actividad ya se había finalizado'),
    ]);
    expect(await org.writes()).toEqual([]);
    expect(visit).toMatchObject(colleagueChanges);
    expect(pending()).toEqual([]);
  });

  it("does not reschedule a visit if the org can't be asked whether the visit is still planned", async () => {
    await org.client.steer({ answers: [{ match: 'query', status: 500, times: 1 }] });
    const { StartDateTime } = visit;
    const [start, end] = ['2030-01-01T08:00:00.000Z', '2030-01-01T09:00:00.000Z'];
    expect(await edits.save(visit.Id, { StartDateTime: start, EndDateTime: end })).toBe(false);
    expect(org.shownMessages).toHaveLength(1);
    expect(await org.writes()).toEqual([]);
    expect(editedVisit().StartDateTime).toBe(StartDateTime);
  });

  it('if the org rejects a text, saves other changes and keeps the text as a draft', async () => {
    const text = 'Bar nuevo. '.repeat(30);
    edits.updateDraft(visit.Id, {
      Velmo_fld_preventaSegunGestor__c: text,
      Description: 'Bar nuevo',
    });
    expect(await edits.save(visit.Id)).toBe(false);
    expect(await readVisit()).toMatchObject({ Description: 'Bar nuevo' });
    const end = addHours(visit.EndDateTime, 1).toISOString();
    expect(await edits.save(visit.Id, { EndDateTime: end })).toBe(true);
    expect(editedVisit().Velmo_fld_preventaSegunGestor__c).toBe(text);
    expect(pending()).toHaveLength(1);
  });

  it("discards typed text and shows the colleague's report if a colleague has finished the visit", async () => {
    const report = { Velmo_fld_estado__c: '3', Description: 'Cerrado por reforma' };
    await org.client.steer({ changes: { Event: report } });
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo', Velmo_fld_comentario__c: 'Volver' });
    await edits.save(visit.Id);
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Esta actividad ya se había finalizado'),
    ]);
    expect(await org.writes()).toEqual([]);
    expect(editedVisit()).toMatchObject({ ...report, Velmo_fld_comentario__c: '' });
    expect(pending()).toEqual([]);
  });

  it('saves two moves in quick succession, but neither of them if a colleague has moved the visit in the meantime', async () => {
    const move = (day: number) =>
      edits.save(visit.Id, {
        StartDateTime: `2030-01-0${day}T08:00:00.000Z`,
        EndDateTime: `2030-01-0${day}T09:00:00.000Z`,
      });
    expect(await Promise.all([move(1), move(2)])).toEqual([true, true]);
    expect(await readVisit()).toMatchObject({ StartDateTime: '2030-01-02T08:00:00.000+0000' });

    const colleagueTimes = {
      StartDateTime: '2030-01-07T08:00:00.000+0000',
      EndDateTime: '2030-01-07T09:00:00.000+0000',
    };
    await org.client.steer({ changes: { Event: colleagueTimes } });
    expect(await Promise.all([move(3), move(4)])).toEqual([false, false]);
    expect(await readVisit()).toMatchObject(colleagueTimes);
    expect(editedVisit()).toMatchObject(colleagueTimes);
    expect(await move(4)).toBe(true);
  });

  it('leaves nothing pending if the org rejects new hours, and a colleague then moves the visit before the user tries again', async () => {
    const EndDateTime = addHours(visit.EndDateTime, 1).toISOString();
    await org.answer('PATCH', { status: 400, body: [] });
    expect(await edits.save(visit.Id, { EndDateTime })).toBe(false);
    expect(pending()).toHaveLength(1);
    const StartDateTime = '2020-01-07T08:00:00.000+0000';
    await org.client.steer({ answers: [], changes: { Event: { StartDateTime } } });
    expect(await edits.save(visit.Id, { EndDateTime })).toBe(false);
    expect(visit.StartDateTime).toBe(StartDateTime);
    expect(pending()).toEqual([]);
  });

  it('marks the field of a rejected text, but not of a rejected time, which is reset to its old value', async () => {
    const body = [{ message: 'No', fields: ['Description', 'EndDateTime'] }];
    await org.client.steer({ answers: [{ match: 'PATCH', status: 400, body }] });
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo' });
    await edits.save(visit.Id, { EndDateTime: '2030-01-01T09:00:00.000Z' });
    const { messages } = TestBed.inject(RefusedFieldsService);
    expect([...messages().keys()]).toEqual(['Description']);
  });

  it('after a failed save, keeps typed texts, but resets selected values such as the time', async () => {
    await org.answer('PATCH', failures['cut off']);
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo' });
    const { StartDateTime } = visit;
    const [start, end] = ['2030-01-01T08:00:00.000Z', '2030-01-01T09:00:00.000Z'];
    const picked = { StartDateTime: start, EndDateTime: end };
    const saved = edits.save(visit.Id, picked);
    expect(editedVisit()).toMatchObject(picked);
    expect(await saved).toBe(false);
    expect(editedVisit()).toMatchObject({ Description: 'Bar nuevo', StartDateTime });
    const isMarked = () => edits.isRejected(visit.Id, 'Description');
    expect(isMarked()).toBe(false);
    expect(await edits.save(visit.Id)).toBe(false);
    expect(isMarked()).toBe(true);
    const errorMessage = expect.stringContaining('Error en la peticion para guardar la visita');
    expect(org.shownMessages).toEqual([errorMessage, errorMessage]);

    await org.client.steer({ answers: [] });
    await edits.save(visit.Id);
    expect(await readVisit()).toMatchObject({ Description: 'Bar nuevo' });
    edits.updateDraft(visit.Id, { Description: 'Bar' });
    expect(isMarked()).toBe(false);
  });

  it('keeps text that is typed during a save, and discards it when another user signs in', async () => {
    edits.updateDraft(visit.Id, { Description: 'Bar' });
    const saved = edits.save(visit.Id);
    // The second call waits for the save in progress instead of sending the text again.
    await edits.save(visit.Id);
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo', Velmo_fld_comentario__c: 'Volver' });
    await saved;
    expect(await org.writes('PATCH')).toHaveLength(1);
    expect(editedVisit()).toMatchObject({
      Description: 'Bar nuevo',
      Velmo_fld_comentario__c: 'Volver',
    });

    const rows = [{ Id: visit.Id }];
    TestBed.inject(Stores).clearAll();
    TestBed.inject(EventDataService).set(rows);
    expect(editedVisit().Description).toBe('');
  });
});
