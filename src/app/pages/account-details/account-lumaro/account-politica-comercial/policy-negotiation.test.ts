import { TestBed } from '@angular/core/testing';
import { failures, lostAnswer, useOrg } from '../../../../../testing/org';
import { PoliticaComercialService } from '../../../../services/data/politica-comercial.service';
import { Stores } from '../../../../services/data/stores';
import { withOffer } from '../../../../services/policy/policy-lines';
import { failedRequest } from '../../../../services/utils/messages';
import { PolicyNegotiation } from './policy-negotiation';

const policies = 'Lum_obj_politicacomercial__c';
const done = 'Grabación realizada: Las politicas se han grabado correctamente.';
const failed = `Error: ${failedRequest('grabar las politicas')}`;

describe('a commercial policy under negotiation', () => {
  const org = useOrg();
  let outlet: string;
  let policy: PolicyNegotiation;

  const held = async () =>
    (await org.client.records(policies))
      .filter((row) => row['Lum_fld_pdv__c'] === outlet)
      .map((row) => `${row['Lum_fld_estado__c'] as string} ${row['Lum_fld_bonificacion__c']}`);
  const before = ['1 5', '3 7', '1 4', '6 6'];

  /** The page is opened. */
  async function open(): Promise<void> {
    policy = TestBed.runInInjectionContext(() => new PolicyNegotiation(() => outlet));
    await vi.waitFor(() => expect(policy.held.isLoading()).toBe(false));
  }
  /** Offers another bonus on the bottle, which is agreed. */
  function offer(bonificacion: number): void {
    const lines = policy.lines();
    const line = lines.find((one) => one.estado === '6' && !one.Id) ?? lines[2];
    policy.change(withOffer(lines, line, { ...line, bonificacion }));
  }
  const expectUnsaved = (isUnsaved: boolean) =>
    expect([policy.isUnsaved(), !!TestBed.inject(Stores).getWaiting().length]).toEqual([
      isUnsaved,
      isUnsaved,
    ]);

  beforeEach(async () => {
    outlet = (await org.client.records(policies))[0]['Lum_fld_pdv__c'] as string;
    await open();
    expect(await held()).toEqual(before);
  });

  it('is kept until the org has it, also where the user looks at something else', async () => {
    policy.change(policy.lines());
    expectUnsaved(false);
    offer(8);
    await org.answer('postPoliticaComercial', failures['refused by status']);
    await policy.save();
    await open();
    expectUnsaved(true);
    expect(await held()).toEqual(before);

    await org.answer('postPoliticaComercial', lostAnswer);
    await policy.save();
    expect(org.told).toEqual([failed, failed]);
    await open();
    // The org has it, though nobody was told.
    expectUnsaved(false);
    expect(await held()).toEqual([...before, '6 8']);
  });

  it('shows nothing rather than the changes alone where the org cannot be read', async () => {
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

  it('leaves alone what was saved elsewhere since it was read', async () => {
    const below = policy;
    await open();
    const keg = policy.lines()[3];
    policy.change(withOffer(policy.lines(), keg, { ...keg, bonificacion: 5 }));
    await policy.save();
    policy = below;
    offer(8);
    await policy.save();
    expect(await held()).toEqual(['1 5', '3 7', '1 4', '6 5', '6 8']);

    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
    const service = TestBed.inject(PoliticaComercialService);
    await service.updateLine({ Id: keg.Id! }, { Lum_fld_estado__c: '3' }, 'enviar');
    await policy.save();
    expect(await held()).toEqual(['1 5', '3 7', '1 4', '3 5', '6 8']);
    await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
  });

  it.each(['save', 'requestApproval'] as const)(
    'is made once however often the way to the org breaks: %s',
    async (send) => {
      offer(8);
      for (const answer of [failures['cut off'], lostAnswer]) {
        await org.answer('postPoliticaComercial', answer);
        await policy[send]('Urgente');
        expectUnsaved(true);
      }
      // Nothing is sent as long as nobody knows what the org has.
      await org.answer('getPoliticaComercial', failures['cut off']);
      await policy[send]('Urgente');
      expect(org.told.splice(0)).toHaveLength(3);

      await org.client.steer({ answers: [] });
      if (send === 'save') offer(9);
      else expect(policy.comment()).toBe('Urgente');
      await policy[send]('Urgente');
      expect(org.told).toEqual([done]);
      expectUnsaved(false);
      expect(await held()).toEqual(
        send === 'save' ? [...before, '6 9'] : ['1 5', '3 7', '1 4', '3 6', '3 8'],
      );
      // What was sent is on show while it is read again.
      expect(policy.lines().at(-1)!.bonificacion).toBe(send === 'save' ? 9 : 8);
      await vi.waitFor(() => expect(policy.isBusy()).toBe(false));
    },
  );
});
