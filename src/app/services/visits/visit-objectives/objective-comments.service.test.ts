/*
 * Follows a comment on an objective from typed draft to stored field, against the test org. Each
 * test types a draft with updateDraft and calls save. The tests then look at the requests, at the
 * field of the objective, which changes only once the org has accepted the text, and at the result
 * of of(), which prefers the draft.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import type { Objetivo } from '../../../models/objectives';
import { ObjetivoStore } from '../../data/goal-stores';
import { Stores } from '../../screen/stores';
import { isPlanned } from '../../utils/visit-types';
import { ObjectiveCommentsService } from './objective-comments.service';

describe('Comment of an objective', () => {
  const org = useOrg();
  let comments: ObjectiveCommentsService;
  let objective: Objetivo;

  beforeEach(async () => {
    await org.download();
    comments = TestBed.inject(ObjectiveCommentsService);
    const objectives = TestBed.inject(ObjetivoStore);
    // This is the store's own record, so the tests can read the saved comment from it. Its visit
    // must be planned.
    objective = objectives.list().find((one) => isPlanned(objectives.visitOf(one)!))!;
  });

  const sent = async () => (await org.writes('PATCH')).map(({ body }) => body);

  it('is sent only once and without other fields, even if it is saved several times', async () => {
    comments.updateDraft(objective, 'Antes de las once');
    expect(await Promise.all([comments.save(objective), comments.save(objective)])).toEqual([
      true,
      true,
    ]);
    // This third call starts after the others have finished, and still adds no request to the
    // single PATCH expected below.
    expect(await comments.save(objective)).toBe(true);
    expect(await sent()).toEqual([{ Velmo_fld_comentarioObjetivo__c: 'Antes de las once' }]);
    expect(objective.Velmo_fld_comentarioObjetivo__c).toBe('Antes de las once');
  });

  it('remains a draft if the org rejects it, while the objective keeps its previous comment', async () => {
    const previousComment = objective.Velmo_fld_comentarioObjetivo__c;
    await org.answer('PATCH', failures['refused by status']);
    comments.updateDraft(objective, 'Antes de las once');
    expect(await comments.save(objective)).toBe(false);
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Error en la peticion para guardar el comentario'),
    ]);
    expect(objective.Velmo_fld_comentarioObjetivo__c).toBe(previousComment);
    expect(comments.of(objective)).toBe('Antes de las once');

    // Removes the refusal set above. The draft isn't typed again, so the retry must send the text
    // that was kept.
    await org.client.steer({ answers: [] });
    expect(await comments.save(objective)).toBe(true);
    expect(objective.Velmo_fld_comentarioObjetivo__c).toBe('Antes de las once');
  });

  it('keeps text that is typed during a save, and discards it when another user signs in', async () => {
    comments.updateDraft(objective, 'Antes');
    // Not awaited, so that the next line changes the draft while the save is still running.
    const saved = comments.save(objective);
    comments.updateDraft(objective, 'Antes de las once');
    await saved;
    expect(comments.of(objective)).toBe('Antes de las once');

    // Clearing drops the later draft and reveals the stored comment, which shows that the save
    // sent only the earlier text.
    TestBed.inject(Stores).clearAll();
    expect(comments.of(objective)).toBe('Antes');
  });
});
