import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import type { Event } from '../../models/event';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { EventDataService } from '../../services/data/event-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { SegmentacionDataService } from '../../services/data/segmentacion-data.service';
import { NotificationsService, type Inputs } from '../../services/notifications.service';
import { CustomPopoverComponent } from '../custom-popover/custom-popover.component';
import { ActivityWizardService } from './activity-wizard.service';
import { AddActivityModalComponent } from './add-activity-modal.component';

describe('a planned visit', () => {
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

    // The user fills in the form at once, and takes no alert.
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
  const plan = (isNext: boolean) =>
    TestBed.inject(ActivityWizardService).plan(
      { page: 'select-data', accountId: outlet },
      { isNext },
    );

  it.each([
    ['deals with alerts, and the point of sale is not due any more', false, 'Velmo_rt_visitaPdv'],
    ['does neither when it is the next one', true, 'Velmo_rt_visitaPdv'],
    ['uses up the permission for a virtual one', true, 'Velmo_rt_visitaTelematica'],
  ])('%s', async (_, isNext, type) => {
    const recordTypes = TestBed.inject(RecordTypeDataService);
    visit.RecordTypeId = recordTypes.getRecordTypeByDeveloperName(type, 'Event')!.Id!;
    expect(await plan(isNext)).toBe(visit);
    expect(opened.includes(CustomPopoverComponent)).toBe(!isNext);
    expect((await org.client.records('Account')).find(({ Id }) => Id === outlet)).toMatchObject({
      KX_fld_isRecurrencyPlanned__c: !isNext,
    });
    expect(account()).toMatchObject({
      KX_fld_isRecurrencyPlanned__c: !isNext,
      Velmo_fld_habilitadoParaTelematicas__c: type !== 'Velmo_rt_visitaTelematica',
    });
  });

  it('is none at a point of sale that closes down', async () => {
    account().KX_fld_bloqueado__c = true;
    expect(await plan(true)).toBeUndefined();
    expect(opened).toEqual([]);
    expect(org.told).toEqual([expect.stringContaining('marcado para baja')]);
  });
});
