/*
 * Tests who may change the preferred distributor of a point of sale, and in which order the
 * changes reach the org. States are written as three letters in which a capital marks a
 * distributor, so "aBc" can mean that b is preferred or that only its checkbox is enabled. The
 * tests compare the page, the org and the list of unsaved records, which must agree even after a
 * rejected change.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { componentsIn } from '../../../../../testing/screen';
import { CheckboxInputComponent } from '../../../../components/basics/inputs/checkbox-input.component';
import { Account } from '../../../../models/account';
import { DistribuidorPreferenteDataService } from '../../../../services/data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountDistribuidoresPage } from './account-distribuidores.page';

describe('Distributors page of a point of sale', () => {
  const org = useOrg();
  let page: ComponentFixture<AccountDistribuidoresPage>;

  /**
   * Opens the page with one distributor for each letter. "Abc" means three distributors, of which the first
   * is the preferred one.
   */
  async function open(distributors: string, profile = 'GCA'): Promise<void> {
    const [{ Id }] = await org.client.records('Account');
    // "Abc" gives the IDs a05a, a05b and a05c. Only the first one is preferred, because capitals
    // come before "a" in a string comparison.
    const relations = [...distributors].map((name) => ({
      Id: `a05${name.toLowerCase()}`,
      KX_fld_pdv__c: Id,
      KX_fld_nombreDistribuidor__c: name,
      KX_fld_preferente__c: name < 'a',
    }));
    // The org and the local store get the same relations, so both start in the same state.
    await org.client.steer({ records: { KX_obj_relPdvDis__c: relations } });
    TestBed.inject(DistribuidorPreferenteDataService).setDistPref(relations);
    // Must be set before the component is created, because the page reads `isGCA` once during its
    // construction.
    TestBed.inject(ProfileDataService).myProfile = profile;
    page = TestBed.createComponent(AccountDistribuidoresPage);
    page.componentRef.setInput('account', new Account({ Id }));
  }

  // Writes a condition as capitals: if it holds only for index 1, a, b and c become "aBc". This is
  // the notation that `open` accepts, so the results can be compared with its argument.
  const capitalizeIf = (names: string[], condition: (index: number) => unknown) =>
    names.map((name, index) => (condition(index) ? name.toUpperCase() : name)).join('');
  function boxes() {
    page.detectChanges();
    return componentsIn(page, CheckboxInputComponent<boolean>);
  }
  const shownPreference = () => capitalizeIf(['a', 'b', 'c'], (index) => boxes()[index].data());
  const enabled = () => capitalizeIf(['a', 'b', 'c'], (index) => !boxes()[index].disabled());
  const storedPreference = async () => {
    const relations = await org.client.records('KX_obj_relPdvDis__c');
    return capitalizeIf(['a', 'b', 'c'], (index) => relations[index]['KX_fld_preferente__c']);
  };
  /** Taps the checkbox of a distributor, and waits until the save has ended. */
  async function toggle(name: string): Promise<void> {
    const box = boxes()['abc'.indexOf(name)];
    expect(box.disabled()).toBe(false);
    box.data.set(!box.data());
    // All checkboxes are locked while a selection is being saved. The end of the save is
    // recognized by at least one of them being enabled again, so this helper only works for a user
    // who may change something.
    expect(enabled()).toBe('abc');
    await vi.waitFor(() => expect(enabled()).not.toBe('abc'));
  }
  const countPending = () =>
    TestBed.inject(DistribuidorPreferenteDataService).getRecordsToSync().length;
  // The IDs end in the letter of the distributor, so the last character of the URL identifies it.
  const sentChanges = async () =>
    (await org.client.requests()).map(({ url, body }) => [
      url.at(-1),
      (body as Record<string, unknown>)['KX_fld_preferente__c'],
    ]);

  // A single preferred distributor can't be deselected, hence "aBC" for "Abc". With none or two
  // preferred, all three can be changed.
  it.each([
    ['Abc', 'GCA', 'aBC'],
    ['abc', 'GCA', 'ABC'],
    ['ABc', 'GCA', 'ABC'],
    ['Abc', 'GCC', 'abc'],
    ['ABc', 'PRO QVR', 'abc'],
  ])(
    'lets only GCA users change the preferred distributor. Of %s (preferred ones in capitals), a %s user can change %s (in capitals)',
    async (relations, profile, changeable) => {
      await open(relations, profile);
      expect(shownPreference()).toBe(relations);
      expect(enabled()).toBe(changeable);
    },
  );

  it('deselects the previously preferred distributor in the org before it selects the new one', async () => {
    await open('Abc');
    await org.answer('PATCH', { delay: 20 });
    await toggle('b');
    expect(await storedPreference()).toBe('aBc');
    expect(shownPreference()).toBe('aBc');
    expect(countPending()).toBe(0);
    // The deselection of a must come first and alone. The other two belong to one later step whose
    // order doesn't matter, so they are sorted. c is sent although its value stays the same,
    // because the page asks for unchanged fields to be included.
    const [first, ...others] = await sentChanges();
    expect(first).toEqual(['a', false]);
    expect(others.sort()).toEqual([
      ['b', true],
      ['c', false],
    ]);
  });

  it('lets the user deselect one of two preferred distributors', async () => {
    await open('ABc');
    await toggle('a');
    expect([shownPreference(), await storedPreference()]).toEqual(['aBc', 'aBc']);
  });

  // The user switches from a to b in each case. If a is rejected, b is not attempted and a stays
  // preferred. If b is rejected, a has already been deselected and is selected again. If c is
  // rejected, b has been accepted and stays preferred.
  it.each([
    ['a', 'Abc'],
    ['b', 'Abc'],
    ['c', 'aBc'],
  ])(
    'still shows the same preferred distributor as the org if the org rejects one of the changes (rejected: distributor "%s", preferred: the capital in "%s")',
    async (rejected, expected) => {
      await open('Abc');
      await org.answer(`KX_obj_relPdvDis__c/a05${rejected}`, failures['refused by status']);
      // The user accepts the first retry and declines the second, so the question must appear
      // exactly twice.
      const askForRetry = vi.fn().mockResolvedValueOnce(true).mockResolvedValue(false);
      Object.assign(TestBed.inject(NotificationsService), { askForRetry });
      await toggle('b');
      expect(askForRetry).toHaveBeenCalledTimes(2);
      expect([shownPreference(), await storedPreference(), countPending()]).toEqual([
        expected,
        expected,
        0,
      ]);

      await org.client.steer({ answers: [] });
      // Picks a distributor that isn't preferred yet, to show that the page still works after the
      // failure.
      await toggle(expected === 'aBc' ? 'c' : 'b');
      expect(await storedPreference()).toBe(expected === 'aBc' ? 'abC' : 'aBc');
    },
  );

  it('saves a newly preferred distributor if a colleague has removed the previous one from the point of sale', async () => {
    await open('Abc');
    const relations = await org.client.records('KX_obj_relPdvDis__c');
    // Removes a from the org only, so the page still shows it until the save reveals that it is
    // gone.
    await org.client.steer({ records: { KX_obj_relPdvDis__c: relations.slice(1) } });
    TestBed.inject(NotificationsService).askForRetry = vi.fn().mockResolvedValue(false);
    // `toggle` can't be used here, because it reads three checkboxes and only those of b and c
    // remain afterwards.
    boxes()[1].data.set(true);
    await vi.waitFor(() => expect(boxes().map((box) => box.data())).toEqual([true, false]));
    expect((await org.client.records('KX_obj_relPdvDis__c'))[0]).toMatchObject({
      KX_fld_nombreDistribuidor__c: 'b',
      KX_fld_preferente__c: true,
    });
    expect(countPending()).toBe(0);
  });

  it('shows a message if there are no distributors', async () => {
    await open('');
    page.detectChanges();
    expect((page.nativeElement as HTMLElement).textContent).toContain('no tiene distribuidores');
  });
});
