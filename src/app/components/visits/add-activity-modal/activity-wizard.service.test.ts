import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService, type Inputs } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import type { PlanningScreenName } from '../../../services/visits/planning-screens';
import { CustomPopoverComponent } from '../../basics/custom-popover/custom-popover.component';
import { ActivityWizardService } from './activity-wizard.service';
import { AddActivityModalComponent } from './add-activity-modal.component';

describe('Planning a visit', () => {
  const org = useOrg();
  let outlet: string;
  let visit: Event;
  const opened: unknown[] = [];

  beforeEach(async () => {
    await org.download();
    const alertas = TestBed.inject(AlertasDataService);
    outlet = alertas
      .getAlertas()
      .map(({ Velmo_fld_pdv__c }) => Velmo_fld_pdv__c)
      .find((pdv) => alertas.dameAlertasAutomaticasPorPdv(pdv).length)!;
    TestBed.inject(SegmentacionDataService).getSegmentacionByPdv(outlet).KX_fld_ejecucion__c = 'EC';
    Object.assign(account(), {
      KX_fld_isRecurrencyPlanned__c: false,
      Velmo_fld_habilitadoParaTelematicas__c: true,
    });
    visit = TestBed.inject(EventDataService).createEventObject();
    Object.assign(visit, { Velmo_fld_cuenta__c: outlet, Velmo_fld_estado__c: '1' });

    // The simulated user fills in the wizard at once. When the wizard lists alerts, the simulated user
    // selects none.
    opened.length = 0;
    const openModal = async (modal: unknown, inputs: Inputs<AddActivityModalComponent>) => {
      opened.push(modal);
      if (modal !== AddActivityModalComponent) return [];
      await inputs.save!(visit, []);
      return undefined;
    };
    Object.assign(TestBed.inject(NotificationsService), { openModal });
  });

  const account = () => TestBed.inject(AccountDataService).getAccountById(outlet)!;
  const plan = (screen: PlanningScreenName) =>
    org.completed(TestBed.inject(ActivityWizardService).planFor(account(), screen));

  it.each<[PlanningScreenName, string, { asksForAlerts: boolean; isMarked: boolean }]>([
    ['home', 'Velmo_rt_visitaPdv', { asksForAlerts: true, isMarked: true }],
    ['agenda', 'Velmo_rt_visitaPdv', { asksForAlerts: true, isMarked: true }],
    ['visit', 'Velmo_rt_visitaPdv', { asksForAlerts: false, isMarked: false }],
    ['visit', 'Velmo_rt_visitaTelematica', { asksForAlerts: false, isMarked: false }],
    ['accountOverview', 'Velmo_rt_visitaPromotorBH', { asksForAlerts: true, isMarked: false }],
    ['accountVisits', 'Velmo_rt_visitaPdv', { asksForAlerts: false, isMarked: true }],
    ['accountVisits', 'Velmo_rt_visitaPromotorBH', { asksForAlerts: false, isMarked: false }],
    ['pastVisit', 'Velmo_rt_visitaPdv', { asksForAlerts: true, isMarked: true }],
  ])(
    'from the page "%s" with the type %s asks about alerts and marks the point of sale as planned: %j',
    async (screen, type, { asksForAlerts, isMarked }) => {
      const recordTypes = TestBed.inject(RecordTypeDataService);
      visit.RecordTypeId = recordTypes.getRecordTypeByDeveloperName(type, 'Event')!.Id!;
      expect(await plan(screen)).toMatchObject({ visit });
      expect(opened.includes(CustomPopoverComponent)).toBe(asksForAlerts);
      expect(await org.record('Account', outlet)).toMatchObject({
        KX_fld_isRecurrencyPlanned__c: isMarked,
      });
      expect(account()).toMatchObject({
        KX_fld_isRecurrencyPlanned__c: isMarked,
        Velmo_fld_habilitadoParaTelematicas__c: type !== 'Velmo_rt_visitaTelematica',
      });
    },
  );

  it('sends only the fields that the wizard or the user has filled in', async () => {
    visit.Description = 'Llevar la carta';
    await plan('accountVisits');
    const [{ body }] = await org.writes('POST');
    expect(Object.keys(body as object).sort()).toEqual([
      'Description',
      'EndDateTime',
      'OwnerId',
      'RecordTypeId',
      'StartDateTime',
      'Subject',
      'Velmo_fld_cuenta__c',
      'Velmo_fld_distribuidor__c',
      'Velmo_fld_estado__c',
      'Velmo_fld_idVelmo__c',
    ]);
  });

  it.each<[PlanningScreenName, 'KX_rt_pdv' | 'KX_rt_distribuidor', boolean]>([
    ['visit', 'KX_rt_pdv', false],
    ['accountOverview', 'KX_rt_distribuidor', false],
    ['accountVisits', 'KX_rt_pdv', false],
    ['accountVisits', 'KX_rt_distribuidor', true],
    ['pastVisit', 'KX_rt_distribuidor', true],
  ])(
    'from the page "%s" is possible for an account of type %s that is marked for closing: %s',
    async (screen, type, isAllowed) => {
      const recordTypes = TestBed.inject(RecordTypeDataService);
      Object.assign(account(), {
        KX_fld_bloqueado__c: true,
        RecordTypeId: recordTypes.getRecordTypeByDeveloperName(type, 'Account')!.Id,
      });
      expect(!!(await plan(screen))).toBe(isAllowed);
      expect(opened.includes(AddActivityModalComponent)).toBe(isAllowed);
      expect(org.shownMessages.some((text) => text.includes('marcado para baja'))).toBe(!isAllowed);
    },
  );

  it.each([
    ['FROM Event', 'las visitas', []],
    ['from KX_obj_segmentacion__c', 'la segmentación', [AddActivityModalComponent]],
    // The user can plan the visit even if the alerts can't be downloaded. The alerts then stay open.
    ['FROM Velmo_obj_alertas__c', 'las alertas', [AddActivityModalComponent], true],
  ])(
    'tells the user which data is missing if the query "%s" fails',
    async (download, missing, dialogs, isPlanned = false) => {
      await org.answer(download, { drop: true });
      await org.download();
      // Remove the alerts of the earlier download, which the in-memory store keeps if a download fails.
      TestBed.inject(AlertasDataService).clear();
      expect(!!(await plan('home'))).toBe(isPlanned);
      expect(opened).toEqual(dialogs);
      expect(org.shownMessages[0]).toContain(`podido descargar ${missing}.`);
    },
  );

  it.each(['FROM Velmo_obj_alertas__c', 'from KX_obj_segmentacion__c'])(
    'covers the page while it repeats the failed query "%s", so that the user can\'t leave and lose the visit',
    async (download) => {
      await org.answer(download, { drop: true });
      await org.download();
      await org.answer(download, { delay: 200 });
      const planned = TestBed.inject(PagesService).startWork(() => plan('home'));
      await vi.waitFor(() => expect(org.openIndicators).toBe(1));
      const loading = TestBed.inject(LoadingService);
      expect(loading.readingIndicator()).toBeUndefined();
      loading.leaveTab();
      expect(await planned).toBeDefined();
    },
  );
});
