import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { AccountDetailsService } from '../account-details.service';
import { AccountSurtidoPage } from './account-surtido.page';

const errorMessage = `Error: ${failedRequestMessage('obtener el surtido')}`;

describe('PICOS tab', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService],
    }),
  );
  const org = useOrg();
  let page: HTMLElement;

  const brand = (prioridad: string, more = {}) => ({
    prioridad,
    etiqueta: 'A',
    segmentoCervecero: `Lager ${prioridad}`,
    ordenSeg: 1,
    ...more,
  });
  const response = {
    resp: { codigoRespuesta: 200, mensajeRespuesta: '' },
    cumplimiento: '1/2',
    porcentajeBIM: 1234.5678,
    porcentajeBIMAA: 1240,
    porcentajeTAM: 52,
    porcentaje: 49,
    mesBimestre: 4,
    ...{ porcentajeMAAAA: 40, porcentajeMAAA: 45, porcentajeMAA: 50 },
    ...{ numberMAAAA: 11, numberMAAA: 1, numberMAA: 3 },
    semaforo: { limiteSuperiorRojo: 30, limiteSuperiorAmarillo: 79 },
    listaSurtidoPdvSinVolumen: { A: [brand('1', { indicador: 'ESTRELLA' }), brand('2')] },
    listaSurtidoPdvConVolumen: {
      B: [brand('3', { imagen: 'QUJD', indicador: 'ESTRELLA', volumenMes: 0 })],
    },
  };
  const answerWith = (body: object) => org.answer('getSurtidoPdv', { status: 200, body });

  function show(): void {
    const fixture = render(AccountSurtidoPage, { account: new Account({ Id: 'bar' }) });
    page = fixture.nativeElement as HTMLElement;
  }
  const tiles = () =>
    [...page.querySelectorAll('app-surtido-tile')].map((tile) => ({
      name: tile.querySelector('p')!.textContent,
      picture: tile.querySelector('img')!.getAttribute('src'),
      hasStar: !!tile.querySelector('[aria-label=Estrella]'),
      volumes: texts(tile, 'dd'),
    }));
  const headline = () =>
    page.querySelector('.headline p')?.textContent.trim().split(/\s+/).join(' ');

  it('shows which brands of the assortment are missing and which are sold, and opens dialogs with alternative brands and with the meaning of the colours', async () => {
    await answerWith(response);
    const openModal = vi.spyOn(TestBed.inject(NotificationsService), 'openModal');
    show();
    await vi.waitFor(() =>
      expect(tiles()).toEqual([
        { name: 'Lager 1', picture: './assets/no-image.png', hasStar: true, volumes: [] },
        {
          name: 'Lager 3',
          picture: 'data:image/jpg;base64,QUJD',
          hasStar: false,
          // The volume of the year is unknown, and that of the last two months is 0.
          volumes: ['–', '0'],
        },
      ]),
    );
    expect(headline()).toBe('1/2 1234,568% -5,432%');
    expect(org.loadingTexts).toEqual(['Descargando Surtido']);
    tap(page, 'Ver opciones');
    expect(openModal.mock.lastCall![1]).toEqual({
      surtidosList: response.listaSurtidoPdvSinVolumen.A,
      vol: false,
    });

    const openPopover = vi.fn();
    Object.assign(TestBed.inject(NotificationsService), { openPopover });
    tap(page, 'LEYENDA');
    expect(openPopover.mock.lastCall![1]).toEqual({ type: 2, downLimit: 30, upLimit: 80 });
  });

  it.each([
    [
      { resp: { codigoRespuesta: 404, mensajeRespuesta: 'No' } },
      'Error en servicio: No',
      undefined,
    ],
    [{ resp: { codigoRespuesta: '500', mensajeRespuesta: 'No' } }, 'Aviso: No', undefined],
    [{ ...response, resp: undefined }, errorMessage, undefined],
    [{ ...response, semaforo: undefined }, errorMessage, '1/2'],
    [{ ...response, listaSurtidoPdvConVolumen: null }, errorMessage, '1/2'],
  ])(
    'reports a download that has failed or whose response lacks data, and offers to retry it: %o',
    async (body, expectedMessage, marcas) => {
      await answerWith(body);
      show();
      await vi.waitFor(() => expect(page.textContent).toContain('No se ha podido descargar'));
      expect(org.shownMessages).toEqual([expectedMessage]);
      expect(headline()?.split(' ')[0]).toBe(marcas);
      expect(tiles()).toEqual([]);

      await answerWith(response);
      tap(page, 'Volver a intentarlo');
      await vi.waitFor(() => expect(tiles()).toHaveLength(2));
      expect(org.shownMessages).toHaveLength(1);
    },
  );

  it('downloads the assortment each time the user opens the section "Surtido", and keeps the same section open when the user goes to another account', async () => {
    await org.answer('getSurtidoPdv', failures['cut off']);
    show();
    await org.waitForMessages(errorMessage);
    expect(page.querySelector('[aria-selected=true]')!.textContent.trim()).toBe('Surtido');
    tap(page, 'Calidad');
    await vi.waitFor(() => expect(page.querySelector('page-calidad-picos')).toBeTruthy());
    show();
    expect(page.querySelector('page-calidad-picos')).toBeTruthy();

    await answerWith(response);
    tap(page, 'Surtido');
    await vi.waitFor(() => expect(tiles()).toHaveLength(2));
  });
});
