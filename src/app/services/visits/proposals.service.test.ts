import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { lostResponse, useOrg } from '../../../testing/org';
import { PuntosDiaDataService } from '../data/puntos-dia-data.service';
import { HttpService } from '../org/http.service';
import { ProposalsService } from './proposals.service';

describe('Default records of a new visit, such as the usual topics of a meeting', () => {
  const org = useOrg();
  const visit = '00U000000000001AAA';
  const proposals = ['Carta', 'Terraza'].map((Punto_del_dia__c) => ({ Punto_del_dia__c }));

  const createProposals = () => {
    const store = TestBed.inject(PuntosDiaDataService);
    return TestBed.inject(ProposalsService).createProposals(store, visit, proposals);
  };
  const readRecords = async () =>
    (await org.client.records(TestBed.inject(PuntosDiaDataService).apiName)).filter(
      ({ Name }) => Name === visit,
    );
  /**
   * Creates the visit's default records in the org a second time, as if the browser had repeated the request,
   * or as if a colleague had opened the same visit.
   */
  const sendAgain = async () => {
    const { apiName } = TestBed.inject(PuntosDiaDataService);
    const body = {
      allOrNone: true,
      records: proposals.map((fields) => ({
        attributes: { type: apiName },
        ...fields,
        Name: visit,
      })),
    };
    await org.client.send('POST', '/services/data/v53.0/composite/sobjects', { body });
  };

  const countRequests = async () =>
    (await org.client.requests()).filter(({ url }) => url.includes('composite')).length;

  it('exist only once, even if the browser has sent the request twice', async () => {
    // The application learns the org's time from the response to this query, and needs it to recognize
    // duplicates.
    await TestBed.inject(HttpService).get('SELECT Id FROM User');
    await org.client.signIn(demoUsers[0].username, demoUsers[0].password);
    await org.answer('composite', { ...lostResponse, delay: 1000, times: 1 });
    const creation = createProposals();
    await vi.waitFor(async () => expect(await countRequests()).toBe(1));
    await sendAgain();
    await creation;
    expect(await readRecords()).toHaveLength(2);
  });

  it("exist twice if a colleague has created equal ones afterwards, because a colleague's records are never deleted", async () => {
    await org.client.signIn(demoUsers[1].username, demoUsers[1].password);
    await org.answer('composite', { ...lostResponse, times: 1 });
    const creation = createProposals();
    await vi.waitFor(async () => expect(await readRecords()).toHaveLength(2));
    await sendAgain();
    await creation;
    expect(await readRecords()).toHaveLength(4);
  });
});
