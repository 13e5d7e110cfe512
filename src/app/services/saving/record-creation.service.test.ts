import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { AccountActionPlansService } from '../data/account-action-plans.service';
import { ContactDataService } from '../data/contact-data.service';
import { SavingService } from './saving.service';

describe('Creation of a record whose response is lost', () => {
  const org = useOrg();

  it('creates the record only once, even if the store was refreshed and another plan was saved before the retry', async () => {
    await org.download();
    const plans = TestBed.inject(AccountActionPlansService);
    const createPlan = () =>
      Object.assign(plans.create(), {
        Velmo_fld_descripcion__c: 'Abrir la terraza',
        Velmo_fld_distribuidor__c: plans.list()[0].Velmo_fld_distribuidor__c,
      });
    const save = (plan: ReturnType<typeof createPlan>) =>
      TestBed.inject(SavingService).create(plans, plan, 'guardar el plan');
    const { length } = await org.client.records(plans.apiName);
    const plan = createPlan();
    await org.loseNextCreation();
    expect(await save(plan)).toBe(false);

    await org.client.steer({ answers: [] });
    await plans.getPlansFromSf();
    expect(plans.list()).toHaveLength(length + 1);
    expect(await save(plan)).toBe(true);
    expect(await org.client.records(plans.apiName)).toHaveLength(length + 1);
    expect(plans.list()).toHaveLength(length + 1);

    // The user can save two plans with the same content on purpose.
    expect(await save(createPlan())).toBe(true);
    expect(await org.client.records(plans.apiName)).toHaveLength(length + 2);

    // After a broken connection, the browser may repeat a request by itself.
    const repeatedPlan = createPlan();
    await org.loseNextCreation();
    expect(await save(repeatedPlan)).toBe(false);
    const rows = await org.client.records(plans.apiName);
    await org.client.steer({
      answers: [],
      records: { [plans.apiName]: [...rows, { ...rows.at(-1), Id: 'repeated' }] },
    });
    await plans.getPlansFromSf();
    expect(await TestBed.inject(SavingService).assignIdIfCreated(plans, repeatedPlan)).toBe(true);
    await vi.waitFor(() => expect(plans.list()).toHaveLength(length + 3));
    expect(await org.client.records(plans.apiName)).toHaveLength(length + 3);
  });

  it('also recognizes the record if the org has stored its email address in lower case, and its date of creation in another form', async () => {
    const contacts = TestBed.inject(ContactDataService);
    const { length } = await org.client.records('Contact');
    const contact = Object.assign(contacts.create(), {
      LastName: 'Sanz',
      Email: 'Rosa.Sanz@Bar.example',
      Velmo_fld_fechaAlta__c: '2026-05-01T10:00:00',
    });
    const save = () =>
      TestBed.inject(SavingService).create(contacts, contact, 'guardar el contacto');
    await org.loseNextCreation();
    expect(await save()).toBe(false);
    const Velmo_fld_fechaAlta__c = '2026-05-01T10:00:00.000+0000';
    await org.client.steer({ answers: [], changes: { Contact: { Velmo_fld_fechaAlta__c } } });
    expect(await save()).toBe(true);
    expect(await org.client.records('Contact')).toHaveLength(length + 1);
  });

  it('does not add the record to the data of the next user', async () => {
    const plans = TestBed.inject(AccountActionPlansService);
    await org.answer('POST', { delay: 200 });
    const creation = TestBed.inject(SavingService).create(plans, plans.create(), 'guardar el plan');
    await org.signOut();
    await creation;
    expect(plans.list()).toEqual([]);
  });
});
