/*
 * Checks that saveResult sends nothing until it knows the front of the point of sale. The shared
 * setup signs in, picks a visit and types a result, then makes a segmentation query fail during a
 * second download. The tests call save afterwards and compare the messages and the writes that
 * reach the org, first with the query failing or held back, then with it answered.
 */
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { useOrg } from '../../../../testing/org';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import { EventDataService } from '../../data/event-data.service';
import { DownloadsService } from '../../org/downloads.service';
import { isPlanned } from '../../utils/visit-types';
import { ObjetivoResultadoDataService } from '../objetivo-resultado-data.service';
import { VisitObjectivesService } from './visit-objectives.service';

describe('New result for a point of sale that has left the perimeter', () => {
  const org = useOrg();
  const ownSegmentation = 'KX_obj_segmentacion__c WHERE KX_fld_pdv__c IN';
  let visit: Event;
  let objective: Objetivo;

  // Reads visit and objective only when called, because signInWithout assigns them. The empty
  // figures leave the typed "181" in place.
  const save = () => TestBed.inject(VisitObjectivesService).saveResult(visit, objective, {});

  /** Signs in again after the point of sale has left the perimeter. The query with this text fails. */
  async function signInWithout(query: string): Promise<void> {
    const [, luis] = demoUsers;
    await org.signIn(luis);
    await org.download();
    const objectives = TestBed.inject(VisitObjectivesService);
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    // The visit is chosen while its front is still known, that is, before the query is made to
    // fail. It also needs an objective to attach the result to.
    visit = TestBed.inject(EventDataService)
      .getEvents()
      .find(
        (event) =>
          isPlanned(event) && objectives.outletFrontOf(event) && objetivos.of(event).length,
      )!;
    [objective] = objetivos.of(visit);
    objectives.updateResultDraft(objective, { Velmo_fld_resultado__c: '181' });
    // The front changes after the first download, so a result with "CR" proves that the front was
    // downloaded again for the save.
    await org.client.steer({ changes: { KX_obj_segmentacion__c: { KX_fld_frente__c: 'CR' } } });
    await org.answer(query, { drop: true });
    await org.download();
  }

  // The first text matches every query that mentions the segmentations, the second only those that
  // filter by point of sale.
  it.each([
    ['any segmentation', 'KX_obj_segmentacion__c'],
    ['this segmentation', ownSegmentation],
  ])('is only sent with its front, even if the sign-in could not download %s', async (_, query) => {
    await signInWithout(query);
    expect(await save()).toBe(false);
    expect(org.shownMessages).toHaveLength(1);
    // Not even the objective is written, because saveResult gets the front before it sends
    // anything.
    expect(await org.writes()).toEqual([]);

    await org.client.steer({ answers: [] });
    expect(await save()).toBe(true);
    const results = await org.client.records('Velmo_obj_resultados__c');
    expect(results.at(-1)).toMatchObject({ Name: visit.Id, Velmo_fld_frente__c: 'CR' });
  });

  it('is not sent if a colleague finishes the visit while the front is being downloaded', async () => {
    await signInWithout(ownSegmentation);
    const downloads = TestBed.inject(DownloadsService);
    // Waits until the sign-in has settled, so that its requests aren't mistaken for those of the
    // save.
    await vi.waitFor(() => expect(downloads.missing()).toEqual(['relatedAccounts']));
    await org.client.clearRequests();
    await org.answer(ownSegmentation, { hold: true });
    const saving = save();
    // Once a request is seen, the save is waiting for the held query, and the visit can change in
    // the org meanwhile.
    await vi.waitFor(async () => expect(await org.client.requests()).not.toEqual([]));
    await org.client.steer({ changes: { Event: { Velmo_fld_estado__c: '3' } } });
    await org.client.release();
    // saveResult asks whether the visit has ended only after it has the front, so it notices the
    // change and stops before writing.
    await saving;
    expect(org.shownMessages).toEqual([expect.stringContaining('ya se había finalizado')]);
    expect(await org.writes()).toEqual([]);
  });
});
