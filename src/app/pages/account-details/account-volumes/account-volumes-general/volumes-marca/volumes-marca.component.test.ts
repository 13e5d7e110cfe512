import { TestBed } from '@angular/core/testing';
import { failures, inText, useOrg } from '../../../../../../testing/org';
import { VolumesMarcaComponent } from './volumes-marca.component';

describe('what a point of sale buys of each brand', () => {
  const org = useOrg();

  async function show() {
    const window = TestBed.createComponent(VolumesMarcaComponent);
    window.componentRef.setInput('accountId', '500001');
    window.autoDetectChanges();
    await window.whenStable();
    const screen = window.nativeElement as HTMLElement;
    const texts = (selector: string) =>
      [...screen.querySelectorAll(selector)].map(({ textContent }) => textContent.trim());
    return {
      screen,
      texts,
      tap: async (place: number) => {
        screen.querySelectorAll('button')[place].click();
        await window.whenStable();
        return texts('tbody tr:not(.total)').length;
      },
    };
  }

  it('is added up for each brand, which opens and closes by itself', async () => {
    const volume = (marcaMarketing: string, figures: object) => ({
      marcaMarketing,
      tipoEnvase: 'Barril',
      descr: 'Barril 50 L',
      ...figures,
    });
    await org.answer(
      '/volumenes/500001/marca',
      inText([
        volume('Vedra', { volLMonth: 0.004, difMes: -1234.5, porVarMes: -7.5, volLAno: 12345.678 }),
        volume('Lumbre', { volLMonth: 5 }),
        volume('Vedra', { volLMonth: 0.004, difMes: 0, porVarMes: 3, volLAno: null }),
      ]),
    );
    const { screen, texts, tap } = await show();
    await vi.waitFor(() => expect(texts('button')).toEqual(['Vedra', 'Lumbre']));
    expect(texts('.total td').slice(0, 8)).toEqual([
      ...['TOTAL: 0,01', 'TOTAL: 0', 'TOTAL: -1234,5', ''],
      ...['TOTAL: 12.345,68', 'TOTAL: 0', 'TOTAL: 0', ''],
    ]);

    expect([await tap(0), await tap(1), await tap(0)]).toEqual([2, 3, 1]);
    expect([...screen.querySelectorAll('button')].map(({ ariaExpanded }) => ariaExpanded)).toEqual([
      'false',
      'true',
    ]);
    await tap(0);
    expect(texts('tr:not(.total) td').slice(0, 11)).toEqual([
      ...['', 'Barril', 'Barril 50 L DESC'],
      ...['0', '', '-1234,5', '-7,5', '12.345,68', '', '', ''],
    ]);
  });

  it.each([...Object.entries(failures), ['not a list', inText({})] as const])(
    'is missing after an answer %s, until it is tried again',
    async (_, answer) => {
      await org.answer('volumenes', answer);
      const { screen, texts } = await show();
      await vi.waitFor(() =>
        expect(org.told).toEqual(['Error: Error durante la descarga de volúmenes por marca.']),
      );
      await org.client.steer({ answers: [] });
      screen.querySelector<HTMLElement>('ion-button')!.click();
      await vi.waitFor(() => expect(texts('.total').length).toBeGreaterThan(1));
    },
  );
});
