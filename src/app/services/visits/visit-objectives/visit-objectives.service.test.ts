import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { useOrg } from '../../../../testing/org';
import { EventDataService } from '../../data/event-data.service';
import { isPlanned } from '../../utils/visit-types';
import { ObjetivoResultadoDataService } from '../objetivo-resultado-data.service';
import { VisitObjectivesService } from './visit-objectives.service';

describe('New result of a visit', () => {
  const org = useOrg();

  it.each([
    ['the segmentations', 'KX_obj_segmentacion__c'],
    ['only its own segmentation', 'KX_obj_segmentacion__c WHERE KX_fld_pdv__c IN'],
  ])(
    'is only sent with the front of the point of sale, even if that has left the perimeter and the sign-in could not download %s',
    async (_, query) => {
      const [, luis] = demoUsers;
      await org.signIn(luis);
      await org.download();
      const objectives = TestBed.inject(VisitObjectivesService);
      const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
      const visit = TestBed.inject(EventDataService)
        .getEvents()
        .find(
          (event) =>
            isPlanned(event) && objectives.outletFrontOf(event) && objetivos.of(event).length,
        )!;
      const [objective] = objetivos.of(visit);
      await org.client.steer({ changes: { KX_obj_segmentacion__c: { KX_fld_frente__c: 'CR' } } });
      await org.answer(query, { drop: true });
      await org.download();

      objectives.updateResultDraft(objective, { Velmo_fld_resultado__c: '181' });
      expect(await objectives.saveResult(visit, objective, {})).toBe(false);
      expect(org.shownMessages).toHaveLength(1);
      expect(await org.writes()).toEqual([]);

      await org.client.steer({ answers: [] });
      expect(await objectives.saveResult(visit, objective, {})).toBe(true);
      const results = await org.client.records('Velmo_obj_resultados__c');
      expect(results.at(-1)).toMatchObject({ Name: visit.Id, Velmo_fld_frente__c: 'CR' });
    },
  );
});
