import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../../org/data/organisation';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { waiting } from '../../../../../testing/pending';
import { withDeleted, withOffer } from '../../../../services/programme/policy/policy-lines';
import { failedRequest } from '../../../../services/utils/messages';
import { PolicyNegotiation } from './policy-negotiation';

const policies = 'Lum_obj_politicacomercial__c';
const done = 'Grabación realizada: Las politicas se han grabado correctamente.';
const failed = `Error: ${failedRequest('grabar las politicas')}`;

describe('Commercial policy negotiation', () => {
  const org = useOrg();
  let outlet: string;
  let policy: PolicyNegotiation;

  const held = async () =>
    (await org.client.records(policies))
      .filter((row) => row['Lum_fld_pdv__c'] === outlet)
      .map((row) => `${row['Lum_fld_estado__c'] as string} ${row['Lum_fld_bonificacion__c']}`);
  const before = ['1 5', '3 7', '1 4', '6 6'];

  /** Starts a negotiation, as the page does when it opens. */
  async function open(): Promise<void> {
    policy = TestBed.runInInjectionContext(() => new PolicyNegotiation(() => outlet));
    await vi.waitFor(() => expect(policy.held.isLoading()).toBe(false));
  }
  /** Offers another bonus on the bottle, whose current discount is approved. */
  function offer(bonificacion: number): void {
    const lines = policy.lines();
    const line = lines.find((one) => one.estado === '6' && !one.Id) ?? lines[2];
    policy.change(withOffer(lines, line, { ...line, bonificacion }));
  }
  const expectUnsaved = (isUnsaved: boolean) =>
    expect([policy.isUnsaved(), !!waiting().length]).toEqual([isUnsaved, isUnsaved]);

  beforeEach(async () => {
    outlet = (await org.client.records(policies))[0]['Lum_fld_pdv__c'] as string;
    await open();
    expect(await held()).toEqual(before);
  });

  it('keeps an unsaved offer until the org has it, even if the user leaves the page', async () => {
    policy.change(policy.lines());
    expectUnsaved(false);
    offer(8);
    await org.answer('postPoliticaComercial', failures['refused by status']);
    await policy.save();
    await open();
    expectUnsaved(true);
    expect(await held()).toEqual(before);

    await org.loseNextList('postPoliticaComercial', 'getPoliticaComercial');
    await policy.save();
    expect(org.shownMessages).toEqual([failed, failed]);
    await open();
    // The org has saved the offer, although the response was lost.
    expectUnsaved(false);
    expect(await held()).toEqual([...before, '6 8']);
  });

  it('reports a successful save if only the response was lost', async () => {
    offer(8);
    await org.answer('postPoliticaComercial', lostResponse);
    await policy.save();
    expect(org.shownMessages).toEqual([done]);
    expectUnsaved(false);
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
  });

  it('shows no lines after a failed download, but keeps the unsaved changes', async () => {
    const lines = policy.lines();
    policy.change(withOffer(lines, lines[3], { ...lines[3], bonificacion: 5 }));
    offer(8);
    const changed = policy.lines();
    await org.answer('getPoliticaComercial', failures['cut off']);
    await open();
    expectUnsaved(true);
    expect(policy.lines()).toEqual([]);

    await org.client.steer({ answers: [] });
    await open();
    expect(policy.lines()).toEqual(changed);
  });

  it('does not overwrite fields or lines that a colleague has saved meanwhile', async () => {
    const bottle = policy.lines()[3];
    await org.client.signIn(demoUsers[1].username, demoUsers[1].password);
    const change = (body: object) =>
      org.client.send('PATCH', `/services/data/v53.0/sobjects/${policies}/${bottle.Id}`, { body });
    await change({ Lum_fld_volumenEstimado__c: 900, Lum_fld_rappel__c: 3 });
    policy.change(withOffer(policy.lines(), bottle, { ...bottle, bonificacion: 5 }));
    await policy.save();
    expect(await held()).toEqual(['1 5', '3 7', '1 4', '6 5']);
    expect((await org.client.records(policies))[3]).toMatchObject({
      ...{ Lum_fld_volumenEstimado__c: 900, Lum_fld_rappel__c: 3 },
      // The org converts the bonus to the other units.
      ...{ Lum_fld_bonificacionPorcentaje__c: 5, Lum_fld_bonificacionEuroLitro__c: 0.1275 },
    });
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));

    // The colleague requests approval of the line.
    await change({ Lum_fld_estado__c: '3' });
    offer(8);
    await policy.save();
    expect(await held()).toEqual(['1 5', '3 7', '1 4', '3 5', '6 8']);
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
    expect(org.shownMessages).toEqual([done, done]);
  });

  it('does not request approval of changes that the user has not seen', async () => {
    await org.client.signIn(demoUsers[1].username, demoUsers[1].password);
    const path = `/services/data/v53.0/sobjects/${policies}/${policy.lines()[3].Id}`;
    await org.client.send('PATCH', path, { body: { Lum_fld_bonificacion__c: 9 } });
    offer(8);
    await policy.requestApproval('Urgente');
    expect(org.shownMessages.splice(0)).toEqual([
      expect.stringContaining('han cambiado desde que'),
    ]);
    expect(await held()).toEqual(['1 5', '3 7', '1 4', '6 9']);
    expectUnsaved(true);

    await policy.requestApproval(policy.comment());
    expect(org.shownMessages).toEqual([done]);
    expect(await held()).toEqual(['1 5', '3 7', '1 4', '3 9', '3 8']);
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
  });

  it('finishes a save after the user has left the page', async () => {
    offer(8);
    await org.answer('getPoliticaComercial', { delay: 100 });
    const saved = policy.save();
    policy.held.destroy();
    await saved;
    expect(await held()).toEqual([...before, '6 8']);
    expectUnsaved(false);
  });

  it('sends nothing if there are no changes, and tells the user', async () => {
    await policy.save();
    const [first, second, bottle, negotiated] = policy.lines();
    policy.change(withDeleted(policy.lines(), bottle));
    expectUnsaved(true);
    policy.add({ ...bottle, Id: null, bonificacion: 0 });
    expect(policy.lines()).toEqual([first, second, bottle, negotiated]);
    expectUnsaved(false);
    await policy.save();
    expect(org.shownMessages).toEqual(Array(2).fill('No hay cambios que guardar.'));
    const sent = await org.writes('POST');
    expect(sent).toEqual([]);
  });

  it.each(['save', 'requestApproval'] as const)(
    'creates a new line only once if the connection fails repeatedly: %s',
    async (send) => {
      offer(8);
      for (const lose of [
        () => org.answer('postPoliticaComercial', failures['cut off']),
        () => org.loseNextList('postPoliticaComercial', 'getPoliticaComercial'),
      ]) {
        await lose();
        await policy[send]('Urgente');
        expectUnsaved(true);
      }
      // The next attempt sends nothing, because the org's lines can't be read before it.
      await org.answer('getPoliticaComercial', failures['cut off']);
      await policy[send]('Urgente');
      expect(org.shownMessages.splice(0)).toHaveLength(3);

      await org.client.steer({ answers: [] });
      if (send === 'save') offer(9);
      else expect(policy.comment()).toBe('Urgente');
      await policy[send]('Urgente');
      expect(org.shownMessages).toEqual([done]);
      expectUnsaved(false);
      expect(await held()).toEqual(
        send === 'save' ? [...before, '6 9'] : ['1 5', '3 7', '1 4', '3 6', '3 8'],
      );
      // The page shows the sent lines while it reads them again.
      expect(policy.lines().at(-1)!.bonificacion).toBe(send === 'save' ? 9 : 8);
      await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
    },
  );
});
