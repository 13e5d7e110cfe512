import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import type { Row } from '../../../../org/records';
import { useOrg } from '../../../testing/org';
import { AccountDataService } from '../data/account-data.service';
import { AlertasDataService } from '../data/alertas-data.service';
import { EventDataService } from '../data/event-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { isPlanned } from '../utils/visit-types';

const [, luis, marta] = demoUsers;

describe.each([
  {
    user: luis,
    object: 'KX_obj_segmentacion__c',
    idField: 'KX_fld_pdv__c',
    removal: { KX_fld_frente__c: 'CR' },
  },
  { user: marta, object: 'Account', idField: 'Id', removal: { KX_fld_desarrollo__c: false } },
])(
  'An account that has left the perimeter of a $user.profile user since they planned a visit',
  ({ user, object, idField, removal }) => {
    const org = useOrg();
    let id: string;
    const accounts = () => TestBed.inject(AccountDataService);

    beforeEach(async () => {
      await org.signIn(user);
      await org.download();
      id = TestBed.inject(EventDataService)
        .getEventsNotAnnuled(TestBed.inject(UserDataService).userId)
        .find(
          (visit) =>
            isPlanned(visit) &&
            accounts().isPdv(accounts().getAccountById(visit.Velmo_fld_cuenta__c)!),
        )!.Velmo_fld_cuenta__c;
      const rows: Row[] = await org.client.records(object);
      await org.client.steer({
        records: {
          [object]: rows.map((row) => (row[idField] === id ? { ...row, ...removal } : row)),
          Velmo_obj_alertas__c: [
            {
              Velmo_fld_pdv__c: id,
              Velmo_fld_notificacion__c: 'Agenda',
              Velmo_fld_alertaActiva__c: true,
            },
          ],
        },
      });
    });

    const expectOnlyFoundById = async () => {
      const segmentations = TestBed.inject(SegmentacionDataService);
      await vi.waitFor(() => {
        expect(accounts().getAccountName(id)).not.toBe('');
        expect(segmentations.getSegmentacionByPdv(id).Id).not.toBe('');
      });
      const listedIds = [
        ...accounts().getAccounts(),
        ...accounts().getAccountsNoDis(),
        ...accounts().getAccountsByRecordType(accounts().recordTypeIdOf('KX_rt_pdv')),
        ...TestBed.inject(AlertasDataService).dameAlertasRecurrencia(),
      ].map(({ Id }) => Id);
      expect(listedIds).not.toContain(id);
      expect(listedIds).not.toEqual([]);
    };

    it('is still on the tablet, but in no list until the user takes it over again', async () => {
      await org.download();
      await expectOnlyFoundById();
      if (user === marta)
        accounts().noteUpdated(accounts().getAccountById(id)!, { KX_fld_desarrollo__c: true });
      else {
        const segmentations = TestBed.inject(SegmentacionDataService);
        const segmentation = segmentations.getSegmentacionByPdv(id);
        segmentations.noteUpdated(segmentation, { KX_fld_frente__c: 'KM' });
      }
      expect(accounts().getAccounts()).toContain(accounts().getAccountById(id));
    });

    it('is still on the tablet after a retry if its first download has failed', async () => {
      // Only lose the segmentation. The account must not appear without it.
      await org.answer('KX_obj_segmentacion__c WHERE KX_fld_pdv__c IN', { drop: true });
      await org.download();
      const downloads = TestBed.inject(DownloadsService);
      await vi.waitFor(() => expect(downloads.missing()).toEqual(['relatedAccounts']));
      expect(accounts().getAccountById(id)).toBeUndefined();
      // The store has to stay incomplete during a retry. Otherwise, the home page would start the next one by itself.
      const markComplete = vi.spyOn(downloads, 'markComplete');
      expect(await downloads.retry()).toBe(false);
      expect(markComplete).not.toHaveBeenCalled();
      await org.client.steer({ answers: [] });
      expect(await downloads.ensureComplete()).toBe(true);
      await expectOnlyFoundById();
    });

    it.each(['accounts', 'segmentacion', 'eventos', 'recordType'] as const)(
      'is still on the tablet after a failed download was repeated: %s',
      async (store) => {
        const query = {
          accounts: 'FROM Account',
          segmentacion: 'from KX_obj_segmentacion__c where (',
          eventos: 'FROM Event',
          recordType: 'FROM RecordType',
        };
        await org.answer(query[store], { drop: true });
        await org.download();
        await org.client.steer({ answers: [] });
        expect(await TestBed.inject(DownloadsService).ensureComplete(store)).toBe(true);
        await expectOnlyFoundById();
      },
    );
  },
);
