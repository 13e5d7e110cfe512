import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import type { Event } from '../../../models/event';
import { ActivityActionPlanDataService } from '../../data/activity-action-plan-data.service';
import { ActivityLongTextDataService } from '../../data/activity-long-text-data.service';
import { ActivityValoracionDataService } from '../../data/activity-valoracion-data.service';
import { EventDataService } from '../../data/event-data.service';
import { EventResultDataService } from '../../data/event-result-data.service';
import { PlanMesDataService } from '../../data/plan-mes-data.service';
import { PuntosDiaDataService } from '../../data/puntos-dia-data.service';
import { PuntosEspecificosDataService } from '../../data/puntos-especificos-data.service';
import { SavingService } from '../../saving/saving.service';
import { Stores } from '../../screen/stores';
import { isPlanned } from '../../utils/visit-types';
import { ObjetivoResultadoDataService } from '../objetivo-resultado-data.service';
import { VisitEditsService } from '../visit-edits.service';
import { VisitObjectivesService } from '../visit-objectives/visit-objectives.service';
import { OrgVisitService } from './org-visit.service';

describe('Check whether a visit has ended in the org', () => {
  const org = useOrg();
  let orgVisits: OrgVisitService;
  let visit: Event;

  beforeEach(async () => {
    await org.download();
    orgVisits = TestBed.inject(OrgVisitService);
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    visit = TestBed.inject(EventDataService)
      .getEvents()
      .find((event) => isPlanned(event) && objetivos.of(event).length)!;
  });

  it.each([
    ['finished', '3', 'Esta actividad ya se había finalizado'],
    ['annulled', '4', 'Esta actividad ya se había anulado'],
    ['deleted', undefined, 'La visita ya no existe'],
  ])(
    'tells the user once and leaves nothing pending if a colleague has %s the visit',
    async (_, Velmo_fld_estado__c, message) => {
      const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
      const objectives = TestBed.inject(VisitObjectivesService);
      const [objective] = objetivos.of(visit);
      objectives.updateResultDraft(objective, { Velmo_fld_resultado__c: '181' });
      TestBed.inject(VisitEditsService).updateDraft(visit.Id, { Description: 'Bar nuevo' });
      const others = (await org.client.records('Event')).filter(({ Id }) => Id !== visit.Id);
      await org.client.steer(
        Velmo_fld_estado__c
          ? { changes: { Event: { Velmo_fld_estado__c } } }
          : { records: { Event: others } },
      );
      const save = () => objectives.saveResult(visit, objective, {});
      await Promise.all([save(), orgVisits.hasEndedElsewhere(visit.Id), save()]);
      expect(org.shownMessages).toEqual([expect.stringContaining(message)]);
      // A panel or dialog may still be open after the message.
      expect(await orgVisits.hasEndedElsewhere(visit.Id)).toBe(true);
      expect(await org.writes()).toEqual([]);
      expect(resultados.ofObjective(objective.Id)).toEqual([]);
      expect(pending()).toEqual([]);
    },
  );

  it('regards the visit as open if the org does not respond, except for changes that must not be sent then', async () => {
    await org.answer('FROM Event', { drop: true });
    expect(await orgVisits.hasEndedElsewhere(visit.Id)).toBe(false);
    expect(org.shownMessages).toEqual([]);
    expect(await orgVisits.findOpen(visit.Id, 'mover la visita')).toBeUndefined();
    expect(org.shownMessages).toEqual([expect.stringContaining('mover la visita')]);
  });

  it("shows a colleague's report, even if the user has tried to finish the visit before and the org has not saved that", async () => {
    const events = TestBed.inject(EventDataService);
    await org.answer('PATCH', { status: 503 });
    const finished = { Velmo_fld_estado__c: '3' };
    await TestBed.inject(SavingService).update(events, visit, finished, 'finalizar la visita');
    const report = { ...finished, Description: 'Cerrado por reforma' };
    await org.client.steer({ answers: [], changes: { Event: report } });
    expect(await orgVisits.hasEndedElsewhere(visit.Id)).toBe(true);
    expect(visit).toMatchObject(report);
  });

  it('shows what a colleague has recorded about the visit before finishing it', async () => {
    const stores = [
      TestBed.inject(ActivityActionPlanDataService),
      TestBed.inject(ActivityLongTextDataService),
      TestBed.inject(ActivityValoracionDataService),
      TestBed.inject(EventResultDataService),
      TestBed.inject(PlanMesDataService),
      TestBed.inject(PuntosDiaDataService),
      TestBed.inject(PuntosEspecificosDataService),
    ];
    const recordsOf = (Id: string) => stores.map((store) => store.ofVisit(Id).length);
    const records = stores.map(({ apiName }) => [apiName, [{ Name: visit.Id }]]);
    await org.client.steer({
      records: Object.fromEntries(records),
      changes: { Event: { Velmo_fld_estado__c: '3' } },
    });
    expect(await orgVisits.hasEndedElsewhere(visit.Id)).toBe(true);
    await vi.waitFor(() => expect(recordsOf(visit.Id)).toEqual(stores.map(() => 1)));
  });

  it('lets the sign-out wait until the text that is being checked is saved', async () => {
    const edits = TestBed.inject(VisitEditsService);
    await org.answer('FROM Event', { delay: 500 });
    edits.updateDraft(visit.Id, { Description: 'Bar nuevo' });
    void edits.save(visit.Id);
    await TestBed.inject(Stores).waitForSaves();
    expect(await org.record('Event', visit.Id)).toMatchObject({ Description: 'Bar nuevo' });
  });

  it("regards the visit as open if the user's own request has finished it, but its response was lost", async () => {
    await org.client.steer({
      answers: [
        { match: 'PATCH', lose: true, times: 1 },
        { match: 'query', drop: true, times: 1 },
      ],
    });
    const finish = () =>
      TestBed.inject(SavingService).update(
        TestBed.inject(EventDataService),
        visit,
        { Velmo_fld_estado__c: '3' },
        'finalizar la visita',
      );
    expect(await finish()).toBe(false);
    expect(await orgVisits.hasEndedElsewhere(visit.Id)).toBe(false);
    expect(await finish()).toBe(true);
  });
});
