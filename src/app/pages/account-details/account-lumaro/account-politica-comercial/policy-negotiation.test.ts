/*
 * Runs `PolicyNegotiation` against a simulated org and checks what ends up in the org, which
 * messages the user sees and whether changes still count as unsaved. Each test starts from a
 * freshly downloaded policy, changes its lines, steers the answers of the org and then saves or
 * requests approval. Calling `open` again creates a new negotiation, but the drafts live in a root
 * service and outlast it, as they do when the user returns to the page. Most of the cases concern
 * lost connections and changes by colleagues.
 */
import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { withDeleted, withOffer } from '../../../../services/programme/policy/policy-lines';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { PolicyNegotiation } from './policy-negotiation';

const policies = 'Lum_obj_politicacomercial__c';
const successMessage = 'Grabación realizada: Las politicas se han grabado correctamente.';
const errorMessage = `Error: ${failedRequestMessage('grabar las politicas')}`;

describe('Commercial policy negotiation', () => {
  const org = useOrg();
  let outlet: string;
  let policy: PolicyNegotiation;

  // Sums up each line of this point of sale as its state and bonus, so "6 8" is a line in state 6
  // with a bonus of 8.
  const orgLines = async () =>
    (await org.client.records(policies))
      .filter((row) => row['Lum_fld_pdv__c'] === outlet)
      .map((row) => `${row['Lum_fld_estado__c'] as string} ${row['Lum_fld_bonificacion__c']}`);
  const initialLines = ['1 5', '3 7', '1 4', '6 6'];

  /** Downloads the policy, as the page does when it opens. */
  async function open(): Promise<void> {
    // The class calls `inject` in its field initialisers, so it can only be constructed in an
    // injection context.
    policy = TestBed.runInInjectionContext(() => new PolicyNegotiation(() => outlet));
    await vi.waitFor(() => expect(policy.orgData.isLoading()).toBe(false));
  }
  /** Offers a new bonus for one of the products, a bottle. Its current bonus is already approved. */
  function offerBonus(bonificacion: number): void {
    const lines = policy.lines();
    // An offer that was not saved yet is changed again. Otherwise the offer starts from the
    // approved third line, "1 4", which stays as it is while the offer is added as a new line.
    const line = lines.find((candidate) => candidate.estado === '6' && !candidate.Id) ?? lines[2];
    policy.change(withOffer(lines, line, { ...line, bonificacion }));
  }
  /** Changes the policy line of the other bottle, as a colleague would. */
  async function changeAsColleague(fields: object): Promise<void> {
    // Writes straight to the org's records, so the open negotiation doesn't notice until its next
    // download.
    const lines = await org.client.records(policies);
    Object.assign(lines[3], fields);
    await org.client.steer({ records: { [policies]: lines } });
  }
  // The negotiation and the app-wide list of unsaved input must agree, so both are compared with
  // the same value.
  const expectUnsaved = (isUnsaved: boolean) =>
    expect([policy.isUnsaved(), !!unsavedInput().length]).toEqual([isUnsaved, isUnsaved]);

  beforeEach(async () => {
    outlet = (await org.client.records(policies))[0]['Lum_fld_pdv__c'] as string;
    await open();
    expect(await orgLines()).toEqual(initialLines);
  });

  it('keeps a discount offer as unsaved until the org has it, even if the user leaves the page', async () => {
    // Passing the current array back is not a change, so no draft may arise.
    policy.change(policy.lines());
    expectUnsaved(false);
    offerBonus(8);
    await org.answer('postPoliticaComercial', failures['refused by status']);
    await policy.save();
    await open();
    expectUnsaved(true);
    expect(await orgLines()).toEqual(initialLines);

    // The org stores the offer, but neither the response nor the following list arrives. The save
    // therefore has to report an error, although the line exists.
    await org.loseNextList('postPoliticaComercial', 'getPoliticaComercial');
    await policy.save();
    expect(org.shownMessages).toEqual([errorMessage, errorMessage]);
    await open();
    // The new download shows that the org has saved the offer, although the response was lost.
    expectUnsaved(false);
    expect(await orgLines()).toEqual([...initialLines, '6 8']);
  });

  it('tells the user that a save has succeeded if the org has the changes, although the response was lost', async () => {
    offerBonus(8);
    await org.answer('postPoliticaComercial', lostResponse);
    await policy.save();
    expect(org.shownMessages).toEqual([successMessage]);
    expectUnsaved(false);
    // A successful save starts another download without waiting for it. Let it finish before the
    // test ends.
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
  });

  it('shows no policy lines after a failed download, but keeps the unsaved changes', async () => {
    const lines = policy.lines();
    policy.change(withOffer(lines, lines[3], { ...lines[3], bonificacion: 5 }));
    offerBonus(8);
    const changedLines = policy.lines();
    await org.answer('getPoliticaComercial', failures['cut off']);
    await open();
    expectUnsaved(true);
    // Without a downloaded policy, `lines` is empty even though the draft still holds the changes.
    expect(policy.lines()).toEqual([]);

    await org.client.steer({ answers: [] });
    await open();
    expect(policy.lines()).toEqual(changedLines);
  });

  it('does not overwrite fields or policy lines that a colleague has saved since the policy was downloaded', async () => {
    const bottle = policy.lines()[3];
    await changeAsColleague({ Lum_fld_volumenEstimado__c: 900, Lum_fld_rappel__c: 3 });
    // This copy still has the old volume and rappel. Only the bonus differs from the downloaded
    // line, so only the bonus may replace what the colleague has saved.
    policy.change(withOffer(policy.lines(), bottle, { ...bottle, bonificacion: 5 }));
    await policy.save();
    expect(await orgLines()).toEqual(['1 5', '3 7', '1 4', '6 5']);
    expect((await org.client.records(policies))[3]).toMatchObject({
      ...{ Lum_fld_volumenEstimado__c: 900, Lum_fld_rappel__c: 3 },
      // The user has offered the bonus in percent. The org has converted it to euros per litre.
      ...{ Lum_fld_bonificacionPorcentaje__c: 5, Lum_fld_bonificacionEuroLitro__c: 0.13 },
    });
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));

    // The colleague requests approval of the bottle's policy line.
    await changeAsColleague({ Lum_fld_estado__c: '3' });
    // The page still shows the bottle in state 6. The download before the save brings in state 3,
    // and only the new offer is sent.
    offerBonus(8);
    await policy.save();
    expect(await orgLines()).toEqual(['1 5', '3 7', '1 4', '3 5', '6 8']);
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
    expect(org.shownMessages).toEqual([successMessage, successMessage]);
  });

  it("does not request approval of a colleague's changes that the user has not seen", async () => {
    await changeAsColleague({ Lum_fld_bonificacion__c: 9 });
    offerBonus(8);
    // The download before the request finds a bonus of 9 where the user saw 6, so the request
    // stops before anything is sent.
    await policy.requestApproval('Urgente');
    expect(org.shownMessages.splice(0)).toEqual([
      expect.stringContaining('han cambiado desde que'),
    ]);
    expect(await orgLines()).toEqual(['1 5', '3 7', '1 4', '6 9']);
    expectUnsaved(true);

    // The first attempt has stored the comment in the draft and has brought in the bonus of 9.
    // That line now counts as seen, so both open lines move to state 3.
    await policy.requestApproval(policy.comment());
    expect(org.shownMessages).toEqual([successMessage]);
    expect(await orgLines()).toEqual(['1 5', '3 7', '1 4', '3 9', '3 8']);
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
  });

  it('completes a save even if the user leaves the page', async () => {
    offerBonus(8);
    await org.answer('getPoliticaComercial', { delay: 100 });
    const saving = policy.save();
    // Destroying the resource stands for leaving the page. `lines` may be empty from then on, so
    // the save has to take the changes from the draft.
    policy.orgData.destroy();
    await saving;
    expect(await orgLines()).toEqual([...initialLines, '6 8']);
    expectUnsaved(false);
  });

  it('sends nothing if there are no changes, and tells the user', async () => {
    await policy.save();
    const [first, second, bottle, negotiated] = policy.lines();
    policy.change(withDeleted(policy.lines(), bottle));
    expectUnsaved(true);
    // Adding a product whose line was just deleted brings back the org's line with its bonus of 4,
    // instead of creating a second line with 0. Nothing is left to save.
    policy.add({ ...bottle, Id: null, bonificacion: 0 });
    expect(policy.lines()).toEqual([first, second, bottle, negotiated]);
    expectUnsaved(false);
    await policy.save();
    expect(org.shownMessages).toEqual(Array(2).fill('No hay cambios que guardar.'));
    const requests = await org.writes('POST');
    expect(requests).toEqual([]);
  });

  it.each(['save', 'requestApproval'] as const)(
    'creates a new policy line only once, even if the connection fails repeatedly: %s',
    async (method) => {
      offerBonus(8);
      for (const breakConnection of [
        () => org.answer('postPoliticaComercial', failures['cut off']),
        () => org.loseNextList('postPoliticaComercial', 'getPoliticaComercial'),
      ]) {
        // The first attempt is cut off. In the second, the org gets the line but the user's side
        // can't tell, so the line must remain unsaved both times.
        await breakConnection();
        await policy[method]('Urgente');
        expectUnsaved(true);
      }
      // The policy is downloaded again before each save. At the third attempt, this download fails, so
      // nothing is sent.
      await org.answer('getPoliticaComercial', failures['cut off']);
      await policy[method]('Urgente');
      expect(org.shownMessages.splice(0)).toHaveLength(3);

      await org.client.steer({ answers: [] });
      // The org may already hold the offer of 8. Changing it to 9 must update that line, which is
      // recognised through the sent lines in the draft, and must not create another one.
      if (method === 'save') offerBonus(9);
      else expect(policy.comment()).toBe('Urgente');
      await policy[method]('Urgente');
      expect(org.shownMessages).toEqual([successMessage]);
      expectUnsaved(false);
      // Exactly one line is added to the initial four. An approval request also moves the existing
      // line "6 6" to state 3.
      expect(await orgLines()).toEqual(
        method === 'save' ? [...initialLines, '6 9'] : ['1 5', '3 7', '1 4', '3 6', '3 8'],
      );
      // While the page downloads the policy again, it already shows the lines that it has just saved.
      expect(policy.lines().at(-1)!.bonificacion).toBe(method === 'save' ? 9 : 8);
      await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
    },
  );
});
