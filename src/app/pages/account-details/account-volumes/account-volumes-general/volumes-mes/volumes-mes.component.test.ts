/*
 * Drives the volumes by month through their two pickers, and checks the requests, the listed
 * months and the totals. A pack has to be selected before a brand, because the brands depend on
 * the pack and only a brand triggers a request. The nested group starts from volumes that are
 * already on screen, and checks what happens to them when a later request fails, can't be sent or
 * is overtaken by another one.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, asJsonText, useOrg } from '../../../../../../testing/org';
import { componentsIn, render, tap } from '../../../../../../testing/screen';
import { SelectInputPoliticaComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import { JerarquiaMaterialesDataService } from '../../../../../services/data/jerarquia-materiales-data.service';
import { ApexService } from '../../../../../services/org/apex.service';
import { HttpService } from '../../../../../services/org/http.service';
import {
  ConnectionStatusEnum,
  NetworkService,
} from '../../../../../services/screen/network.service';
import { VolumesMesComponent } from './volumes-mes.component';

describe('Volumes by month', () => {
  const org = useOrg();
  let fixture: ComponentFixture<VolumesMesComponent>;

  // The pickers take their options from the downloaded materials, so the download has to finish
  // before the tests use them.
  beforeEach(async () => {
    await org.download();
    fixture = render(VolumesMesComponent, { accountId: '500002' });
  });

  // Looks the picker up on each call. Index 0 is the pack and index 1 the brand.
  const picker = (index: number) =>
    componentsIn(fixture, SelectInputPoliticaComponent<string>)[index];
  const options = (index: number) =>
    picker(index)
      .values()
      .map(({ label }) => label);
  // Sets the value of the picker without waiting, so that a test can act while the request is
  // still running. The label has to be among the current options.
  function selectOption(index: number, name: string): void {
    const option = picker(index)
      .values()
      .find(({ label }) => label === name)!;
    picker(index).data.set(option.value);
  }
  /** Selects a pack (index 0) or a brand (index 1), and waits for the response of the org. */
  async function selectAndWait(index: number, name: string): Promise<void> {
    selectOption(index, name);
    await fixture.whenStable();
  }
  // Returns the trimmed cell texts of the rows that contain figures, in `tbody` or `tfoot`. Other
  // rows, such as one without any amount, are skipped.
  const rows = (part: string) =>
    [
      ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLTableRowElement>(
        `${part} tr:has([amount], .number)`,
      ),
    ].map(({ cells }) => [...cells].map(({ textContent }) => textContent.trim()));
  const setResponse = (months: object[]) => org.answer('pormes', asJsonText(months));
  const emptyTotals = ['Totales', '0', '0', '0', '0'];

  it('requests the volumes after a pack and a brand are selected, and encodes special characters in their names', async () => {
    const materials = TestBed.inject(JerarquiaMaterialesDataService);
    // Gives one pack and one brand names with a slash, a percent sign, a question mark and a hash,
    // which would change the path if they were not encoded.
    const names = new Map([
      ['Latas', 'Lata 33 cl / 50%'],
      ['Lumbre', '¿Sin? #1'],
    ]);
    materials.setJerarquiaMateriales(
      materials.getJerarquiaMateriales().map((node) => ({
        ...node,
        KX_fld_nombre__c: names.get(node.KX_fld_nombre__c) ?? node.KX_fld_nombre__c,
      })),
    );
    await fixture.whenStable();
    // Dashes mean that no response has arrived yet, unlike the zeros of an empty response.
    const unknownTotals = ['Totales', '–', '–', '–', '–'];
    expect([picker(1).disabled(), options(1), rows('tfoot')]).toEqual([true, [], [unknownTotals]]);

    await selectAndWait(0, 'Lata 33 cl / 50%');
    // A pack alone must not send a request: the brand is still empty, so the resource has no
    // params and stays idle.
    expect(await org.client.requests()).toEqual([]);
    // Several materials can share a brand name, but each name may be offered only once.
    expect(new Set(options(1)).size).toBe(options(1).length);
    // The spy is set before the brand is selected, and records the path exactly as the app has
    // encoded it.
    const getApexRest = vi.spyOn(TestBed.inject(HttpService), 'getApexRest');
    await selectAndWait(1, '¿Sin? #1');
    await vi.waitFor(() =>
      expect(getApexRest.mock.calls).toEqual([
        ['volumenes/%C2%BFSin%3F%20%231/Lata%2033%20cl%20%2F%2050%25/500002/pormes'],
      ]),
    );
    // Lets the download end within this test.
    await vi.waitFor(() => expect(org.openIndicators).toBe(0));
  });

  it('shows totals, and clears the listed months when the user selects another pack', async () => {
    // The month may arrive as text or as a number. 13 is no valid month, so its row gets an empty
    // name but still counts in the totals.
    await setResponse([
      { mes: '2', volLMonth: 1234.5, volLMonthAa: 1000, difPorLTyVsLy: 234.5, porVarAc: 23.45 },
      { mes: 13, volLMonth: 0.5, volLMonthAa: 1000, difPorLTyVsLy: -999.5, porVarAc: null },
    ]);
    await selectAndWait(0, 'Barril');
    await selectAndWait(1, 'Lumbre');
    // 1234.5 + 0.5 = 1235 and 1000 + 1000 = 2000, so the change is 100 × (1235 / 2000 − 1) =
    // −38.25 percent. It is calculated from the sums, not from the changes of the months.
    const totals = ['Totales', '1235', '2000', '-765', '-38,25'];
    await vi.waitFor(() => expect(rows('tfoot')).toEqual([totals]));
    expect(rows('tbody')).toEqual([
      ['Febrero', '1234,5', '1000', '234,5', '23,45'],
      ['', '0,5', '1000', '-999,5', '0'],
    ]);

    await selectAndWait(0, 'Latas');
    // Another pack clears the months and the brand at once, while the old totals stay until the
    // next response.
    expect([rows('tbody'), rows('tfoot'), picker(1).data()]).toEqual([[], [totals], '']);
    await setResponse([]);
    await selectAndWait(1, 'Lumbre');
    // Without months, 0 / 0 gives NaN for the change, which is shown as 0.
    await vi.waitFor(() => expect(rows('tfoot')).toEqual([emptyTotals]));

    await setResponse([{ mes: 1, volLMonth: 10, difPorLTyVsLy: 10 }]);
    await selectAndWait(1, 'Vedra Sin');
    // Growth from 0 has no percentage, so a dash is shown.
    await vi.waitFor(() => expect(rows('tfoot')).toEqual([['Totales', '10', '0', '10', '–']]));
  });

  describe('after the first volumes are shown', () => {
    let firstRows: string[][];
    beforeEach(async () => {
      await selectAndWait(0, 'Barril');
      await selectAndWait(1, 'Korvane Tostada');
      await vi.waitFor(() => expect(rows('tbody').length).toBeGreaterThan(0));
      firstRows = rows('tbody');
    });
    // Waits until the rows differ from the first ones, which requires that the brand selected
    // before has other volumes.
    async function retry(): Promise<void> {
      tap(fixture, 'Volver a intentarlo');
      await vi.waitFor(() => expect(rows('tbody')).not.toEqual(firstRows));
    }

    it.each(Object.entries(failures))(
      'keeps the shown volumes if the next request fails (%s), until a retry succeeds',
      async (_, failure) => {
        await org.answer('pormes', failure);
        await selectAndWait(1, 'Lumbre');
        await org.waitForMessages('Error: Error durante la descarga de volúmenes por mes.');
        // The message can appear before the component has settled, so the rows are compared only
        // after that.
        await fixture.whenStable();
        expect(rows('tbody')).toEqual(firstRows);
        await org.client.steer({ answers: [] });
        await retry();
      },
    );

    it('keeps the shown volumes if there is no connection, until a retry succeeds', async () => {
      const network = TestBed.inject(NetworkService);
      network.networkStatus = ConnectionStatusEnum.Offline;
      // Removes the requests of the setup, so that an empty list proves that nothing was sent
      // while offline.
      await org.client.clearRequests();
      await selectAndWait(1, 'Lumbre');
      expect([await org.client.requests(), rows('tbody')]).toEqual([[], firstRows]);
      expect(org.shownMessages).toHaveLength(1);
      network.networkStatus = ConnectionStatusEnum.Online;
      await retry();
    });

    it('ignores a late response for the previously selected brand', async () => {
      await org.answer('Lumbre', { delay: 500 });
      const getList = vi.spyOn(TestBed.inject(ApexService), 'getList');
      // Doesn't wait here, because `selectAndWait` would last until the delayed response has
      // arrived.
      selectOption(1, 'Lumbre');
      // The first request must have started before the brand changes, or there would be nothing to
      // ignore.
      await vi.waitFor(() => expect(getList).toHaveBeenCalledOnce());
      await selectAndWait(1, 'Korvane Tostada');
      // Waits for the outcome of the outdated request. The component writes whatever list
      // `getList` returns into the table, so an aborted call must not deliver one.
      await getList.mock.results[0].value;
      await fixture.whenStable();
      expect([rows('tbody'), org.shownMessages]).toEqual([firstRows, []]);
    });
  });
});
