/*
 * Renders the table of volumes by brand against a simulated org, and checks its totals, its
 * expandable brands and the retry after a failed download. Each test sets the answer of the org
 * before it calls `show`, because rendering the component starts the request. The helpers returned
 * by `show` then work on that one rendered component.
 */
import { failures, asJsonText, useOrg } from '../../../../../../testing/org';
import { render, tap, texts } from '../../../../../../testing/screen';
import { VolumesMarcaComponent } from './volumes-marca.component';

describe('Volumes by brand', () => {
  const org = useOrg();

  async function show() {
    const fixture = render(VolumesMarcaComponent, { accountId: '500001' });
    await fixture.whenStable();
    const screen = fixture.nativeElement as HTMLElement;
    return {
      screen,
      /** Shows or hides the products of a brand, and returns the number of visible products. */
      toggle: async (brand: string) => {
        tap(fixture, brand);
        await fixture.whenStable();
        // Rows with totals are left out, so the number depends only on the brands that are open at
        // the moment.
        return texts(fixture, 'tbody tr:not(.total)').length;
      },
    };
  }

  it('adds up the volumes of each brand, and shows or hides the products of each brand separately', async () => {
    const volume = (marcaMarketing: string, figures: object) => ({
      marcaMarketing,
      tipoEnvase: 'Barril',
      descr: 'Barril 50 L',
      ...figures,
    });
    await org.answer(
      '/volumenes/500001/marca',
      asJsonText([
        volume('Vedra', { volLMonth: 0.004, difMes: -1234.5, porVarMes: -7.5, volLAno: 12345.678 }),
        volume('Lumbre', { volLMonth: 5 }),
        volume('Vedra', { volLMonth: 0.004, difMes: 0, porVarMes: 3, volLAno: null }),
      ]),
    );
    const { screen, toggle } = await show();
    await vi.waitFor(() => expect(texts(screen, 'button')).toEqual(['Vedra', 'Lumbre']));
    // The first eight cells are the totals of Vedra, whose two rows are not adjacent in the
    // response. 0.004 + 0.004 is shown as 0,01, and the two percentages stay empty.
    expect(texts(screen, '.total td').slice(0, 8)).toEqual([
      ...['TOTAL: 0,01', 'TOTAL: 0', 'TOTAL: -1234,5', ''],
      ...['TOTAL: 12.345,68', 'TOTAL: 0', 'TOTAL: 0', ''],
    ]);

    // Vedra opens with 2 products, Lumbre adds 1, and closing Vedra leaves that 1.
    expect([await toggle('Vedra'), await toggle('Lumbre'), await toggle('Vedra')]).toEqual([
      2, 3, 1,
    ]);
    expect([...screen.querySelectorAll('button')].map(({ ariaExpanded }) => ariaExpanded)).toEqual([
      'false',
      'true',
    ]);
    await toggle('Vedra');
    // A row has three descriptive cells and eight figures. 0.004 is rounded to 0, while figures
    // that are absent from the response stay empty.
    expect(texts(screen, 'tr:not(.total) td').slice(0, 11)).toEqual([
      ...['', 'Barril', 'Barril 50 L DESC'],
      ...['0', '', '-1234,5', '-7,5', '12.345,68', '', '', ''],
    ]);
  });

  // A JSON object instead of a list has to be treated like a failed request.
  it.each([...Object.entries(failures), ['response is not a list', asJsonText({})] as const])(
    'offers a retry if the download fails: %s',
    async (_, answer) => {
      await org.answer('volumenes', answer);
      const { screen } = await show();
      await org.waitForMessages('Error: Error durante la descarga de volúmenes por marca.');
      await org.client.steer({ answers: [] });
      tap(screen, 'Volver a intentarlo');
      await vi.waitFor(() => expect(texts(screen, '.total').length).toBeGreaterThan(1));
    },
  );
});
