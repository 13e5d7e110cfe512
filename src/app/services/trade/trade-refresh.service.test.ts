/*
 * Runs the refresh against a simulated org and compares the stores with the records that this org
 * holds. The tests cover the filter by user, a refresh in which one download fails, and the retry
 * of downloads that failed at the sign-in. Failures have to be set up before the refresh starts,
 * because they apply to the requests that follow.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { ContactDataService } from '../data/contact-data.service';
import { DetalleCupoDataService } from '../data/detalle-cupo-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { TradeRefreshService } from './trade-refresh.service';

describe('Refresh of the data for trade-marketing plans', () => {
  const org = useOrg();

  it("only reads the signed-in user's quotas of promotional material, not those of colleagues", async () => {
    const quotas = TestBed.inject(DetalleCupoDataService);
    await quotas.refresh();
    const ownQuotas = (await org.client.records('Velmo_obj_detalleCupo__c')).filter(
      ({ Velmo_fld_usuario__c }) => Velmo_fld_usuario__c === TestBed.inject(UserDataService).userId,
    );
    // The IDs are compared as lists, so their order counts as well.
    expect(quotas.getDetallesCupo().map(({ Id }) => Id)).toEqual(ownQuotas.map(({ Id }) => Id));
  });

  it('updates all stores, except for those whose download the org rejects', async () => {
    const contacts = TestBed.inject(ContactDataService);
    const quotas = TestBed.inject(DetalleCupoDataService);
    const implementations = TestBed.inject(ImplementacionDataService);
    // The record "former" shows later which stores were replaced: it stays only where the download
    // failed.
    for (const store of [contacts, quotas, implementations]) store.set([{ Id: 'former' }]);
    await org.answer('detalleCupo', failures['refused by status']);
    const service = TestBed.inject(TradeRefreshService);
    // The second call comes while the first is still running, so both share one refresh.
    await Promise.all([service.refreshData(), service.refreshData()]);
    // The four requests are for contacts, quotas, cut-off hours and installations. Two separate
    // refreshes would send more, and the retry of the promotional sheets adds none because their
    // download hasn't failed here.
    expect(await org.client.requests()).toHaveLength(4);
    expect(service.horasCorte()).toEqual({ inicio: '03:00', fin: '03:05' });
    expect(quotas.find('former')).toBeDefined();
    expect(contacts.getContacts()).toHaveLength((await org.client.records('Contact')).length);
    expect(implementations.getImplementaciones()).toHaveLength(
      (await org.client.records('VELMO_obj_implementacion__c')).length,
    );
  });

  it('downloads data that could not be downloaded at the sign-in', async () => {
    const downloads = TestBed.inject(DownloadsService);
    const objects = ['Contact', 'VELMO_obj_implementacion__c', 'Velmo_obj_fichaPromocional__c'];
    // Each of the four queries loses its connection once only. The download at the sign-in uses up
    // these failures, so the same queries succeed in the refresh.
    await org.client.steer({
      // An empty list of quotas is a valid response, because some users have no quota of promotional
      // material.
      records: { Velmo_obj_detalleCupo__c: [] },
      answers: [...objects.map((object) => `FROM ${object}`), 'from Velmo_obj_detalleCupo__c'].map(
        (match) => ({ match, drop: true, times: 1 }),
      ),
    });
    await org.download();
    // This intermediate check proves that the downloads really failed. Without it, the empty list
    // at the end would also appear if nothing had gone wrong.
    expect(downloads.missing()).toHaveLength(4);
    await TestBed.inject(TradeRefreshService).refreshData();
    expect(downloads.missing()).toEqual([]);
  });
});
