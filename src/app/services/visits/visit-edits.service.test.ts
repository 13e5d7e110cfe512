import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { addHours } from 'date-fns';
import { pending } from '../../../testing/pending';
import { EstadoVisita } from '../../constants/codes';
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
    await org.client.steer({
      changes: { Event: { Velmo_fld_estado__c: '3', Subject: 'Despacho' } },
    });
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo' });
    expect([editedVisit().Description, visit.Description]).toEqual(['Bar nuevo', '']);
    expect(await edits.save(visit.Id)).toBe(true);
    expect(await edits.save(visit.Id, { Velmo_fld_preventa__c: 'p1' })).toBe(true);
    const bodies = (await org.writes('PATCH')).map(({ body }) => body);
    expect(bodies).toEqual([{ Description: 'Bar nuevo' }, { Velmo_fld_preventa__c: 'p1' }]);
    expect(await readVisit()).toMatchObject({ Velmo_fld_estado__c: '3', Subject: 'Despacho' });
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

  it('if the org rejects a text, saves other changes, but does not finish the visit', async () => {
    const text = 'Bar nuevo. '.repeat(30);
    edits.updateDraft(visit.Id, {
      Velmo_fld_preventaSegunGestor__c: text,
      Description: 'Bar nuevo',
    });
    expect(await edits.save(visit.Id)).toBe(false);
    expect(await readVisit()).toMatchObject({ Description: 'Bar nuevo' });
    const end = addHours(visit.EndDateTime, 1).toISOString();
    expect(await edits.save(visit.Id, { EndDateTime: end })).toBe(true);
    expect(await edits.save(visit.Id, { Velmo_fld_estado__c: EstadoVisita.CERRADA })).toBe(false);
    expect(editedVisit().Velmo_fld_preventaSegunGestor__c).toBe(text);
    expect(pending()).toHaveLength(1);
    expect(await edits.save(visit.Id, { Velmo_fld_estado__c: EstadoVisita.NULA })).toBe(true);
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
