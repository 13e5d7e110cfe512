import { failures, asJsonText, useOrg } from '../../../../../testing/org';
import { render, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { AccountVolumesGeneralPage } from './account-volumes-general.page';

const emptyLists = { listaWrappers: [], listaWrappersTAM: [] };
const failureMessage = 'Error: Error durante la descarga de volumen general';

describe('Volumes page of a point of sale', () => {
  const org = useOrg();

  async function show(crm = '500001') {
    const page = render(AccountVolumesGeneralPage, { account: new Account({ KX_fld_id__c: crm }) });
    await page.whenStable();
    return page.nativeElement as HTMLElement;
  }
  const totals = (screen: HTMLElement) => texts(screen, 'tfoot td');

  it('requests the volumes by the customer code of the point of sale, and adds them up', async () => {
    const screen = await show();
    await vi.waitFor(() =>
      expect(screen.querySelectorAll('tbody .total').length).toBeGreaterThan(1),
    );
    const [{ url }] = await org.client.requests();
    expect(url).toContain('/volumenes/500001/general');
    expect(totals(screen)[1]).toMatch(/\d/);
    expect(org.shownMessages).toEqual([]);
  });

  it.each([
    ['Por marca', 'Detalle - Gráfica comparativa'],
    ['Por mes', 'Vol. Año Anterior'],
  ])('shows the table "%s" when the user selects its tab', async (name, heading) => {
    const screen = await show();
    tap(screen, name);
    expect(texts(screen, 'thead th')).toContain(heading);
  });

  it('also lists a product without a pack', async () => {
    const answer = { codigoRespuesta: '200', ...emptyLists, listaWrappers: [{ codMat: '7' }] };
    await org.answer('volumenes', asJsonText(answer));
    const screen = await show();
    await vi.waitFor(() => expect(screen.querySelector('tbody td')).not.toBeNull());
    expect(screen.querySelector('tbody')!.textContent).toMatch(/7.*TOTAL/);
  });

  it.each<[string, object, string]>([
    [
      'rejected',
      asJsonText({ codigoRespuesta: '404', mensajeRespuesta: 'No hay' }),
      'Aviso: No hay',
    ],
    [
      'response without its lists',
      asJsonText({ codigoRespuesta: '200', ...emptyLists, listaWrappersTAM: null }),
      failureMessage,
    ],
    [
      'response as a plain object',
      { status: 200, body: { codigoRespuesta: '200', ...emptyLists } },
      failureMessage,
    ],
    ...Object.entries(failures).map(([name, answer]): [string, object, string] => [
      name,
      answer,
      failureMessage,
    ]),
  ])('shows no totals and offers a retry if the download fails: %s', async (_, answer, message) => {
    await org.answer('volumenes', answer);
    const screen = await show();
    await org.waitForMessages(message);
    expect(totals(screen)).toEqual(['–', '–', '', '–', '–', '', '–', '–', '', '–', '–', '']);
    expect(screen.querySelectorAll('tbody tr')).toHaveLength(1);

    await org.client.steer({ answers: [] });
    tap(screen, 'Volver a intentarlo');
    await vi.waitFor(() => expect(totals(screen)[1]).toMatch(/\d/));
  });
});
